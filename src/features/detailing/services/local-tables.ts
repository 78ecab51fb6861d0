import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { insert } from '../../../framework/record-sql.ts'
import { MobileSetupScript, SyncDetails } from '../../../framework/records/sync.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { watchChanges } from '../../../framework/sync.ts'
import { runSetupScripts } from '../../../framework/sync-download.ts'
import { ReportData } from '../../../records/reports.ts'

const hasTables = async (db: Database): Promise<boolean> =>
  (await db.value(sql`select 1 from sqlite_master where type = 'table' and name = 'fw_sync_details'`)) !== null

/** Makes the tables that a download brought. Where there are tables, no request may run statements of its own. */
async function createTables(context: FrameworkContext, db: Database): Promise<void> {
  const scripts = context.list(MobileSetupScript, 'MOBILE_SETUP_SCRIPTS')
  const check = context.input(ReportData, 'CHECK_DB')
  if (!check || check.remotePagination || !scripts.length || (await hasTables(db))) return
  const details = context.list(SyncDetails, 'FW_SYNC_DETAILS')
  await runSetupScripts(
    db,
    scripts,
    details.map(entry => insert('fw_sync_details', entry)),
  )
  await watchChanges(db)
}

/** Nothing in this client asks for them. */
export const tablesForOtherCallers: Services = {
  async 'CHECK_DB_AVAILABLE*'(context, db) {
    context.addOutputData('CHECK_DB', new ReportData().with({ remotePagination: await hasTables(db) }))
  },
  'SYNC_DAOIMPL_CREATE_TABLE*': createTables,
}
