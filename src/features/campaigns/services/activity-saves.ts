import { changeRow, insertNew } from '../../../business/rows/stamped-rows.ts'
import { type FrameworkContext, ReturnStatus } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { changed } from '../../../framework/record-sql.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import type { Services } from '../../../framework/services.ts'
import { type Sql, sql } from '../../../framework/sql.ts'
import { CampActivityDetails } from '../../../records/campaigns.ts'
import { listValues } from '../../../shell/list-values.ts'
import { askApproval, findNextManager } from './approvals.ts'

const table = 'sfa_camp_activity_details'

/** The level that may approve the cost, and with it how many managers have to. */
export function approvalLevel(limits: readonly ListValue[], cost = Decimal.zero): string {
  const levels = limits.flatMap(({ code = '', description = '' }) => {
    const limit = Decimal.parse(description)
    return limit ? [{ code, limit }] : []
  })
  return levels.toSorted((a, b) => a.limit.compare(b.limit)).find(({ limit }) => limit.compare(cost) >= 0)?.code ?? '3'
}

async function insertActivity(context: FrameworkContext, db: Database, activity: CampActivityDetails): Promise<Sql[]> {
  if (activity.campType === 'UNPLANNED') return [insertNew(table, activity, context)]
  const manager = await findNextManager(context, db)
  if (manager === undefined) return []
  // Nobody stands above the top, whose plans hold at once.
  activity.campApprovalStatus = manager ? 'PENDING' : 'APPROVED'
  const stored = insertNew(table, activity, context)
  if (!manager) return [stored]
  const { id: campActId, specialityCode, campCode, customerCode, customerName, estimationCost } = activity
  const { employeeCode: createrCode, userName: createrName } = context.session
  const about = { campActId, specialityCode, campCode, customerCode, customerName, createrCode, createrName }
  const level = approvalLevel(await listValues(db, 'CAMP_APPROVAL_TYPE'), estimationCost)
  return [stored, askApproval(context, about, manager, level)]
}

/** A plan that nobody has decided on is changed, and its approval with it. */
async function changePlan(context: FrameworkContext, db: Database, activity: CampActivityDetails): Promise<Sql[]> {
  const { id, specialityCode, campCode, actualCampCode, customerCode, customerName, remarks = '' } = activity
  const { campPlanFromDate, campPlanToDate, estimationCost, plannedPlace } = activity
  const decided = await db.value(sql`select 1 from sfa_camp_approval_status
    where campactid = ${id} and approverstatus <> 'PENDING' limit 1`)
  if (decided !== null) {
    context.refuse("This plan has been decided on and can't be changed any more.")
    return []
  }
  const doctors = { specialityCode, campCode, customerCode, customerName }
  const plan = { actualCampCode, campPlanFromDate, campPlanToDate, estimationCost, plannedPlace, remarks }
  const level = approvalLevel(await listValues(db, 'CAMP_APPROVAL_TYPE'), estimationCost)
  return [
    changeRow(table, new CampActivityDetails().with({ id, ...doctors, ...plan }), 'id'),
    sql`update sfa_camp_approval_status set hierachylevel = ${level}, specialitycode = ${specialityCode},
        campcode = ${campCode}, customercode = ${customerCode}, customername = ${customerName},
        ${changed()}
      where campactid = ${id}`,
  ]
}

/** Notes what took place beside what was planned. */
function executePlan(activity: CampActivityDetails): Sql[] {
  const { id, specialityCode, customerCode, customerName, remarks = '', actualCampCode, actualPlace } = activity
  const { actualCost, campExeFromDate, campExeToDate, noOfDoctors } = activity
  const doctors = { specialityCode, customerCode, customerName, noOfDoctors }
  const done = { actualCampCode, actualPlace, actualCost, campExeFromDate, campExeToDate, remarks }
  return [changeRow(table, new CampActivityDetails().with({ id, ...doctors, ...done, campStatus: 'COMPLETED' }), 'id')]
}

async function changeActivity(context: FrameworkContext, db: Database, activity: CampActivityDetails): Promise<Sql[]> {
  const stored = await db.first(
    CampActivityDetails,
    sql`select * from sfa_camp_activity_details where id = ${activity.id} and empcode = ${context.session.employeeCode}`,
  )
  const isApproved = stored?.campApprovalStatus === 'APPROVED'
  const isReport = activity.campStatus === 'COMPLETED'
  if (stored?.campStatus !== 'PENDING' || isApproved !== isReport) {
    context.refuse('This plan has changed meanwhile. Please open it again.')
    return []
  }
  return isReport ? executePlan(activity) : changePlan(context, db, activity)
}

export const activitySaves: Services = {
  /** Stores a new plan with its approval, an execution without a plan, or what became of a stored plan. */
  async CAMP_ACTIVITY_SAVE_DATA(context, db) {
    const activity = context.input(CampActivityDetails, 'CAMP_ACTIVITY_DETAILS_INSERT_DATA')
    if (!activity) return context.refuse('unable to store Campaign details')
    activity.empCode = context.session.employeeCode
    const writes = activity.id
      ? await changeActivity(context, db, activity)
      : await insertActivity(context, db, activity)
    if (!context.ok) return
    await db.write(writes)
    context.returnStatus = new ReturnStatus(undefined, 'Campaign details saved successfully')
  },
}
