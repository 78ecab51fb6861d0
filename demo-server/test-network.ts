import { vi } from 'vitest'
import { FrameworkContext, nobody } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { startClient } from '../src/framework/execute.ts'
import { type ServiceAreas, ServiceRegistry } from '../src/framework/services.ts'
import { readRequest, writeAnswer } from '../src/framework/wire.ts'
import { loadRecords } from '../src/records/index.ts'

/** For tests in a browser: these operations answer the client as the server does, while it `isOnline`. */
export async function answerClient(db: Database, operations: ServiceAreas, isOnline: () => boolean): Promise<void> {
  const records = await loadRecords()
  const server = new ServiceRegistry(operations)
  vi.spyOn(window, 'fetch').mockImplementation(async (_, init) => {
    if (!isOnline()) throw new TypeError('Failed to fetch')
    const context = new FrameworkContext()
    readRequest(String(init?.body), context, records)
    context.session = { ...nobody, employeeCode: 'E1' }
    await (await server.find(context.module, context.operation))?.(context, db)
    return new Response(writeAnswer(context))
  })
  startClient({
    database: async () => db,
    services: server,
    records: async () => records,
    connectionType: () => (isOnline() ? 'wifi' : 'none'),
    busy: { show: () => {}, hide: () => {} },
  })
}
