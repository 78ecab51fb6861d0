import type { Database } from '../../framework/database.ts'
import { inMonth, within } from '../../framework/days.ts'
import type { SystemParameterData } from '../../framework/records/foundation.ts'
import { dayText, type Sql, sql, validOn } from '../../framework/sql.ts'
import { is } from '../../framework/text.ts'
import { AccountManagerRelation } from '../../records/territories.ts'
import { parametersOf } from '../../shell/parameters.ts'

/** What the visits of groups are checked against, where the firm limits them. */
export interface GroupLimits {
  parameter: SystemParameterData
  relation: AccountManagerRelation
}

/** The territory's limits on the day; undefined where any group may be visited at any time. */
export async function groupLimitsOf(
  db: Database,
  accountManagerCode: string | undefined,
  day: Date,
): Promise<GroupLimits | undefined> {
  const [parameter] = (await parametersOf(db)).group('CALL_PLANNER', 'VORNIQ_CUTOMER_GROUP')
  if (!parameter || !is(parameter.value, 'true')) return undefined
  const relation = await db.first(
    AccountManagerRelation,
    sql`select relation.* from sfa_account_manager_relation relation
      where relation.accountmanagercode = ${accountManagerCode} and ${validOn('relation', day)}`,
  )
  return relation?.hqCode ? { parameter, relation } : undefined
}

/** Which groups, as "grouping", can be visited: all, or those that are mapped to the territory's headquarters. */
export function reachableGroups(limits: GroupLimits | undefined, day: Date): Sql {
  if (!limits) return sql`true`
  const mapped = (table: Sql): Sql => sql`grouping.groupid in (
    select map.groupcode from ${table} map where map.hqcode = ${limits.relation.hqCode} and ${validOn('map', day)})`
  return sql`${mapped(sql`sfa_hq_distance_mapping`)} and ${mapped(sql`sfa_station_mapping`)}`
}

/**
 * Whether a group has been visited on as many other days of the month as it may be: on a day that has begun, further
 * customers cost nothing. Of several limits the lowest counts. `visits` says which events count: all of the territory, or others.
 */
export async function isGroupUsedUp(
  db: Database,
  { accountManagerCode, hqCode }: AccountManagerRelation,
  group: string | undefined,
  day: Date,
  visits = sql`event.accountmanagercode = ${accountManagerCode}`,
): Promise<boolean> {
  const usedUp = await db.value(sql`
    select max(cast(mapping.visitcount as integer) <= (
      select count(distinct ${dayText('event.startdate')}) from cm_event event
      where ${visits} and ${inMonth('event.startdate', day)} and not ${within('event.startdate', day)}
        and event.partycode in (select customercode from sfa_customer_grouping_map where groupid = ${group})))
    from sfa_station_mapping mapping
    where mapping.hqcode = ${hqCode} and mapping.groupcode = ${group} and ${inMonth('mapping.startdate', day)}`)
  return Boolean(usedUp)
}
