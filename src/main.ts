import { features } from './features/index.ts'
import { getDatabaseName } from './framework/client-manager.ts'
import { Database } from './framework/database.ts'
import { explain, startClient } from './framework/execute.ts'
import { frameworkServices, phoneServicesForOtherCallers } from './framework/local-services.ts'
import { ServiceRegistry } from './framework/services.ts'
import { watchChanges } from './framework/sync.ts'
import { type Platform, startPhone } from './platform/index.ts'
import { loadRecords } from './records/index.ts'
import { withMissingTables } from './records/missing-tables.ts'
import { joinFeatures } from './shell/features.ts'
import { setPhone } from './shell/phone.ts'
import { showLogin } from './shell/start/home.ts'
import { BusyIndicator } from './toolkit/busy-indicator.ts'
import { tell } from './toolkit/message-box.ts'

async function openDatabase(phone: Platform): Promise<Database> {
  const engine = await phone.openDatabase(getDatabaseName())
  const db = new Database(withMissingTables(engine))
  try {
    await watchChanges(db)
  } catch (error) {
    await engine.close()
    throw error
  }
  return db
}

async function start(): Promise<void> {
  const phone = await startPhone()
  setPhone(phone)
  joinFeatures(features)
  const busy = new BusyIndicator()
  let database: Promise<Database> | undefined
  startClient({
    database: () => {
      database ??= openDatabase(phone).catch(error => {
        // Another tab that holds it may let go, and a full phone may get room.
        database = undefined
        throw error
      })
      return database
    },
    services: new ServiceRegistry(
      frameworkServices(loadRecords),
      phoneServicesForOtherCallers,
      ...features.flatMap(({ services = {}, phoneServices = {} }) => [services, phoneServices]),
    ),
    records: loadRecords,
    filledTables: async () => (await import('./records/tables.ts')).filledTables,
    connectionType: () => phone.connection.type,
    busy: { show: () => busy.showPopup(), hide: () => busy.hidePopup() },
    loginRefused: async (...refusal) => (await import('./shell/start/login.ts')).onLoginRefused(...refusal),
  })
  await showLogin()
}

start().catch(error => tell(explain(error)[0], 'ERROR'))
