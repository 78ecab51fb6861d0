import { CallPlanningMappingData, CustomerGroupingData } from '../../../records/call-planning.ts'
import { tellMessages } from '../../../shell/alert.ts'
import { rowTexts } from '../../../shell/widgets/rows.ts'
import { isSameParty } from '../visit-norms.ts'
import { GroupVisitsScreen } from './group-visits-screen.ts'
import { askTradePlanner, type PlannerHost, tradePlanOf } from './planner-host.ts'

/** Plans a group's retailers and dealers for a day: all but those whom the user leaves out. */
export class FmcgAddPlanScreen extends GroupVisitsScreen {
  constructor(host: PlannerHost, planned: readonly CallPlanningMappingData[]) {
    const { selectedDate: startDate, currentEmployee } = host
    const plan = tradePlanOf(host)
    // Servers may answer the plans without the types of their parties.
    const isPlanned = (visit: CallPlanningMappingData) =>
      planned.some(({ partyCode, partyType = visit.partyType }) => isSameParty({ partyCode, partyType }, visit))

    super({
      pageId: 'FMCG_ADD_PLAN_SCREEN',
      day: startDate,
      datePattern: 'EEE MMM dd yyyy',
      people: async () => [currentEmployee],

      async groups() {
        const answer = await askTradePlanner('ADD_PLAN_INIT_DATA_LOAD_SERVICE', { ADD_PLAN_INIT_DATA_INPUT: plan })
        return answer.list(CustomerGroupingData, 'QUERY_DATA_LIST')
      },

      async members(_, { groupID, groupName }) {
        const group = tradePlanOf(host).with({ groupID, groupName })
        const answer = await askTradePlanner('GROUP_MEMBERS_RETRIEVE_SERVICE', { GROUP_MEMBERS_INPUT: group })
        const { accountManagerCode, employeeCode, employeeName: attendeeName } = currentEmployee
        const whose = { accountManagerCode, employeeCode, attendeeCode: employeeCode, attendeeName }
        return answer
          .list(CallPlanningMappingData, 'QUERY_DATA_LIST')
          .map(member => member.with({ ...whose, startDate }))
      },

      key: ({ partyCode }) => partyCode,
      ticked: visit => !isPlanned(visit),

      row: visit => ({
        texts: rowTexts(
          visit.partyName,
          undefined,
          visit.areaName,
          isPlanned(visit) ? 'Planned for this day' : undefined,
        ),
      }),

      async save(visits, options) {
        const answer = await askTradePlanner(
          'FMCG_PLAN_DETAILS_SAVE_SERVICE',
          {},
          { ...options, lists: { FMCG_PLAN_LIST_TO_SAVE: visits } },
        )
        if (answer.ok) await tellMessages(answer)
        return answer.ok
      },

      texts: {
        noPeople: '',
        noGroups: ' Selected Person doesnot have any group!!! ',
        noMembers: 'No members available for selected beat/group!!!',
        nothingTicked: 'Please select whom you want to visit.',
      },
    })
  }
}
