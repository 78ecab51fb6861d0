import { beforeEach, expect, test } from 'vitest'
import { ask, openFirm, store } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { Sql } from '../../../framework/sql.ts'
import {
  CampActivityDetails,
  CampActivityDetailsExt,
  CampaignApproval,
  CampaignApprovalExt,
  CampaignManagementMaintenance,
  CampaignManagerExt,
} from '../../../records/campaigns.ts'
import { activityOf } from '../activity-rules.ts'
import { activitySaves } from './activity-saves.ts'
import { approvalServices } from './approvals.ts'
import { campaignServices } from './campaigns.ts'

const today = getToday()
const limits = { '02': '50000', '01': '10000' }

const entry = (values: Partial<CampActivityDetails> = {}) =>
  new CampActivityDetails().with({
    campCode: 'C1',
    campPlanFromDate: today,
    campPlanToDate: today,
    estimationCost: Decimal.from(20_000),
    plannedPlace: 'Town Hall',
    ...values,
  })
const yesterday = addDays(today, -1)
const tomorrow = addDays(today, 1)

let db: Database
beforeEach(async () => {
  const campaign = { divisionCode: 'DIV1', specialityCode: 'CARD', startDate: addDays(today, -9) }
  db = await openFirm({
    sfa_camp_master: [
      { campCode: 'C1', campName: 'Heart', endDate: addDays(today, 9), ...campaign },
      { campCode: 'C2', campName: 'Over', endDate: yesterday, ...campaign },
    ],
    fw_list_value: [
      ...Object.entries(limits).map(([code, description]) => ({ domain: 'CAMP_APPROVAL_TYPE', code, description })),
      { domain: 'SPECIALITY', code: 'CARD', description: 'Cardiology' },
    ],
    // The manager has one too.
    hr_employee: [{ employeeCode: 'E4', firstName: 'Person 4' }],
    sfa_employee_accmgr_map: [{ id: 90, accountManagerCode: 'AM4', employeeCode: 'E4' }],
    sfa_account_manager_relation: [{ id: 90, accountManagerCode: 'AM3', parentACMCode: 'AM4' }],
  })
})

const doctors = ['D1', 'D2'].map(code =>
  new CampaignManagerExt().with({ customerCode: code, customerName: `Dr ${code}` }),
)
const save = (campType: string, values: Partial<CampActivityDetails> = {}, stored?: CampActivityDetails) => {
  const plan = new CampaignManagementMaintenance().with({ campType, campCode: 'C1' })
  const CAMP_ACTIVITY_DETAILS_INSERT_DATA = activityOf(plan, entry(values), doctors, stored)
  return ask(db, activitySaves.CAMP_ACTIVITY_SAVE_DATA, { CAMP_ACTIVITY_DETAILS_INSERT_DATA })
}
const plans = async (execution?: 'true') => {
  const asked = new CampActivityDetailsExt().with({ campCode: 'C1' }).setPropertyValue('EXECUTION', execution)
  const answer = await ask(db, campaignServices.CAMP_ACTIVITY_EDIT_SCREEN_DATA, { CAMPAIGN_EDIT_SCREEN_DATA: asked })
  return answer.list(CampActivityDetailsExt, 'CAMP_EDIT_LIST')
}
const waiting = async (employee: number) =>
  (await ask(db, approvalServices.APPROVAL_ONLOAD_DATA, {}, employee)).list(
    CampaignApprovalExt,
    'CAMP_APPROVAL_ONLOAD_DETAILS_LIST',
  )
const decide = async (employee: number, approverStatus = 'APPROVED', id?: string, seen?: Date) => {
  const entry = (await waiting(employee))[0]
  const opened = await ask(
    db,
    approvalServices.APPROVAL_REJECTION_SCREEN_DATA,
    {
      CAMP_APPROVE_REJECTION_ONLOAD_DATA: entry,
    },
    employee,
  )
  const [plan] = opened.list(CampActivityDetailsExt, 'APPROVAL_REJECTION_ONLOADLIST')
  const step = new CampaignApproval().with({
    id: id ?? entry?.id,
    approverStatus,
    lastModifiedOn: seen ?? plan?.lastModifiedOn,
  })
  return ask(db, approvalServices.CAMP_REJECT_SERVICE, { CAMP_REJECT_INPUT_DATA: step }, employee)
}

test('a plan goes from manager to manager until it may be executed', async () => {
  expect((await save('PLANNED')).message).toBe('Campaign details saved successfully')
  const [step] = await waiting(3)
  expect(step).toMatchObject({ createrCode: 'E1', campName: 'Heart', hierachyLevel: '02', customerName: 'Dr D1,Dr D2' })
  expect((await decide(2, 'APPROVED', step?.id)).ok).toBe(false)
  expect((await decide(3)).message).toMatch(/^Approved\. Now .+ decides\.$/)
  expect((await decide(3, 'APPROVED', step?.id)).ok).toBe(false)
  expect(await waiting(4)).toMatchObject([{ createrCode: 'E1', hierachyLevel: '1' }])
  expect([(await plans()).length, (await plans('true')).length]).toEqual([1, 0])
  expect((await decide(4)).message).toBe('')
  expect([(await plans()).length, (await plans('true')).length]).toEqual([0, 1])

  const [plan] = await plans('true')
  expect((await save('EXECUTION', { campCode: 'C1', noOfDoctors: 2 }, plan)).ok).toBe(true)
  expect((await save('EXECUTION', {}, plan)).ok).toBe(false)
  expect(await plans('true')).toEqual([])
  expect(
    await db.rows(
      new Sql('select campcode, actualcampcode, camptype, campstatus, actualcost from sfa_camp_activity_details'),
    ),
  ).toEqual([
    { campcode: 'C1', actualcampcode: 'C1', camptype: 'PLANNED', campstatus: 'COMPLETED', actualcost: '20000' },
  ])
})

test('a plan is changed with its approval, until somebody has decided on it', async () => {
  await save('PLANNED', { remarks: 'Bring a banner' })
  const [plan] = await plans()
  await save('PLANNED', { campPlanToDate: tomorrow, estimationCost: Decimal.from(900) }, plan)
  const changed = await plans()
  expect(changed).toMatchObject([{ id: plan?.id, campPlanToDate: tomorrow, approverStatus: 'PENDING', remarks: '' }])
  expect(await waiting(3)).toMatchObject([{ hierachyLevel: '01' }])
  expect((await decide(3, 'REJECTED', undefined, yesterday)).message).toContain('has changed')
  await decide(3, 'REJECTED')
  expect((await save('PLANNED', {}, plan)).ok).toBe(false)
  expect(await plans()).toMatchObject([{ campApprovalStatus: 'REJECTED' }])
  expect(await plans('true')).toEqual([])
})

test('what nobody planned needs no approval; the top approves itself', async () => {
  await save('UNPLANNED')
  expect(await waiting(3)).toEqual([])
  const plan = new CampaignManagementMaintenance().with({ campType: 'PLANNED' })
  const CAMP_ACTIVITY_DETAILS_INSERT_DATA = activityOf(plan, entry(), doctors)
  await ask(db, activitySaves.CAMP_ACTIVITY_SAVE_DATA, { CAMP_ACTIVITY_DETAILS_INSERT_DATA }, 4)
  expect(
    await db.rows(new Sql('select empcode, campstatus, campapprovalstatus as approval from sfa_camp_activity_details')),
  ).toEqual([
    { empcode: 'E1', campstatus: 'COMPLETED', approval: null },
    { empcode: 'E4', campstatus: 'PENDING', approval: 'APPROVED' },
  ])
})

test('campaigns that run are offered with the doctors of their speciality; a plan keeps the doctors who have left', async () => {
  const campaigns = async (service: 'CAMP_LIST' | 'CAMP_FILTER_LIST', execution: string, day?: Date) => {
    const asked = new CampaignManagementMaintenance().with({ startDate: day, endDate: day })
    const data = { CAMP_INPUT_DATA: asked.setPropertyValue('EXECUTION', execution) }
    const answer = await ask(db, campaignServices[service], data)
    return answer.list(CampaignManagerExt, 'QUERY_DATA_LIST').map(camp => camp.campName)
  }
  await store(db, {
    sfa_camp_master: [
      { campCode: 'C3', campName: 'Coming', divisionCode: 'DIV1', startDate: tomorrow, endDate: addDays(today, 20) },
    ],
  })
  expect(await campaigns('CAMP_LIST', 'false')).toEqual(['Heart', 'Coming'])
  expect(await campaigns('CAMP_LIST', 'true')).toEqual(['Heart'])
  // The filter brings back none that is over or not yet begun.
  for (const day of [yesterday, tomorrow]) expect(await campaigns('CAMP_FILTER_LIST', 'true', day)).toEqual(['Heart'])
  expect(await campaigns('CAMP_FILTER_LIST', 'false', addDays(today, 10))).toEqual(['Coming'])
  const doctorsOf = async (specialityCode: string) =>
    (
      await ask(db, campaignServices.CAMP_CUSTOMER_DATA_ACTION, {
        CAMP_CUSTOMER_DATA: new CampaignManagerExt().with({ specialityCode }),
      })
    ).list(CampaignManagerExt, 'SPECIALITY_BASED_CUSTOMER_LIST').length
  expect([await doctorsOf('CARD'), await doctorsOf('SKIN')]).toEqual([4, 0])

  await save('PLANNED')
  await db.write([new Sql("delete from sfa_customer where customercode = 'D1'")])
  const [plan] = await plans()
  const opened = await ask(db, campaignServices.CAMP_ACTIVITY_EDIT_SERVICE, { CAMP_ACTIVITY_EDIT_DATA: plan })
  expect(opened.list(CampaignManagerExt, 'SPECIALITY_BASED_CUSTOMER_LIST')).toMatchObject([
    { customerCode: 'D1', customerName: 'Dr D1' },
    { customerCode: 'D2', specialityName: 'Cardiology' },
  ])
})
