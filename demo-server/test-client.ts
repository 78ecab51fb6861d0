import { vi } from 'vitest'
import { FrameworkContext, nobody } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { setSession, startClient } from '../src/framework/execute.ts'
import { type ServiceAreas, ServiceRegistry } from '../src/framework/services.ts'
import { readRequest, writeAnswer } from '../src/framework/wire.ts'
import type { Platform } from '../src/platform/index.ts'
import { loadRecords } from '../src/records/index.ts'
import { setPhone } from '../src/shell/phone.ts'

export interface Line {
  /** What becomes of the next requests. */
  lost?: 'request' | 'answer' | undefined
}

/** For tests in the browser: E1's client, whose requests reach these operations without a network between. */
export async function startOnlineClient(
  db: Database,
  areas: ServiceAreas,
  phone: Partial<Platform> = {},
): Promise<Line> {
  const line: Line = {}
  const records = await loadRecords()
  const server = new ServiceRegistry(areas)
  const session = { ...nobody, employeeCode: 'E1', userId: 'asha' }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(window, 'fetch').mockImplementation(async (_, init) => {
    if (line.lost === 'request') throw new TypeError('Failed to fetch')
    const context = new FrameworkContext()
    readRequest(String(init?.body), context, records)
    context.session = session
    await (await server.find(context.module, context.operation))?.(context, db)
    if (line.lost) throw new TypeError('Failed to fetch')
    return new Response(writeAnswer(context))
  })
  startClient({
    database: async () => db,
    services: server,
    records: async () => records,
    connectionType: () => 'wifi',
    busy: { show: () => {}, hide: () => {} },
  })
  setSession(session)
  const texts = new Map<string, string>()
  const store: Platform['store'] = {
    get: async name => texts.get(name),
    set: async (name, text) => void texts.set(name, text),
    remove: async name => void texts.delete(name),
    clear: async () => texts.clear(),
  }
  setPhone({ store, ...phone } as Platform)
  document.body.replaceChildren()
  return line
}
