import { doctorsOf } from '../../../business/parties/territory-parties.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getToday } from '../../../framework/days.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { type Sql, since, sql, until, validOn } from '../../../framework/sql.ts'
import {
  CampActivityDetailsExt,
  CampaignManagementMaintenance,
  CampaignManagerExt,
} from '../../../records/campaigns.ts'
import { employeeOf, ownTerritories } from '../../../shell/team.ts'

/** The campaigns of the employee's division that fulfil the condition, the earliest first. */
async function queryCampaigns(context: FrameworkContext, db: Database, which: Sql): Promise<CampaignManagerExt[]> {
  const employee = await employeeOf(context, db)
  return db.select(
    CampaignManagerExt,
    sql`
    select camp.campcode, camp.campname, camp.specialitycode, camp.startdate, camp.enddate from sfa_camp_master camp
    where camp.divisioncode = ${employee?.divisionID} and ${which}
    group by camp.campcode order by camp.startdate, camp.campname`,
  )
}

const runsThrough = (begin: string, end: string, from: Date, to: Date): Sql =>
  sql`${until(begin, from)} and ${since(end, to)}`

const isExecution = (asked: CampaignManagementMaintenance | CampActivityDetailsExt | undefined): boolean =>
  asked?.getPropertyValue('EXECUTION') === 'true'

/** What the employee has planned and not executed yet, with the first step of its approval. */
const queryActivities = ({ session }: FrameworkContext, db: Database, which: Sql): Promise<CampActivityDetailsExt[]> =>
  db.select(
    CampActivityDetailsExt,
    sql`
    select activity.*, camp.campname, step.id as approveractid, step.approvercode, step.approverstatus
    from sfa_camp_activity_details activity
    left join sfa_camp_master camp on camp.campcode = activity.campcode
    left join sfa_camp_approval_status step on step.id = (
      select id from sfa_camp_approval_status where campactid = activity.id
      order by cast(hierachylevel as integer) desc, approvaldate limit 1)
    where activity.empcode = ${session.employeeCode} and activity.campstatus = 'PENDING' and ${which}
    group by activity.id order by activity.campplanfromdate, activity.createdon`,
  )

/** The plans of a campaign: those to be executed, or those that aren't approved. */
const listActivities: Service = async (context, db) => {
  const asked = context.input(CampActivityDetailsExt, 'CAMPAIGN_EDIT_SCREEN_DATA')
  const { campCode, campPlanFromDate: from, campPlanToDate: to } = asked ?? {}
  const approved = sql`ifnull(activity.campapprovalstatus, 'PENDING') = 'APPROVED'`
  const covers = from && to ? runsThrough('activity.campplanfromdate', 'activity.campplantodate', from, to) : sql`true`
  const activities = await queryActivities(
    context,
    db,
    sql`activity.campcode = ${campCode} and ${isExecution(asked) ? approved : sql`not ${approved}`}
      and ${covers}`,
  )
  context.addOutputListData('CAMP_EDIT_LIST', activities)
}

const customers = sql`select customer.customercode, customer.customername, customer.speciality as specialityname,
  customer.qualification as custqualification from sfa_customer customer`

/**
 * The campaigns to plan for; to execute, also those that are over and still have something to report. Of these only the ones
 * that run through the whole range of days, if the input names one.
 */
const listCampaigns: Service = async (context, db) => {
  const today = getToday()
  const { employeeCode } = context.session
  const asked = context.input(CampaignManagementMaintenance, 'CAMP_INPUT_DATA')
  const { startDate: from, endDate: to } = asked ?? {}
  const toReport = sql`${until('camp.startdate', today)} and (${since('camp.enddate', today)} or exists (
    select 1 from sfa_camp_activity_details activity where activity.campcode = camp.campcode
      and activity.empcode = ${employeeCode} and activity.campstatus = 'PENDING'
      and activity.campapprovalstatus = 'APPROVED'))`
  const which = isExecution(asked) ? toReport : since('camp.enddate', today)
  const covers = from && to ? runsThrough('camp.startdate', 'camp.enddate', from, to) : sql`true`
  context.addOutputListData('QUERY_DATA_LIST', await queryCampaigns(context, db, sql`${which} and ${covers}`))
}

export const campaignServices: Services = {
  CAMP_LIST: listCampaigns,
  CAMP_FILTER_LIST: listCampaigns,

  /** The campaigns that run through the whole range that the input names, or today. */
  async CAMP_NAME_ONLOAD_DATA(context, db) {
    const { startDate = getToday(), endDate = getToday() } =
      context.input(CampaignManagementMaintenance, 'CAMP_DETAILS_ONLOAD_DATA') ?? {}
    const running = runsThrough('camp.startdate', 'camp.enddate', startDate, endDate)
    context.addOutputListData('CAMP_NAME_LIST', await queryCampaigns(context, db, running))
  },

  /** The employee's doctors who have the campaign's speciality. */
  async CAMP_CUSTOMER_DATA_ACTION(context, db) {
    const { specialityCode } = context.input(CampaignManagerExt, 'CAMP_CUSTOMER_DATA') ?? {}
    const speciality = sql`exists (select 1 from fw_list_value speciality
      where speciality.code = ${specialityCode} and speciality.description = customer.speciality)`
    const doctors = await db.select(
      CampaignManagerExt,
      sql`
      ${customers} where ${validOn('customer', getToday())}
        and customer.customercode in (${doctorsOf(ownTerritories(context))})
        and ${specialityCode ? speciality : sql`true`} order by customer.customername collate nocase`,
    )
    context.addOutputListData('SPECIALITY_BASED_CUSTOMER_LIST', doctors)
  },

  CAMP_ACTIVITY_EDIT_SCREEN_DATA: listActivities,
  CAMP_ACTIVITY_EDIT_FILTER_LIST: listActivities,

  /** One plan with its doctors, also those whom the employee doesn't visit any more. */
  async CAMP_ACTIVITY_EDIT_SERVICE(context, db) {
    const { id } = context.input(CampActivityDetailsExt, 'CAMP_ACTIVITY_EDIT_DATA') ?? {}
    const activities = await queryActivities(context, db, sql`activity.id = ${id}`)
    const [activity] = activities
    if (!activity) return context.refuse('This plan has been executed or taken back.')
    const codes = activity.customerCode?.split(',') ?? []
    const names = activity.customerName?.split(',') ?? []
    const known = await db.select(CampaignManagerExt, sql`${customers} where customer.customercode in (${codes})`)
    const doctors = codes.map(
      (customerCode, i) =>
        known.find(doctor => doctor.customerCode === customerCode) ??
        new CampaignManagerExt().with({ customerCode, customerName: names[i] }),
    )
    context.addOutputListData('CAMP_EDIT_DETAILS_DATA', activities)
    context.addOutputListData('SPECIALITY_BASED_CUSTOMER_LIST', doctors)
  },
}
