import { AsyncLocalStorage } from 'node:async_hooks'
import type { Database } from '../src/framework/database.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { columnsOf, type TableName, tables, words } from '../src/records/tables.ts'
import { aroundWrites } from './around-writes.ts'
import { masterRights } from './masters.ts'

// Everybody changes what is their own or belongs to the people below them. The rules stand in the database, so that they
// hold for whatever a phone sends and for every operation that somebody asks for. They are SQL about a "row".

type Rules = { [K in TableName]?: string }

const claimant = '(select employeecode from sfa_expense_dailyclaimsmaster_detail where claimid = row.claimid)'

/** Whose a row about a person is; others don't even get it. A row is everybody's where this is null. */
export const personal: Rules = {
  hr_employee_attendance: 'row.employeecode',
  hr_leave_transaction: 'row.employeecode',
  hr_leave_balance: 'row.employeecode',
  sfa_attendance_lock_approval: 'row.requestorcode',
  sfa_expense_dailyclaimsmaster_detail: 'row.employeecode',
  sfa_expense_dailyclaimsitem_detail: claimant,
  sfa_expense_dailyclaimsmaster_document: 'row.employeecode',
  sfa_expense_approval_data: 'row.employeecode',
  sfa_customer_image_map: "iif(row.imageto = 'Expense', row.createdby, null)",
}

/** Whose other rows are, by the code of an employee or a territory. */
const owners: Rules = {
  ...personal,
  cm_postal_address: "iif(row.addressownertype = 'Employee', row.addressownerid, null)",
  cm_event: 'row.accountmanagercode',
  cm_event_attendees: '(select accountmanagercode from cm_event where eventid = row.eventid)',
  // Phones know the ways that others have measured.
  sfa_expense_dailyclaims_ta_detail: claimant,
  sfa_purchase_order_master: 'row.accountmanagercode',
  sfa_call_approval: 'row.accountmanagercode',
  sfa_callplanner_status: 'row.accountmanagercode',
  sfa_callplanner_daywise: 'row.accountmanagercode',
  sfa_weekly_planner: 'row.accountmanagercode',
  sfa_customer_grouping: 'row.accountmanagercode',
  sfa_camp_activity_details: 'row.empcode',
  sfa_camp_approval_status: 'row.creatercode',
  server_payment: 'row.createdby',
}

/** What only somebody above the owner says, and null until then. */
const decisions: Rules = {
  hr_leave_transaction: 'row.approvedon',
  sfa_call_approval: "nullif(row.status, 'ap003')",
  sfa_purchase_order_master: "nullif(row.orderstatus, 'ORDER_STATUS0')",
  sfa_callplanner_status: "iif(row.processstatus = 'APPROVED', 1, null)",
  sfa_camp_activity_details: "iif(row.campapprovalstatus = 'APPROVED', 1, null)",
  sfa_camp_approval_status: "nullif(row.approverstatus, 'PENDING')",
}

/** What was made in a territory that somebody has handed over may wait on the phone for so many days. */
const late = 90

/** The codes of an employee and of everybody below, with their territories. Who has nobody above counts as below, too. */
const reach = (employee: string, since: Date): Sql => sql`
  with recursive
    holding as (select accountmanagercode as code, employeecode from sfa_employee_accmgr_map
      where ifnull(enddate, ${since}) >= ${since}),
    relation as (select accountmanagercode as code, parentacmcode as above from sfa_account_manager_relation
      where ifnull(enddate, ${since}) >= ${since} and parentacmcode <> ''),
    own as (select ${employee} as code union select code from holding where employeecode = ${employee}),
    below(code) as (select code from relation where above in (select code from own)
      union select relation.code from relation join below on relation.above = below.code)
  select code, code in (select code from own) and exists (select 1 from relation where code in (select code from own))
    as isjudged
  from (select code from own union select code from below
    union select employeecode from holding where code in (select code from below))
  where code is not null`

/** The same as a condition's list, of today. */
export const reachOf = (employee: string): Sql => sql`select code from (${reach(employee, getToday())})`

/** The codes of those whose personal rows an employee gets. */
export async function peopleOf(db: Database, employee: string): Promise<string[]> {
  const people = await db.rows(
    sql`select employeecode as code from hr_employee where employeecode in (${reachOf(employee)})`,
  )
  return people.map(({ code }) => String(code))
}

/** A phone may not have heard yet that leaves wait for the manager. */
const waitingLeave = sql`create temp trigger waiting_leave after insert on hr_leave_transaction
  when new.status = 'rts002' and new.approvedon is null
    and new.employeecode in (select code from writer where isjudged) and exists (select 1 from fw_system_parameter
      where key = 'LEAVE_APPLY_APPROVAL_IS_REQUIRE' and lower(value) = 'false')
  begin update hr_leave_transaction set status = 'rts001' where leavetxnid = new.leavetxnid; end`

/** Whether the employee may fetch or replace a file: receipts belong to claims. */
export async function mayUse(db: Database, employee: string, path: string): Promise<boolean> {
  const foreign = sql`select 1 from sfa_expense_dailyclaimsmaster_document
    where filepath || filename = ${path} and employeecode not in (${reachOf(employee)})`
  return (await db.value(foreign)) === null
}

const asking = new AsyncLocalStorage<string>()

/** What the work writes, it writes for the employee; without a code, for the firm itself. */
export const writeFor = <T>(employee: string, work: () => T): T => asking.run(employee, work)

/** From now on the database holds to the rules in whatever is written for somebody. */
export async function guard(db: Database): Promise<void> {
  await db.write([
    sql`create temp table writer(code text, isjudged integer)`,
    ...(Object.keys(owners) as TableName[]).flatMap(triggers),
    waitingLeave,
    ...masterRights(),
  ])
  const begin = (employee: string): Sql => sql`insert into writer ${reach(employee, addDays(getToday(), -late))}`
  aroundWrites(db, asking, begin, sql`delete from writer`)
}

function triggers(name: TableName): Sql[] {
  const about = (rule: string | undefined, row: string): string => (rule ?? 'null').replaceAll('row.', `${row}.`)
  const joins = (row: string): string => `exists (select 1 from cm_event_attendees seat
    where seat.eventid = ${row}.eventid and ifnull(seat.attendeecode, seat.accountmanagercode) in (select code from writer))`
  // Who takes part in a colleague's visit reports it, too.
  const isForeign = (row: string): string =>
    `${about(owners[name], row)} not in (select code from writer)${name.startsWith('cm_event') ? ` and not ${joins(row)}` : ''}`
  const refuse = (message: string, when: string): string => `select raise(abort, '${message}') where ${when};`
  const same = words(tables[name].key).map(key => `old.${key} = new.${key}`)
  const stored = `from ${name} old where ${same.join(' and ')}`
  const decision = about(decisions[name], 'new')
  const columns = [...columnsOf(tables[name]).keys()].join()
  const checks = {
    insert: [isForeign('new'), `exists (select 1 ${stored} and ${isForeign('old')})`],
    // Without the stamp, by which the phones are told of a row again.
    [`update of ${columns}`]: [isForeign('new'), isForeign('old')],
    delete: [isForeign('old')],
  }
  return Object.entries(checks).map(
    ([action, foreign], i) =>
      new Sql(`create temp trigger ${name}_rights${i} before ${action} on ${name} when exists (select 1 from writer) begin
        ${foreign.map(when => refuse('These entries belong to somebody else.', when)).join('\n')}
        ${
          action === 'delete' || !decisions[name]
            ? ''
            : refuse(
                'Somebody above you decides on this.',
                `${decision} is not null and ${about(owners[name], 'new')} in (select code from writer where isjudged)
                  and ${decision} is not (select ${about(decisions[name], 'old')} ${stored})`,
              )
        }
      end`),
  )
}
