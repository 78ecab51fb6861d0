import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { toStartOfDay } from '../../framework/dates.ts'
import { within } from '../../framework/days.ts'
import { Sql, sql } from '../../framework/sql.ts'
import { CallManagerData } from '../../records/calls.ts'
import { memberOf } from '../../shell/team.ts'

export interface OrderCalls {
  /** Only where something is planned or done. */
  planned?: boolean
  /** An order belongs to whatever visit is planned, and only a colleague's status counts as that of a joint one. */
  inTrade?: boolean
}

/** The parties as calls, with what a territory has done or plans to do there that day; an order is added to one that stands. */
export function orderCalls(
  db: Database,
  source: Sql,
  territory: string | undefined,
  day: Date,
  { planned = false, inTrade = false }: OrderCalls = {},
): Promise<CallManagerData[]> {
  const mine = (table: string): Sql => sql`${new Sql(table)}.accountmanagercode = ${territory}`
  const isOwn = inTrade ? sql`true` : sql`event.eventtype = 'ORDER'`
  const joined = (event: string): Sql => sql`cm_event_attendees joined
    where joined.eventid = ${new Sql(event)}.eventid and ${mine('joined')}`
  return db.select(
    CallManagerData,
    sql`
    select party.*, iif(party.partytype = 'Chemist', party.category, party.typecode) as grouptype,
      party.typecode as dealertypecode, party.category as stockistcategory, party.description as stockisttype,
      iif(${isOwn}, event.eventid, null) as eventid, event.startdate,
      iif(${isOwn}, attendee.attendeeid, null) as attendeeid, attendee.eventstatus,
      attendee.typeofevent, event.noofvisitspermonth as noofvisitpermonth, (select count(*) from cm_event_attendees a where a.eventid = event.eventid) as versionno,
      (select first.eventstatus from cm_event_attendees first where first.eventid = event.eventid
        and first.accountmanagercode = event.accountmanagercode
        and (not ${mine('first')} ${inTrade ? sql`` : sql`or first.eventstatus = 'met'`})) as jccpersonstatus
    from (${source}) party
    left join cm_event event on event.rowid = (
      select event.rowid from cm_event event where event.partycode = party.partycode
        and ${within('(0 + event.startdate)', day)}
        and lower(event.partytype) not in ('customer', 'hospital')
        and (${mine('+event')} or exists (select 1 from ${joined('event')}))
      order by event.eventtype = 'ORDER' desc limit 1)
    left join cm_event_attendees attendee on attendee.rowid = (select joined.rowid from ${joined('event')} limit 1)
    where ${planned ? sql`event.eventid is not null` : sql`true`}
    order by party.partyname collate nocase`,
    'description dealerTypeCode stateCode place stockistCategory stockistType',
  )
}

/** The day on which the territory took its last order; the row is there even without one. */
export const lastOrderDay = (db: Database, territory: string | undefined): Promise<CallManagerData | undefined> =>
  db.first(
    CallManagerData,
    sql`select max(event.startdate) as startdate from cm_event event
      where event.accountmanagercode = ${territory} and event.eventtype = 'ORDER'
        and exists (select 1 from cm_event_attendees attendee
          where attendee.eventid = event.eventid and attendee.eventstatus in ('met', 'draft'))`,
  )

/** Whose list is asked for, and of which day. */
export async function askedDay(context: FrameworkContext, db: Database) {
  const { accountManagerCode, startDate } = context.input(CallManagerData, 'CALL_MANAGER_DETAIL') ?? {}
  const member = await memberOf(context, db, accountManagerCode)
  return { territory: member.accountManagerCode, startDate: startDate && toStartOfDay(startDate) }
}
