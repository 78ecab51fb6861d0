import { type Sql, sql, validOn } from '../../framework/sql.ts'
import { CallManagerData } from '../../records/calls.ts'
import { EmployeeDetail } from '../../records/people.ts'
import type { List } from './answer-lists.ts'

/**
 * How a colleague out of `colleagues` takes part in the call already. Servers answer it under the names of other things.
 */
export const partOf = ({ userId, metroType, hqName, createdOn }: EmployeeDetail) => ({
  eventId: userId,
  eventStatus: metroType,
  typeOfEvent: hqName,
  /** Only a draft has brought them: they can be taken out again. */
  isDrafted: !createdOn,
})

/** How the employees of a list take part in a visit. */
interface Part {
  join: Sql
  columns: Sql
  /** The visit, for those territories in which they do. */
  visit: Sql
}

const nowhere: Part = { join: sql``, columns: sql`null as userid`, visit: sql`null` }

/**
 * Employees with their territory and role on the day. Of several territories it is the one in which they take part, or the one
 * that they have had longest: by a rule of SQLite's own, the columns are those of the row that has the `min`, and -9e15 is
 * before all days.
 */
export const employees = (day: Date, which: Sql, part = nowhere): Sql => sql`
  select employee.employeecode, employee.firstname as employeename, territory.accountmanagername,
    territory.accountmanagercode, emprole.roleid as rolecode, role.rolename, ${part.columns}
  from sfa_employee_accmgr_map map
  join sfa_account_manager territory on territory.accountmanagercode = map.accountmanagercode
  join hr_employee employee on employee.employeecode = map.employeecode
  join hr_employee_role emprole on emprole.employeeid = employee.employeecode
  join hr_role role on role.rolecode = emprole.roleid ${part.join}
  where ${validOn('map', day)} and ${validOn('emprole', day)} and ${which}
  group by employee.employeecode having min(iif(${part.visit} is null, map.startdate, -9e15)) is not null
  order by employee.firstname`

/**
 * Who can join the call: the employee's managers and team, and who takes part already. Within a hospital's planned visit
 * its partners count where the call has none of its own; a draft has taken them over.
 */
export const colleagues: List = ({ context, db, call, day, employee, mode }) => {
  const hospital = context.input(CallManagerData, 'HOSPITAL_CALL_MANAGER_DATA')
  const planned = hospital?.typeOfEvent === 'UnPlanned Event' || mode === 'draft' ? undefined : hospital?.eventId
  const visit = sql`ifnull(own.eventid, plan.eventid)`
  const part = {
    visit,
    columns: sql`${visit} as userid, ifnull(own.eventstatus, plan.eventstatus) as metrotype,
      ifnull(own.typeofevent, plan.typeofevent) as hqname, own.createdon`,
    join: sql`
      left join cm_event_attendees own
        on own.eventid = ${call.eventId} and own.accountmanagercode = map.accountmanagercode
      left join cm_event_attendees plan on plan.eventid = ${planned} and plan.typeofevent = 'Planned Event'
        and plan.accountmanagercode = map.accountmanagercode`,
  }
  const which = sql`employee.employeecode <> ${employee} and (${visit} is not null
    or map.accountmanagercode in (select code from above union select code from below))`
  return db.select(
    EmployeeDetail,
    sql`
    with recursive mine(code) as (
      select map.accountmanagercode from sfa_employee_accmgr_map map
      where map.employeecode = ${employee} and ${validOn('map', day)}
    ), above(code) as (
      select code from mine union select relation.parentacmcode from sfa_account_manager_relation relation
      join above on relation.accountmanagercode = above.code where ${validOn('relation', day)}
    ), below(code) as (
      select code from mine union select relation.accountmanagercode from sfa_account_manager_relation relation
      join below on relation.parentacmcode = below.code where ${validOn('relation', day)}
    ) ${employees(day, which, part)}`,
  )
}
