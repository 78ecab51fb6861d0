import { features } from '../src/features/index.ts'
import { FrameworkContext, SESSION_ENDED } from '../src/framework/context.ts'
import { Database } from '../src/framework/database.ts'
import { explain } from '../src/framework/execute.ts'
import { tuneSearch } from '../src/framework/indexes.ts'
import { frameworkServices } from '../src/framework/local-services.ts'
import { type Service, type ServiceAreas, ServiceRegistry, type Services } from '../src/framework/services.ts'
import { is } from '../src/framework/text.ts'
import { readRequest, writeAnswer } from '../src/framework/wire.ts'
import { readRpc, writeRpc } from '../src/framework/wire-rpc.ts'
import { openSqlite } from '../src/platform/sqlite-node.ts'
import { loadRecords } from '../src/records/index.ts'
import { plantRows } from './data.ts'
import { approvals } from './operations/sync.ts'
import { doOnce, prepareRepeats } from './repeats.ts'
import { keepDeletedVisits } from './reported-visits.ts'
import { guard, writeFor } from './rights.ts'
import { prepareTables } from './schema.ts'
import { findSession, prepareSessions } from './sessions.ts'

/** What only a server can do: each part of the work adds a file that exports its `operations`, and in `open` those without a session. */
const areas = Object.values(
  import.meta.glob<{ operations?: ServiceAreas; open?: Services }>('./operations/*.ts', { eager: true }),
)
const operations = new ServiceRegistry(...areas.flatMap(({ operations = {} }) => [operations]))
const open: Services = Object.assign({}, ...areas.map(area => area.open))
/** What the phones answer themselves when they work offline. */
const services = new ServiceRegistry(
  frameworkServices(loadRecords),
  ...features.flatMap(({ services = {} }) => [services]),
)

export type Form = 'execute' | 'rpc'

export interface Answer {
  body: string
  /** A session that was opened by the request. */
  session?: string | undefined
}

export interface DemoServer {
  db: Database
  /** Answers one request of a client; `session` is what came beside it, for requests that don't name theirs. */
  answer(body: string, form: Form, session?: string): Promise<Answer>
  close(): Promise<void>
}

/** Starts on the file's data, or in memory; a new one gets the demo firm, or only the areas that are named. */
export async function startServer(file?: string, areas?: readonly string[]): Promise<DemoServer> {
  const db = new Database(await openSqlite(file))
  await prepareTables(db)
  await prepareSessions(db)
  await plantRows(db, new Date(), areas)
  await tuneSearch(db)
  await prepareRepeats(db)
  await keepDeletedVisits(db)
  await guard(db)
  const make = await loadRecords()
  let last = Promise.resolve()
  /** One after another, so that what a request has checked still holds when it writes. */
  const inTurn = (work: () => Promise<void>): Promise<void> => {
    const run = last.then(work)
    last = run.catch(() => {})
    return run
  }
  return {
    db,
    close: () => db.engine.close(),
    async answer(body, form, session) {
      let context = new FrameworkContext()
      if (form === 'rpc') context = readRpc(body, make)
      else readRequest(body, context, make)
      const before = context.header.sessionID
      try {
        await perform(context, db, session, work =>
          inTurn(() => (context.header.requestID ? doOnce(context, db, make, work) : work())),
        )
      } catch (error) {
        console.error(context.module, context.operation, error)
        context.refuse(...explain(error))
      }
      const { sessionID } = context.header
      return {
        body: form === 'rpc' ? writeRpc(context) : writeAnswer(context),
        session: sessionID === before ? undefined : sessionID,
      }
    },
  }
}

async function perform(
  context: FrameworkContext,
  db: Database,
  session: string | undefined,
  run: (work: () => Promise<void>) => Promise<void>,
): Promise<void> {
  const { serviceId = '', action = '', sessionID = session, userID } = context.header
  const ids = [serviceId, action].filter(Boolean)
  for (const id of ids) {
    const free = Object.hasOwn(open, id) && open[id]
    if (free) return free(context, db)
  }
  const asking = await findSession(db, sessionID)
  if (!asking || (userID && !is(userID, asking.userId)))
    return context.refuse('Your session has ended. Please log in again.', SESSION_ENDED)
  context.session = asking
  let service: Service | undefined
  for (const id of ids)
    service ??= (await operations.find(context.module, id)) ?? (await services.find(context.module, id))
  if (!service) return context.refuse(`The server doesn't know ${context.module} ${ids.join(' ')}.`)
  const found = service
  await run(async () => {
    await writeFor(asking.employeeCode, () => found(context, db))
    // Uploads approve new parties themselves; these are saved without one.
    if (context.header.requestID) await writeFor('', () => db.write(approvals))
  })
}
