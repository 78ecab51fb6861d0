import { changeRow, insertRow } from '../../../business/rows/stamped-rows.ts'
import { isFinal } from '../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { deleteRows } from '../../../framework/sync.ts'
import { BrandActivityOutCome, CallManagerData } from '../../../records/calls.ts'
import { outcomes } from './call-tables.ts'

/** Exchanges what came of the brands in a call that stands already. */
async function replaceOutcomes(context: FrameworkContext, db: Database): Promise<void> {
  const call = context.input(CallManagerData, 'SAVE_CALL_MANAGER_DATA')
  if (!call?.eventId) return context.refuse('Please save the call first.')
  const { eventId } = call
  const stored = await db.select(
    BrandActivityOutCome,
    sql`select * from sfa_brand_activity_outcome where eventid = ${eventId}`,
  )
  const rows = context.inputList(BrandActivityOutCome, outcomes.list)
  const saving = { draft: !isFinal(call) }
  const gone = stored.filter(({ brandCode }) => !rows.some(row => row.brandCode === brandCode))
  await db.write([
    ...gone.flatMap(({ id = '' }) => deleteRows(context.session.employeeCode, outcomes.table, 'id', id)),
    ...rows.map(row => {
      const { activity = '', outCome = '', nextFollowUp = '' } = row
      const id = stored.find(({ brandCode }) => brandCode === row.brandCode)?.id
      row.with({ id: id ?? newPrefixedRecordId('OUT'), eventId, activity, outCome, nextFollowUp })
      return id ? changeRow(outcomes.table, row, 'id', saving) : insertRow(outcomes.table, row, saving)
    }),
  ])
}

export const outcomeServices: Services = { BRAND_DETAIL_LIST_SAVE_SERVICE: replaceOutcomes }
