import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { dayOf, toStartOfDay } from '../../framework/dates.ts'
import { inMonth } from '../../framework/days.ts'
import { type Sql, sql, validOn } from '../../framework/sql.ts'
import { is } from '../../framework/text.ts'
import { AccountManagerRelation } from '../../records/territories.ts'
import { parametersOf } from '../../shell/parameters.ts'

/** How many more days of a month a group may be visited; on a day that has begun, further customers cost nothing. */
export function visitDaysLeft(allowed: number, visited: readonly Date[], day: Date): number {
  const others = new Set(visited.map(date => toStartOfDay(date).getTime()))
  others.delete(toStartOfDay(day).getTime())
  return allowed - others.size
}

/** The firm's switch for visit limits of customer groups. */
export const groupLimitSwitch = async (db: Database) => {
  const [parameter] = (await parametersOf(db)).group('CALL_PLANNER', 'VORNIQ_CUTOMER_GROUP')
  return is(parameter?.value, 'true') ? parameter : undefined
}

export const relationOf = (db: Database, accountManagerCode: string | undefined, day: Date) =>
  db.first(
    AccountManagerRelation,
    sql`select relation.* from sfa_account_manager_relation relation
      where relation.accountmanagercode = ${accountManagerCode} and ${validOn('relation', day)}`,
  )

/**
 * Which of the territory's groups, as "grouping", can be visited: all, or where the firm limits visits, those that are
 * mapped to its headquarters. Then the request carries on what the limits are checked against.
 */
export async function reachableGroups(
  context: FrameworkContext,
  db: Database,
  accountManagerCode: string | undefined,
  day: Date,
): Promise<Sql> {
  const limits = await groupLimitSwitch(db)
  const relation = await relationOf(db, accountManagerCode, day)
  if (!limits || !relation?.hqCode) return sql`true`
  context.addInputData('GROUP_VISIT_COUNT_VALIDATION_REQ', limits)
  context.addInputData('PLANNING_ACM_RELATION', relation)
  const mapped = (table: Sql): Sql =>
    sql`grouping.groupid in (select map.groupcode from ${table} map where map.hqcode = ${relation.hqCode} and ${validOn('map', day)})`
  return sql`${mapped(sql`sfa_hq_distance_mapping`)} and ${mapped(sql`sfa_station_mapping`)}`
}

/** Whether a group has had all its days of the month, by the events that fulfil the condition. */
export async function isGroupUsedUp(
  db: Database,
  { accountManagerCode, hqCode }: Partial<AccountManagerRelation>,
  group: string | undefined,
  day: Date,
  which = sql`true`,
): Promise<boolean> {
  const allowed = await db.value(sql`
    select mapping.visitcount from sfa_station_mapping mapping
    where mapping.hqcode = ${hqCode} and mapping.groupcode = ${group} and ${inMonth('mapping.startdate', day)}`)
  if (allowed === null) return false
  const visited = await db.rows(sql`
    select distinct event.startdate as day from cm_event event
    where event.accountmanagercode = ${accountManagerCode} and ${inMonth('event.startdate', day)} and ${which}
      and event.partycode in (select customercode from sfa_customer_grouping_map where groupid = ${group})`)
  const days = visited.map(row => dayOf(new Date(Number(row.day))))
  return visitDaysLeft(Number(allowed), days, day) <= 0
}
