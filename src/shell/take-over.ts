import type { FrameworkContext } from '../framework/context.ts'
import type { Database } from '../framework/database.ts'
import { addDays, getToday } from '../framework/days.ts'
import { changed } from '../framework/record-sql.ts'
import { dayText, Sql, since, sql } from '../framework/sql.ts'
import { teamTerritories } from './team.ts'

/** Visits that have been open for more days stay as they are: nobody reports them, and a phone holds those of years. */
const late = 90

/**
 * Whether somebody else has, or lately had, a territory of the employee's, or the firm has lately given it to this one. For
 * everybody else the few rows of territories spare each login the search among the visits, which takes seconds on a cheap phone.
 */
async function sharesTerritory(db: Database, employeeCode: string): Promise<boolean> {
  const lately = addDays(getToday(), -late)
  const lasts = (alias: string): Sql => sql`ifnull(${new Sql(alias)}.enddate > ${lately}, true)`
  const found = await db.value(sql`
    select 1 from sfa_employee_accmgr_map own left join sfa_employee_accmgr_map other
      on other.accountmanagercode = own.accountmanagercode and other.employeecode <> own.employeecode and ${lasts('other')}
    where own.employeecode = ${employeeCode} and ${lasts('own')}
      and (other.employeecode is not null or own.startdate > ${lately} or own.lastmodifiedon > ${lately})`)
  return found !== null
}

/**
 * Who holds a territory on the day of an open visit makes it: where the visit still names somebody who doesn't have the
 * territory on that day, it names the asking employee from now on. Otherwise the report would count as the other one's. What
 * was reported stays, and who takes part already gets no second place. Of several new holders the latest has the visit, so
 * that only one phone writes it.
 */
export async function takeOverVisits(context: FrameworkContext, db: Database): Promise<void> {
  const { employeeCode, userName } = context.session
  if (!(await sharesTerritory(db, employeeCode))) return
  // Others' visits, in which the territory only takes part, are theirs to change.
  const territories = await teamTerritories(context, db)
  // The cross join keeps SQLite to the recent visits: each login would read all that were ever made. Where several who take
  // part could be followed, the one of the visit's own territory is: by a rule of SQLite's own, the other column is that of the
  // row that has the `max`.
  const visits = sql`
    with own as (select accountmanagercode from sfa_employee_accmgr_map where employeecode = ${employeeCode}),
      holder as materialized (
        select accountmanagercode, employeecode, startdate, ${dayText('startdate')} as firstday,
          ifnull(${dayText('enddate')}, '9999') as lastday
        from sfa_employee_accmgr_map where accountmanagercode in own
      )
    select seat.attendeeid, max(seat.accountmanagercode = event.accountmanagercode)
    from cm_event event cross join cm_event_attendees seat on seat.eventid = event.eventid
    where ${since('event.startdate', addDays(getToday(), -late))}
      and seat.accountmanagercode in own and seat.attendeecode <> ${employeeCode}
      and ifnull(nullif(seat.eventstatus, ''), 'Pending') = 'Pending'
      and event.accountmanagercode in (${territories}) and ifnull(event.eventtype, 'CALLPLAN') in ('CALLPLAN', 'ORDER')
      and not exists (select 1 from cm_event_attendees part
        where part.eventid = seat.eventid and part.attendeecode = ${employeeCode})
      and ${employeeCode} = (select holder.employeecode from holder
        where holder.accountmanagercode = seat.accountmanagercode
          and ${dayText('event.startdate')} between holder.firstday and holder.lastday
        order by holder.employeecode = seat.attendeecode desc, holder.startdate desc, holder.employeecode limit 1)
    group by seat.eventid`
  await db.write([
    sql`update cm_event_attendees set attendeecode = ${employeeCode}, attendeename = ${userName}, ${changed()}
      where attendeeid in (select attendeeid from (${visits}))`,
  ])
}
