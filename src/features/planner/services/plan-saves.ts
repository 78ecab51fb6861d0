import { isGroupUsedUp } from '../../../business/visits/visit-limits.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { isSameDay } from '../../../framework/dates.ts'
import { getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { is } from '../../../framework/text.ts'
import { CallPlannerDayWise, CallPlanningMappingData } from '../../../records/call-planning.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { AccountManagerRelation } from '../../../records/territories.ts'
import { isSameParty } from '../visit-norms.ts'
import { noteOnDay, planVisits, queryPlannedVisits } from './plan-writes.ts'

async function saveDayPlan(context: FrameworkContext, db: Database): Promise<void> {
  const visits = context.inputList(CallPlanningMappingData, 'EVENT_DETAILS_TO_SAVE')
  const planner = context.input(EmployeeDetail, 'CURRENT_EMPLOYEE_DETAIL')
  const day = visits[0]?.startDate
  if (!day) return context.refuse('Please select Doctor/chemist for Plan!!! ')
  const relation = context.input(AccountManagerRelation, 'PLANNING_ACM_RELATION')
  if (relation && context.inputData.has('GROUP_VISIT_COUNT_VALIDATION_REQ'))
    for (const group of new Set(visits.map(({ groupID }) => groupID)))
      if (await isGroupUsedUp(db, relation, group, day))
        return context.refuse('Group Visit Count Target Was Already Reached..!!!')
  const writes = await planVisits(context, db, visits, planner?.employeeCode)
  const accountManagerName = writes ? undefined : 'NONE'
  context.addOutputData('NO_SAVE_DONE', new CallPlanningMappingData().with({ accountManagerName }))
  if (!writes) return
  const note = context.input(CallPlannerDayWise, 'CALL_PLANNER_DAY_WISE')
  if (note?.remarks) {
    const { remarks } = note
    const noted = await noteOnDay(context, db, note, day, stored => {
      stored.remarks = remarks
    })
    writes.push(noted)
  }
  await db.write(writes)
}

/** How often each party is planned in the month, with its visit of the day or else its first. */
async function countPlans(context: FrameworkContext, db: Database): Promise<void> {
  const parties = context.inputList(CallPlanningMappingData, 'NO_OF_VISIT_CUSTOMERS')
  const { startDate: day = getToday() } = context.input(CallPlanningMappingData, 'START_DATE_KEY') ?? {}
  const territories = [...new Set(parties.map(({ accountManagerCode }) => accountManagerCode))]
  const planned = new Map(
    await Promise.all(territories.map(async code => [code, await queryPlannedVisits(db, code, day)] as const)),
  )
  const counts = parties.flatMap(party => {
    const visits = planned.get(party.accountManagerCode) ?? []
    // Who asks needn't say what kind of party it is.
    const same = visits.filter(visit =>
      party.partyType ? isSameParty(visit, party) : is(visit.partyCode, party.partyCode),
    )
    const shown = same.find(visit => isSameDay(visit.startDate, day)) ?? same[0]
    if (!shown) return []
    const { eventID, partyCode, partyName, partyType, startDate } = shown
    const count = { eventID, partyCode, partyName, partyType, startDate, plannedCount: same.length }
    return new CallPlanningMappingData().with(count)
  })
  context.addOutputListData('NO_OF_PLANS_FOR_CUSTOMER', counts)
}

export const planSaves: Services = {
  CHECK_PROCESS_STATUS_SERVICE: saveDayPlan,
  'CHECK_NO_OF_PLAN_SERVICE*': countPlans,
}
