import { FrameworkContext, NO_SERVER_CONNECTION } from '../src/framework/context.ts'
import { Database } from '../src/framework/database.ts'
import { frameworkServices } from '../src/framework/local-services.ts'
import { LoginData } from '../src/framework/records/security.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { synchroniseWith } from '../src/framework/sync-run.ts'
import { readEnvelope, readRpc, writeEnvelope, writeRpc } from '../src/framework/wire.ts'
import { openSqlite } from '../src/platform/sqlite-node.ts'
import { loadRecords } from '../src/records/index.ts'
import type { DemoServer, Form } from './server.ts'

/** What happens to one exchange on its way; "before" and "after" run while it is under way. */
export interface Line {
  lost?: 'request' | 'answer'
  before?: () => Promise<unknown>
}

/** For tests: a phone with a database of its own, whose line to the server does what `line` says at each exchange. */
export async function openPhone(server: DemoServer, userID = 'asha', form: Form = 'execute') {
  const db = new Database(await openSqlite())
  const make = await loadRecords()
  const services = new ServiceRegistry(frameworkServices(loadRecords))
  let session: string | undefined
  const phone = {
    db,
    exchanges: 0,
    line: (_exchange: number, _request: FrameworkContext): Line => ({}),

    async send(request: FrameworkContext): Promise<FrameworkContext> {
      const line = phone.line(++phone.exchanges, request)
      await line.before?.()
      if (line.lost !== 'request') {
        const answer = await server.answer(form === 'rpc' ? writeRpc(request) : writeEnvelope(request), form, session)
        session = answer.session ?? session
        if (!line.lost) {
          if (form === 'rpc') return readRpc(answer.body, make)
          readEnvelope(answer.body, request, make)
          return request
        }
      }
      request.refuse('The line dropped.', NO_SERVER_CONNECTION)
      return request
    },

    synchronise(): Promise<FrameworkContext> {
      phone.exchanges = 0
      return synchroniseWith({ db, make, services, header: { userId: userID }, send: phone.send }, () => {})
    },
  }
  const login = new FrameworkContext({ module: 'SECURITY', serviceId: 'SECURITY_DO_LOGIN', userId: userID })
  login.addInputData('LOGIN_DATA', new LoginData().with({ userID, password: 'demo123' }))
  const answer = await phone.send(login)
  if (!answer.ok) throw new Error(answer.message)
  return phone
}

export type Phone = Awaited<ReturnType<typeof openPhone>>
