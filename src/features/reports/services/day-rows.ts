import { toStartOfDay } from '../../../framework/dates.ts'
import { getToday, within } from '../../../framework/days.ts'
import { BusinessData } from '../../../framework/record.ts'
import { SyncDetails } from '../../../framework/records/sync.ts'
import type { Services } from '../../../framework/services.ts'
import { identifier, type Sql, sql } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { OfflineTableStructureData } from '../../../records/files.ts'
import { ReportData } from '../../../records/reports.ts'

/** Nothing in this client asks for it. */
export const dayRowsForOtherCallers: Services = {
  /**
   * What the phone has of a day in the tables of "TABLE_STRUCTURE_LIST": each table's rows under its name, and its entry in
   * the list of what is uploaded. Other tables are nobody's to read here.
   */
  async 'RETRIEVE_DATA*'(context, db) {
    const day = toStartOfDay(context.input(ReportData, 'DATE_FIELD')?.selectedDate ?? getToday())
    const structures = context.inputList(OfflineTableStructureData, 'TABLE_STRUCTURE_LIST')
    const nameOf = ({ tableName = '' }: OfflineTableStructureData): string => tableName.toLowerCase()
    const uploads = await db.select(
      SyncDetails,
      sql`select id, name, serviceid, lastsynctime, tablename, synctype from fw_sync_details
        where synctype = 'upload' and lower(tablename) in (${structures.map(nameOf)})`,
    )
    context.addOutputListData('QUERY_DATA_LIST', uploads)
    const known = new Set(uploads.map(({ tableName }) => tableName?.toLowerCase()))
    const masters = new Map(structures.map(entry => [entry.tableName, entry]))
    const ofDay = ({ conditionstartquery }: OfflineTableStructureData): Sql =>
      within(identifier(conditionstartquery).text, day)
    for (const entry of structures.filter(entry => known.has(nameOf(entry)))) {
      let which: Sql
      if (is(entry.tableType, 'master')) which = ofDay(entry)
      else {
        const master = masters.get(entry.masterquerytoappend)
        if (!master || !known.has(nameOf(master))) continue
        which = sql`${identifier(entry.conditionstartquery)} in (select ${identifier(master.mastertableprimarykey)}
          from ${identifier(master.tableName)} where ${ofDay(master)})`
      }
      const rows = await db.rows(sql`select * from ${identifier(entry.tableName)} where ${which}`)
      context.addOutputListData(
        entry.tableName ?? '',
        rows.map(row => {
          const record = new BusinessData()
          for (const [column, value] of Object.entries(row)) record.setPropertyValue(column, value)
          return record
        }),
      )
    }
  },
}
