import { changeRow, insertNew } from '../../../business/rows/stamped-rows.ts'
import { getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { sql, validOn } from '../../../framework/sql.ts'
import { CustomerGroupingData } from '../../../records/call-planning.ts'
import { parametersOf } from '../../../shell/parameters.ts'
import { memberOf, teamOf } from '../../../shell/team.ts'

const table = 'sfa_customer_grouping'

/** The groups and routes into which the territories put their parties for planning. */
export const groupingServices: Services = {
  /** The groups of one kind that who asks and the team have, each with its owner. */
  async CUSTOMER_GROUPING_OFFLINE_SERVICE(context, db) {
    const { groupType } = context.input(CustomerGroupingData, 'CUSTOMER_GROUPING_INPUT') ?? {}
    const team = new Map((await teamOf(context, db)).map(member => [member.accountManagerCode, member]))
    const groups = await db.select(
      CustomerGroupingData,
      sql`select * from sfa_customer_grouping grouping where grouping.grouptype = ${groupType}
        and grouping.accountmanagercode in (${[...team.keys()]}) and ${validOn('grouping', getToday())}
        order by groupname collate nocase`,
    )
    const known = (await parametersOf(db)).getSystemParameter('COMMON', 'CUSTOMER_GROUPING', 'GROUP_NAME_UPDATE')
    context.addOutputListData('GROUP_NAME_UPDATE', known ? [known] : []).addOutputListData(
      'QUERY_DATA_LIST',
      groups.map(group => {
        const { employeeName, employeeCode, divisionName } = team.get(group.accountManagerCode) ?? {}
        return group.with({ employeeName, employeeCode, divisionName })
      }),
    )
  },

  async CUSTOMER_GROUPING_NAME_SAVE_SERVICE(context, db) {
    const group = context.input(CustomerGroupingData, 'TO_GET_GROUP_NAME')
    if (!group?.groupID) return context.refuse('The request names no group.')
    // The lists of the planner and of the calls are those of a territory.
    const { accountManagerCode, divisionID: divisionCode } = await memberOf(context, db)
    await db.write([insertNew(table, group.with({ accountManagerCode, divisionCode }), context)])
  },

  async CUSTOMER_GROUPING_NAME_UPDATE_SERVICE(context, db) {
    const { groupID, groupName } = context.input(CustomerGroupingData, 'CUSTOMER_UPDATE_DATA') ?? {}
    if (!groupID || !groupName) return context.refuse('The request names no group.')
    await db.write([changeRow(table, new CustomerGroupingData().with({ groupID, groupName }), 'groupID')])
  },
}
