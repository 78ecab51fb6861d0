import { changeRow, insertNew } from '../../../business/rows/stamped-rows.ts'
import { type FrameworkContext, ReturnStatus } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { type Sql, sql, validOn } from '../../../framework/sql.ts'
import {
  CampActivityDetails,
  CampActivityDetailsExt,
  CampaignApproval,
  CampaignApprovalExt,
} from '../../../records/campaigns.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { ownTerritories } from '../../../shell/team.ts'

/**
 * Who decides after the asking employee: the holder of the territory above, or of the next one while that is vacant. Null
 * for the top; undefined when all above are vacant, and the user has been told.
 */
export async function findNextManager(
  context: FrameworkContext,
  db: Database,
): Promise<EmployeeDetail | null | undefined> {
  const today = getToday()
  const parents = sql`from sfa_account_manager_relation relation`
  const isAbove = sql`relation.parentacmcode <> '' and ${validOn('relation', today)}`
  const above = await db.select(
    EmployeeDetail,
    sql`
    with recursive above(code, steps) as (
      select relation.parentacmcode, 1 ${parents}
      where relation.accountmanagercode in (${ownTerritories(context)}) and ${isAbove}
      union select relation.parentacmcode, steps + 1 ${parents}
      join above on relation.accountmanagercode = above.code and steps < 20 where ${isAbove}
    )
    select employee.employeecode, employee.firstname as employeename from above
    left join sfa_employee_accmgr_map map on map.accountmanagercode = above.code and ${validOn('map', today)}
      and map.employeecode <> ${context.session.employeeCode}
    left join hr_employee employee on employee.employeecode = map.employeecode
    order by employee.employeecode is null, steps`,
  )
  const [manager] = above
  if (!manager) return null
  if (manager.employeeCode) return manager
  context.refuse('Nobody holds a territory above yours at the moment, so that nobody can approve this.')
  return undefined
}

/** A step of an approval that waits for the manager; so many are left, this one included. */
export const askApproval = (
  context: FrameworkContext,
  about: Partial<CampaignApproval>,
  { employeeCode: approverCode, employeeName: approverName }: EmployeeDetail,
  hierachyLevel: string,
): Sql =>
  insertNew(
    'sfa_camp_approval_status',
    new CampaignApproval().with({
      ...about,
      approverCode,
      approverName,
      hierachyLevel,
      approverStatus: 'PENDING',
      approvalDate: new Date(),
    }),
    context,
  )

const settle = (id: string | undefined, campApprovalStatus: string): Sql =>
  changeRow('sfa_camp_activity_details', new CampActivityDetails().with({ id, campApprovalStatus }), 'id')

/** Whether the step waits for the asking employee. */
const mine = ({ session }: FrameworkContext): Sql => sql`step.approvercode = ${session.employeeCode}
  and step.approverstatus = 'PENDING' and activity.campapprovalstatus = 'PENDING'`

const activities = sql`from sfa_camp_approval_status step
  join sfa_camp_activity_details activity on activity.id = step.campactid
  left join sfa_camp_master camp on camp.campcode = activity.campcode`

export const approvalServices: Services = {
  async APPROVAL_ONLOAD_DATA(context, db) {
    const steps = await db.select(
      CampaignApprovalExt,
      sql`
      select step.*, camp.campname, activity.campplanfromdate, activity.campplantodate ${activities}
      where ${mine(context)} group by step.id order by step.creatername collate nocase, activity.campplanfromdate`,
    )
    context.addOutputListData('CAMP_APPROVAL_ONLOAD_DETAILS_LIST', steps)
  },

  /** What else of the same employee waits comes behind the one that was opened. */
  async APPROVAL_REJECTION_SCREEN_DATA(context, db) {
    const { id, createrCode } = context.input(CampaignApprovalExt, 'CAMP_APPROVE_REJECTION_ONLOAD_DATA') ?? {}
    const waiting = await db.select(
      CampActivityDetailsExt,
      sql`
      select activity.*, camp.campname, step.id as approveractid ${activities}
      where ${mine(context)} and step.creatercode = ${createrCode}
      group by step.id order by step.id <> ${id}, activity.campplanfromdate`,
    )
    context.addOutputListData('APPROVAL_REJECTION_ONLOADLIST', waiting)
  },

  /**
   * Approves a step or, by the status "REJECTED", ends the approval. The last approval frees the plan. It counts for the plan
   * as it was seen, which its last change tells.
   */
  async CAMP_REJECT_SERVICE(context, db) {
    const asked = context.input(CampaignApproval, 'CAMP_REJECT_INPUT_DATA') ?? new CampaignApproval()
    const { id, approverStatus = 'APPROVED' } = asked
    const waiting = sql`${activities} where step.id = ${id} and ${mine(context)}`
    const step = await db.first(CampaignApproval, sql`select step.* ${waiting}`)
    if (!step) return context.refuse('This has been decided already.')
    const lastChange = await db.value(sql`select activity.lastmodifiedon ${waiting}`)
    if (Number(lastChange) !== Number(asked.lastModifiedOn ?? 0))
      return context.refuse('This plan has changed meanwhile. Please look at it again.')
    const decided = new CampaignApproval().with({ id, approverStatus })
    const writes = [changeRow('sfa_camp_approval_status', decided, 'id')]
    const level = Number(step.hierachyLevel) || 1
    let message: string | undefined
    if (approverStatus !== 'APPROVED') writes.push(settle(step.campActId, 'REJECTED'))
    else {
      const next = level > 1 ? await findNextManager(context, db) : null
      if (next === undefined) return
      const { specialityCode, campCode, customerCode, customerName, createrCode, createrName, campActId } = step
      const about = { specialityCode, campCode, customerCode, customerName, createrCode, createrName, campActId }
      writes.push(next ? askApproval(context, about, next, String(level - 1)) : settle(campActId, 'APPROVED'))
      if (next) message = `Approved. Now ${next.employeeName} decides.`
    }
    await db.write(writes)
    context.returnStatus = new ReturnStatus(undefined, message)
  },
}
