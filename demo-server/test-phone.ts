import { type FrameworkContext, NO_SERVER_CONNECTION } from '../src/framework/context.ts'
import { Database } from '../src/framework/database.ts'
import { phoneServicesForOtherCallers } from '../src/framework/local-services.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { synchroniseWith } from '../src/framework/sync-run.ts'
import { readAnswer, writeRequest } from '../src/framework/wire.ts'
import { readRpc, writeRpc } from '../src/framework/wire-rpc.ts'
import { openSqlite } from '../src/platform/sqlite-node.ts'
import { loadRecords } from '../src/records/index.ts'
import { filledTables } from '../src/records/tables.ts'
import type { DemoServer, Form } from './server.ts'
import { openSession } from './sessions.ts'

/** What happens to one exchange on its way; `before` runs when the phone has sent it. */
export interface Line {
  lost?: 'request' | 'answer'
  before?: () => Promise<unknown>
}

/** For tests: a phone with a database of its own, whose line to the server does what `line` says at each exchange. */
export async function openPhone(server: DemoServer, userID = 'asha', form: Form = 'execute') {
  const db = new Database(await openSqlite())
  const make = await loadRecords()
  const services = new ServiceRegistry(phoneServicesForOtherCallers)
  const session = await openSession(server.db, userID)
  const phone = {
    db,
    server,
    exchanges: 0,
    line: (_exchange: number, _request: FrameworkContext): Line => ({}),

    async send(request: FrameworkContext): Promise<FrameworkContext> {
      const line = phone.line(++phone.exchanges, request)
      await line.before?.()
      if (line.lost !== 'request') {
        const answer = await phone.server.answer(
          form === 'rpc' ? writeRpc(request) : writeRequest(request),
          form,
          session,
        )
        if (!line.lost) {
          if (form === 'rpc') return readRpc(answer.body, make)
          readAnswer(answer.body, request, make)
          return request
        }
      }
      request.refuse('The line dropped.', NO_SERVER_CONNECTION)
      return request
    },

    synchronise(): Promise<FrameworkContext> {
      phone.exchanges = 0
      return synchroniseWith({ db, make, filledTables, services, header: { userID }, send: phone.send }, () => {})
    },
  }
  return phone
}

export type Phone = Awaited<ReturnType<typeof openPhone>>
