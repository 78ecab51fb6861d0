/*
 * Answers the client's HTTP calls by looking up method and path in two tables, one open to
 * everybody and one for logged-in users. Node's request is turned into a web Request whose body is
 * counted while it streams, and the web Response is copied back at the end. Paths in neither table
 * go on to the next handler of the Connect chain. All calls share the one server that is started
 * when the handler is opened, and closing the handler closes it.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import type { Connect } from 'vite'
import type { Session } from '../src/framework/context.ts'
import { sql } from '../src/framework/sql.ts'
import { readServerFile, storeServerFile } from './files.ts'
import { findDistance, findPlaces, findRoute } from './maps.ts'
import { mayUse } from './rights.ts'
import { type DemoServer, startServer } from './server.ts'
import { findSession } from './sessions.ts'

interface Call {
  request: Request
  url: URL
  server: DemoServer
  /** The session that the browser keeps. */
  session: string | undefined
}

/**
 * Makes the handler for one of the two forms of message; the server gets the body as plain text.
 * The cookie is set only when the answer carries a session, and lasts 2,592,000 seconds, which is
 * 30 days.
 */
const exchange =
  (form: 'execute' | 'rpc') =>
  async ({ request, server, session }: Call): Promise<Response> => {
    const answer = await server.answer(await request.text(), form, session)
    const headers = new Headers({ 'Content-Type': 'application/json' })
    if (answer.session)
      headers.set('Set-Cookie', `session=${answer.session}; HttpOnly; SameSite=Strict; Path=/; Max-Age=2592000`)
    return new Response(answer.body, { headers })
  }

/** A call of somebody who is logged in. */
interface Known extends Call {
  asking: Session
}

/** Positions may be an earlier user's who has left them on the phone: it says whose they are, and who sent them is kept, too. */
async function keepPositions({ request, server, asking }: Known): Promise<Response> {
  const { locations, ...identity } = (await request.json()) as { locations: unknown[] }
  // sentBy comes after the spread, so a field of that name in the body can't replace the user of
  // the session.
  const whose = JSON.stringify({ ...identity, sentBy: asking.userId })
  // The table is created on first use. json_each makes a row of each location: three locations
  // give three rows with the same time and identity.
  await server.db.write([
    sql`create table if not exists server_position(received integer, identity text, location text)`,
    sql`insert into server_position select ${Date.now()}, ${whose}, value from json_each(${JSON.stringify(locations)})`,
  ])
  return new Response()
}

const open: Record<string, (call: Call) => Promise<Response>> = {
  'POST /sfa/rest/execute': exchange('execute'),
  'POST /sfa/sfa/rpc': exchange('rpc'),
}

/**
 * Binds the check of rights to the caller's employee code, so that the file functions need to pass
 * only a path.
 */
const filesOf =
  ({ server, asking }: Pick<Known, 'server' | 'asking'>) =>
  (path: string): Promise<boolean> =>
    mayUse(server.db, asking.employeeCode, path)

/** A file that somebody has sent is no page of the client: opened on its own, it runs nothing. */
async function sendFile({ url, ...known }: Known): Promise<Response> {
  const response = await readServerFile(url.searchParams, filesOf(known))
  response.headers.set('Content-Security-Policy', 'sandbox')
  return response
}

/** What only a logged-in user gets. */
const guarded: Record<string, (call: Known) => Promise<Response>> = {
  'GET /sfa/sfa/edetailingDownload': sendFile,
  'POST /sfa/sfa/fileUpload': async ({ request, ...known }) =>
    storeServerFile(await request.formData(), filesOf(known)),
  'POST /sfa/tovrin/Integration/sendGeoForAndroid': keepPositions,
  'POST /QuelmarWebservices/tovrin/Integration/sendGeo': keepPositions,
  'GET /sfa/maps/places': async ({ url, server }) => Response.json(await findPlaces(server.db, url.searchParams)),
  'GET /sfa/maps/api/distancematrix/json': async ({ url, server }) =>
    Response.json(await findDistance(server.db, url.searchParams)),
  'GET /sfa/maps/route': async ({ url, server }) => Response.json(await findRoute(server.db, url.searchParams)),
}

export interface Handler {
  handle: Connect.NextHandleFunction
  close(): Promise<void>
}

/** More bytes than any phone sends at once: everybody may ask for a login, and what is sent stands in the memory. */
const longest = 100_000_000

function readBody(incoming: IncomingMessage): ReadableStream {
  let length = 0
  // Bytes are counted as they pass, not taken from a declared length. An error thrown here fails
  // the stream, and with it whatever reads the body, which ends as status 400. Exactly 100,000,000
  // bytes still pass.
  const count = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, to) {
      length += chunk.length
      if (length > longest) throw new RangeError('The request is too long.')
      to.enqueue(chunk)
    },
  })
  return (Readable.toWeb(incoming) as ReadableStream).pipeThrough(count)
}

export async function openHandler(file: string): Promise<Handler> {
  const server = await startServer(file)

  async function handle(incoming: IncomingMessage, outgoing: ServerResponse, next: Connect.NextFunction) {
    const { method = 'GET', headers } = incoming
    // The incoming URL is only a path, so a base is needed to parse it; its host name plays no
    // part in the lookup.
    const url = new URL(incoming.url ?? '/', 'http://server')
    const name = `${method} ${url.pathname}`
    const free = open[name]
    const answer = guarded[name]
    if (!free && !answer) return next()
    // The name must stand at the start or after a separator: 'a=1; session=abc' gives abc,
    // 'mysession=abc' gives nothing.
    const session = /(?:^|; )session=([\w-]+)/.exec(headers.cookie ?? '')?.[1]
    // Only the content type is carried over, as form data can't be split without the boundary in
    // it. A body that is a stream requires duplex to be 'half'.
    const request = new Request(url, {
      method,
      headers: { 'Content-Type': headers['content-type'] ?? '' },
      body: method === 'POST' ? readBody(incoming) : null,
      duplex: 'half',
    } as RequestInit)
    const call = { request, url, server, session }
    const asking = free ? undefined : await findSession(server.db, session)
    // An open path answers without a session being looked up. A guarded one needs a session that
    // was found; otherwise the chain falls through to 401 and the guarded function is never
    // called.
    const response =
      (await free?.(call)) ??
      (asking && (await answer?.({ ...call, asking }))) ??
      new Response('Please log in.', { status: 401 })
    outgoing.writeHead(response.status, Object.fromEntries(response.headers))
    outgoing.end(new Uint8Array(await response.arrayBuffer()))
  }
  return {
    handle(incoming, outgoing, next) {
      // This calls the function declared above, not the method itself, since a method's name isn't
      // in scope inside its body. Failures of the async function must be caught here, because
      // Connect doesn't wait for the promise.
      handle(incoming, outgoing, next).catch(error => {
        console.error(error)
        // A body that is too long (RangeError) or is broken JSON (SyntaxError) is the sender's
        // mistake and gets 400; other errors get 500.
        outgoing.writeHead(error instanceof RangeError || error instanceof SyntaxError ? 400 : 500).end()
      })
    },
    close: () => server.close(),
  }
}
