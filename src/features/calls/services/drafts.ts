import { moveStock, undoDraftItems } from '../../../business/stock/stock-moves.ts'
import { says } from '../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { within } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { changed, dayText, Sql, sql } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { Event } from '../../../records/calendar.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { entryTables, visitTables } from './call-tables.ts'

const deleteUnsent = (eventId: string) => (table: string) =>
  sql`delete from ${new Sql(table)} where eventid = ${eventId} and createdon is null`

/** Takes away what a draft's tabs had entered, for good or before they are written anew. */
export const clearDraft = (eventId: string): Sql[] => [
  ...undoDraftItems(eventId),
  sql`delete from sfa_rcpa_detail where createdon is null
    and rcpaid in (select rcpaid from sfa_rcpa where eventid = ${eventId})`,
  ...entryTables.map(deleteUnsent(eventId)),
]

/** A planned visit waits to be made when its draft goes; of any other, what was never sent goes, too. */
function leaveVisit(
  eventId: string,
  { isPlanned, partnersStay, own }: { isPlanned: boolean; partnersStay?: boolean; own: string | undefined },
): Sql[] {
  const unsent = sql`eventid = ${eventId} and createdon is null and lastmodifiedon is null`
  const entries = visitTables.map(deleteUnsent(eventId))
  if (!isPlanned)
    return [...entries, sql`delete from cm_event_attendees where ${unsent}`, sql`delete from cm_event where ${unsent}`]
  return [
    ...entries,
    // The server has seen the draft when it hadn't had the plan before.
    sql`update cm_event_attendees set eventstatus = 'Pending', ${changed()}
      where eventid = ${eventId} and eventstatus = 'draft'`,
    sql`update cm_event set ${changed()} where eventid = ${eventId}`,
    ...(partnersStay ? [] : [sql`delete from cm_event_attendees where ${unsent} and attendeecode != ${own}`]),
  ]
}

/** The hospital visit that was begun for this draft alone. */
const hospitalOf = async (db: Database, eventId: string) => {
  const [found] = await db.rows(sql`
    select hospital.eventid as id, hospital.createdon is not null as planned
    from cm_event draft join cm_event hospital on hospital.partycode = draft.hospitalcode
      and lower(hospital.partytype) = 'hospital' and hospital.accountmanagercode = draft.accountmanagercode
      and ${dayText('hospital.startdate')} = ${dayText('draft.startdate')}
    where draft.eventid = ${eventId} and not exists (select 1 from cm_event other
      where other.hospitalcode = draft.hospitalcode and other.accountmanagercode = draft.accountmanagercode
        and ${dayText('other.startdate')} = ${dayText('draft.startdate')} and other.eventid <> draft.eventid)`)
  return found && { id: String(found.id), isPlanned: Boolean(found.planned) }
}

/** Deletes a draft. A planned call stays, with its new partners if "DELETE_JCC" says "False". */
async function deleteDraft(context: FrameworkContext, db: Database): Promise<void> {
  const { eventID } = context.input(Event, 'EVENT_DATA') ?? {}
  const call =
    context.output(CallManagerData, 'CALL_MANAGER_DATA') ?? context.input(CallManagerData, 'CALL_MANAGER_DATA')
  if (!eventID) return context.refuse('The call has no entries that could be deleted.')
  // Within a hospital a planned call gets an event of its own, which nobody has planned.
  const isInner = await db.value(sql`select 1 from cm_event
    where eventid = ${eventID} and hospitalcode is not null and createdon is null`)
  const isPlanned = isInner === null && is(call?.typeOfEvent, 'planned event')
  const hospital = await hospitalOf(db, eventID)
  const own = call?.attendeeCode
  const statements = [
    ...clearDraft(eventID),
    ...leaveVisit(eventID, { isPlanned, partnersStay: says(call, 'DELETE_JCC', 'false'), own }),
    ...(hospital ? leaveVisit(hospital.id, { isPlanned: hospital.isPlanned, own }) : []),
  ]
  await db.write(await moveStock(db, sql`item.eventid = ${eventID}`, statements))
}

/** Makes a day's drafts final, so that the next upload takes them. */
async function completeDay(context: FrameworkContext, db: Database): Promise<void> {
  const { accountManagerCode, startDate } = context.input(CallManagerData, 'CALL_MANAGER_DETAIL') ?? {}
  if (!accountManagerCode || !startDate) return context.refuse('Please choose the day to be completed.')
  const drafts = sql`select event.eventid from cm_event event
    join cm_event_attendees attendee on attendee.eventid = event.eventid and attendee.eventstatus = 'draft'
    where ${within('event.startdate', startDate)} and event.accountmanagercode = ${accountManagerCode}`
  const stamps = changed()
  await db.write([
    ...moveStock(db, sql`item.eventid in (${drafts})`, [
      sql`update sfa_mm_item_transaction set ${stamps}, status = 'met' where eventid in (${drafts})`,
    ]),
    sql`update sfa_rcpa_detail set ${stamps}
      where createdon is null and rcpaid in (select rcpaid from sfa_rcpa where eventid in (${drafts}))`,
    ...[...visitTables, ...entryTables].map(
      table => sql`update ${new Sql(table)} set ${stamps} where eventid in (${drafts}) and createdon is null`,
    ),
    sql`update cm_event set ${stamps}, reminder = ifnull(reminder, 'met') where eventid in (${drafts})`,
    // Last, as they tell what a draft is.
    sql`update cm_event_attendees set ${stamps}, eventstatus = iif(eventstatus = 'draft', 'met', eventstatus)
      where eventid in (${drafts}) and (createdon is null or eventstatus = 'draft')`,
  ])
}

export const draftServices: Services = {
  'DELETE_DRAFT_CALLS*': deleteDraft,
  'DELETE_CHEMIST_DRAFT_CALLS*': deleteDraft,
  'COMPLETE_SELECTED_DATE_STATUS*': completeDay,
}
