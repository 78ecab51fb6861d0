import { getToday } from '../../framework/days.ts'
import type { Service } from '../../framework/services.ts'
import { sql, validOn } from '../../framework/sql.ts'
import { CustomerGroupingData } from '../../records/call-planning.ts'
import { Country } from '../../records/organisation.ts'
import { listValues } from '../../shell/list-values.ts'
import { parametersOf } from '../../shell/parameters.ts'
import { memberOf } from '../../shell/team.ts'

/** What a master's page opens with. */
export interface MasterLists {
  /** The module of the settings that name its fields. */
  module: string
  /** The answer's lists to choose from, each with its domain. */
  values?: Record<string, string>
  /** The answer's list of the territory's groups, and their type. */
  groups?: [list: string, type: 'Customer' | 'Hospital' | 'Chemist']
}

export const masterLists =
  ({ module, values = {}, groups }: MasterLists): Service =>
  async (context, db) => {
    const known = await parametersOf(db)
    for (const key of ['REQUIRED_FIELDS', 'MANTATORY_FIELDS', 'CAMERA_PANEL_DISABLE_SYSPARAM']) {
      const parameter = known.getSystemParameter(module, 'MASTER', key)
      if (parameter) context.addOutputData(key, parameter)
    }
    const district = known.getSystemParameter('OSP_DISTRICT_CONFIG', 'DISTRICT', 'IS_DISTRICT_REQUIRED')
    context
      .addOutputListData('SYSTEM_PARAMTER_LIST', district ? [district] : [])
      .addOutputListData(
        'COUNTRY_LIST',
        await db.select(Country, sql`select * from osp_country order by countryname collate nocase`),
      )
    for (const [list, domain] of Object.entries(values)) context.addOutputListData(list, await listValues(db, domain))
    if (!groups) return
    const { accountManagerCode } = await memberOf(context, db)
    const own = await db.select(
      CustomerGroupingData,
      sql`select * from sfa_customer_grouping grouping where grouping.accountmanagercode = ${accountManagerCode}
        and grouping.grouptype = ${groups[1]} and ${validOn('grouping', getToday())} order by groupname collate nocase`,
    )
    context.addOutputListData(groups[0], own)
  }
