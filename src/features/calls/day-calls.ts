import type { Database } from '../../framework/database.ts'
import { Sql, sql, validOn } from '../../framework/sql.ts'
import { CallManagerData } from '../../records/calls.ts'
import type { EmployeeDetail } from '../../records/people.ts'
import { addDays } from '../../shell/dates.ts'

/** The column's dates from the first day to the last, whatever their time of day. */
export const within = (column: string, first: Date, last = first): Sql =>
  sql`(${new Sql(column)} >= ${first} and ${new Sql(column)} < ${addDays(last, 1)})`

/** What the masters know of a party. Codes are unique among the parties of a type only. */
export const partyColumns = new Sql(`
  customer.customername, customer.speciality, customer.specialitycode, customer.qualification,
  coalesce(party.partyname, customer.customername, dealer.dealername, hospital.hospitalname, stockist.stockistname)
    as partyname,
  coalesce(party.location, customer.location, address.location) as location,
  area.areaname as locationname, address.address1, address.address2,
  coalesce(customer.latitude, dealer.latitude, hospital.latitude, stockist.latitude, address.latitude) as latitude,
  coalesce(customer.longitude, dealer.longitude, hospital.longitude, stockist.longitude, address.longitude) as longitude`)

/**
 * The masters beside a table or query named "party", which has the columns partytype, partycode, partyname and location.
 * Orders call a shop a retailer or a dealer.
 */
export const partyMasters = new Sql(`
  left join sfa_customer customer
    on customer.customercode = party.partycode and lower(party.partytype) = 'customer'
  left join sfa_dealer_detail dealer
    on dealer.dealercode = party.partycode and lower(party.partytype) in ('chemist', 'retailer', 'dealer')
  left join sfa_hospital_master hospital
    on hospital.hospitalid = party.partycode and lower(party.partytype) = 'hospital'
  left join sfa_stockist_master_data stockist
    on stockist.stockistcode = party.partycode and lower(party.partytype) = 'stockist'
  left join cm_postal_address address on address.rowid = (
    select own.rowid from cm_postal_address own where own.addressownerid = party.partycode
    order by lower(own.addressownertype) = lower(party.partytype) desc limit 1)
  left join osp_location area on area.areacode = coalesce(party.location, customer.location, address.location)`)

/** How often the party is to be visited in the day's month. */
export const visitNorm = (accountManagerCode: string | undefined, day: Date): Sql => sql`(
  select target.noofvisitspermonth from sfa_call_target target
  where target.customercode = party.partycode and target.accountmanagercode = ${accountManagerCode}
    and ${validOn('target', day)} order by target.startdate desc limit 1)`

/**
 * The visits of a day in which somebody of the territory takes part, planned ones and those that were reported without a
 * plan, each once: the user's own row of it where there is one.
 */
export async function callsOfDay(
  db: Database,
  { accountManagerCode, divisionID }: EmployeeDetail,
  day: Date,
  which: Sql,
  userCode: string,
): Promise<CallManagerData[]> {
  // Nobody saves a draft of a visit in which they only joined.
  const joins = sql`party.accountmanagercode <> attendee.accountmanagercode and lower(attendee.eventstatus) <> 'draft'`
  const rows = await db.select(
    CallManagerData,
    sql`
    select party.eventid, party.title, party.startdate, party.enddate, party.createdon, party.groupcode, party.remarks,
      party.partycode, party.partytype, attendee.attendeeid, attendee.attendeecode, attendee.attendeename,
      attendee.attendeetype, attendee.attendeestatus, attendee.accountmanagercode, attendee.typeofevent,
      attendee.eventstatus, iif(${joins}, 'true', 'false') as jcctabenable, ${divisionID} as divisioncode,
      (select count(*) from cm_event_attendees other where other.eventid = party.eventid) as versionno,
      nullif((select count(*) from cm_event_attendees added where added.eventid = party.eventid
        and added.createdon is null and added.attendeecode <> attendee.attendeecode), 0) as addedpartners,
      ifnull(party.noofvisitspermonth, ${visitNorm(accountManagerCode, day)}) as noofvisitpermonth, ${partyColumns}
    from cm_event party cross join cm_event_attendees attendee on attendee.eventid = party.eventid ${partyMasters}
    where ${within('party.startdate', day)} and ifnull(party.eventtype, 'CALLPLAN') = 'CALLPLAN' and ${which}
      and exists (select 1 from cm_event_attendees own
        where own.eventid = party.eventid and own.accountmanagercode = ${accountManagerCode})
    order by partyname, party.eventid, attendee.accountmanagercode <> ${accountManagerCode}`,
    'addedpartners',
  )
  return buildJccCallList(rows, userCode).calls
}

/**
 * One row for each visit out of one for each who takes part, and the rows of the partners. The user's own row stands for
 * the visit; without one, the first.
 */
export function buildJccCallList(
  rows: readonly CallManagerData[],
  userCode: string,
): { calls: CallManagerData[]; partners: CallManagerData[] } {
  const visits = new Map<string | undefined, { call: CallManagerData; partners: CallManagerData[] }>()
  for (const row of rows) {
    const visit = visits.get(row.eventId)
    if (!visit) {
      visits.set(row.eventId, { call: row.with({ callType: 'INDEPENDENT', callTypeBtn: 'Start Call' }), partners: [] })
      continue
    }
    const { call, partners } = visit
    if (row.attendeeCode === userCode) visit.call = row
    else partners.push(row)
    if (call.attendeeCode !== userCode && !partners.includes(call)) partners.push(call)
    visit.call.with({ callType: 'JCC', callTypeBtn: 'JCC Call' })
  }
  for (const { call, partners } of visits.values())
    if (partners.length)
      call.with({
        jccPersonStatus: partners.map(p => `${p.attendeeName}-${p.eventStatus}`).join(', '),
        jccPersonNames: partners.map(p => p.attendeeName).join(', '),
        jccPersonCode: partners[0]?.attendeeCode,
      })
  const found = [...visits.values()]
  return { calls: found.map(v => v.call), partners: found.flatMap(v => v.partners) }
}
