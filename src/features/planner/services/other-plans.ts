import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { getToday, within } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { Services } from '../../../framework/services.ts'
import { since, sql, until } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { Event } from '../../../records/calendar.ts'
import { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { CampaignManagementMaintenance, CampaignManagerExt } from '../../../records/campaigns.ts'
import { loadListValues } from '../../../shell/list-values.ts'
import { parametersOf } from '../../../shell/parameters.ts'
import { campaignSwitch } from './month-status.ts'
import { openMonth, planEvent } from './plan-writes.ts'

/** The list from which the kinds of plans come. */
const planTypes = 'CALL_PLANNER_PLAN_TYPES'

/** Meetings, campaigns and the like on a day: their kind as the attendee's name, then title and remarks. */
export const queryOtherPlans = (db: Database, territory: string | undefined, day: Date) =>
  db.select(
    CallPlanningMappingData,
    sql`
    select event.eventid, event.startdate, event.accountmanagercode, event.eventtype as attendeename,
      camp.campname as partyname, ifnull(title.description, camp.campname) as areaname,
      event.remarks as accountmanagername
    from cm_event event
    left join fw_list_value title on title.domain = event.eventtype and title.code = event.subject
    left join sfa_camp_master camp on camp.campcode = event.subject
    where event.accountmanagercode = ${territory} and ${within('event.startdate', day)}
      and event.eventtype in (select code from fw_list_value where domain = ${planTypes})
    group by event.eventid order by event.createdon`,
  )

async function saveOtherPlan(context: FrameworkContext, db: Database): Promise<void> {
  const plan = context.input(CallPlanningMappingData, 'OTHER_TYPE_PLAN_SAVE_INPUT')
  const type = context.input(ListValue, 'SELECTED_DOMAIN')
  const title = context.input(ListValue, 'SELECTED_REMARKS')
  if (!plan?.startDate || !type || !title) return context.refuse('Please enter Title field')
  const { accountManagerCode, attendeeCode, registrationNo: remarks } = plan
  const startDate = toStartOfDay(plan.startDate)
  const month = await openMonth(context, db, { accountManagerCode, employeeCode: attendeeCode }, startDate)
  if (!month) return
  const same = await db.value(sql`select eventid from cm_event where accountmanagercode = ${accountManagerCode}
    and ${within('startdate', startDate)} and eventtype = ${type.code} and subject = ${title.code}`)
  if (same !== null) return context.refuse(` Plan is already avalilabe for  [${title.description}] !!! `)
  plan.eventID = newPrefixedRecordId('EVT_ID')
  const event = new Event().with({
    eventID: plan.eventID,
    startDate,
    accountManagerCode,
    remarks,
    eventType: type.code,
    subject: title.code,
    title: type.description,
  })
  await db.write([...month, ...planEvent(context, event, plan)])
}

export const otherPlanServices: Services = {
  async CALL_PLANNER_PLAN_TYPES_RETRIEVE_SERVICE(context, db) {
    context.addInputData('LIST_VALUE', new ListValue().with({ domain: planTypes }))
    await loadListValues(context, db)
  },

  /** The titles that a kind of plan offers: its own list, or the campaigns that run on the day. */
  async 'CAMP_PLAN_TYPE_QUERY_SERVICE*'(context, db) {
    const campaigns = (await parametersOf(db)).getSystemParameter(...campaignSwitch)
    if (!is(campaigns?.value, 'true')) {
      const domain = context.input(ListValue, 'SELECTED_PLAN_TYPE')?.code
      context.addInputData('LIST_VALUE', new ListValue().with({ domain }))
      return loadListValues(context, db)
    }
    context.addOutputData('CAMPAIGN_CHECK_LIST', campaigns)
    const {
      divisionCode,
      startDate = getToday(),
      endDate = startDate,
    } = context.input(CampaignManagementMaintenance, 'CAMP_INPUT_DATA') ?? {}
    const running = await db.select(
      CampaignManagerExt,
      sql`select campcode, campname, specialitycode, startdate, enddate from sfa_camp_master
        where divisioncode = ${divisionCode} and ${until('startdate', startDate)} and ${since('enddate', endDate)} order by campname`,
    )
    context.addOutputListData('QUERY_DATA_LIST', running)
  },

  OHTER_PLAN_TYPE_INSERT_SERVICE: saveOtherPlan,
}
