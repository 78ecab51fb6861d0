import { moveStock } from '../../../business/stock/stock-moves.ts'
import { hasReported } from '../../../business/visits/call-state.ts'
import { isColleagues } from '../../../business/visits/save-visit.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database, Row } from '../../../framework/database.ts'
import type { Services } from '../../../framework/services.ts'
import { type Sql, sql } from '../../../framework/sql.ts'
import { deleteRows } from '../../../framework/sync.ts'
import { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { noteOnDay, queryMonth } from './plan-writes.ts'

const append = (list: string | undefined, entry = ''): string => (list ? `${list},${entry}` : entry)

/** Deletes a visit with all who take part. What was planned to be given there comes back into the stock. */
export const deleteVisit = ({ session }: FrameworkContext, eventID: string | undefined): Sql[] =>
  moveStock(
    sql`item.eventid = ${eventID}`,
    ['sfa_mm_item_transaction', 'cm_event_attendees', 'cm_event'].flatMap(table =>
      deleteRows(session.employeeCode, table, 'eventID', eventID ?? ''),
    ),
  )

/** Takes attendees out of a colleague's visit. What they had planned to give there comes back into their stock. */
async function leaveVisit(
  { session }: FrameworkContext,
  db: Database,
  eventID: string,
  leaving: readonly Row[],
): Promise<Sql[]> {
  const employees = leaving.map(({ attendeecode }) => attendeecode)
  const items = sql`item.eventid = ${eventID} and item.employeecode in (${employees})`
  const planned = await db.rows(sql`select id from sfa_mm_item_transaction item where ${items}`)
  const remove = (table: string, column: string, id: unknown): Sql[] =>
    deleteRows(session.employeeCode, table, column, String(id))
  // The firm takes the items only from somebody who is still to be there.
  return moveStock(items, [
    ...planned.flatMap(({ id }) => remove('sfa_mm_item_transaction', 'id', id)),
    ...leaving.flatMap(({ attendeeid }) => remove('cm_event_attendees', 'attendeeID', attendeeid)),
  ])
}

/** Takes a plan out of its day. Of a colleague's visit only the own part goes, and a visit that was reported stays. */
export async function deletePlan(context: FrameworkContext, db: Database): Promise<void> {
  const plan = context.input(CallPlanningMappingData, 'EVENT_TO_DELETE')
  const { eventID, partyCode, partyName, employeeCode, startDate } = plan ?? {}
  if (!eventID || !startDate) return context.refuse('Please choose the plan to be deleted.')
  const territory = context.input(EmployeeDetail, 'SELECTED_EMP_DETAIL')?.accountManagerCode ?? plan?.accountManagerCode
  const month = await queryMonth(context, db, territory, startDate)
  if (!month.open) return context.refuse('You cannot delete the plan for the current process status!!!')
  const attendees = await db.rows(sql`select attendeeid, attendeecode, accountmanagercode, ${hasReported} as reported
    from cm_event_attendees where eventid = ${eventID}`)
  const joined = await isColleagues(db, eventID, sql`${territory}`)
  const leaving = joined ? attendees.filter(attendee => attendee.accountmanagercode === territory) : attendees
  if (leaving.some(({ reported }) => reported))
    return context.refuse('This visit has been reported. It cannot be deleted.')
  const writes = joined ? await leaveVisit(context, db, eventID, leaving) : deleteVisit(context, eventID)
  const status = month.row?.processStatus?.toUpperCase()
  if (partyCode && status && status !== 'WIP') {
    const planner = { accountManagerCode: territory, employeeCode }
    const note = await noteOnDay(context, db, planner, startDate, day => {
      day.deletedCustomer = append(day.deletedCustomer, partyName)
      day.deletedCustomerCode = append(day.deletedCustomerCode, partyCode)
    })
    writes.push(note)
  }
  await db.write(writes)
}

export const deletePlanServices: Services = { 'DELETE_EVENT_SERVICE*': deletePlan }
