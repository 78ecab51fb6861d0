import { afterEach, expect, test, vi } from 'vitest'
import { ask, openFirm, store, visit } from '../../../../demo-server/test-firm.ts'
import { callRow } from '../../../business/visits/call-state.ts'
import { FrameworkContext, nobody } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { sql } from '../../../framework/sql.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'
import {
  BrandActivityOutCome,
  CallManagerData,
  DetailingCalllog,
  RcpaCompetitorDetails,
  RcpaDetail,
} from '../../../records/calls.ts'
import { CustomerWisePotentialData } from '../../../records/customers.ts'
import { FollowUpData } from '../../../records/follow-ups.ts'
import { ItemTransaction } from '../../../records/inventory.ts'
import { SurveyDoctorAnswer, SurveyTransactionData } from '../../../records/surveys.ts'
import { type CallRequest, chemistCallRequest, doctorCallRequest } from '../call-request.ts'
import { feature } from '../index.ts'

const services = async () => (await feature.services?.CALL_MANAGER?.()) ?? {}

const call = (values: Partial<CallManagerData>): CallManagerData =>
  new CallManagerData()
    .with({
      attendeeCode: 'E1',
      accountManagerCode: 'AM1',
      divisionCode: 'DIV1',
      speciality: 'Cardiology',
      startDate: getToday(),
      typeOfEvent: 'Planned Event',
      eventStatus: 'Pending',
      ...values,
    })
    .setPropertyValue('DISABLE_DRAFT_CALL_SYS', 'true')
const onDoctor = () => call({ eventId: 'EV1', attendeeId: 'EV1-E1', partyType: 'Customer', partyCode: 'D1' })
const onChemist = () => call({ eventId: 'EV3', attendeeId: 'EV3-E1', partyType: 'Chemist', partyCode: 'C1' })

async function save(db: Database, { service, data, lists }: CallRequest): Promise<void> {
  const context = new FrameworkContext()
  context.session = { ...nobody, employeeCode: 'E1' }
  for (const [key, value] of Object.entries(data)) if (value !== undefined) context.addInputData(key, value)
  for (const [key, list] of Object.entries(lists)) if (list) context.addInputListData(key, [...list])
  await (await services())[service]?.(context, db)
  expect(context.message).toBe('')
}

const history = async (db: Database, party: CallManagerData) =>
  ask(db, (await services())['CM_PRE_CALL_SERVICE*'], { CALL_MANAGER_DATA: party })

afterEach(() => {
  vi.useRealTimers()
})

test('the history of a doctor and of the chemist after both were visited', async () => {
  const today = getToday()
  const survey = { surveyType: 'Survey', divisionCode: 'DIV1', surveyStartDate: today, surveyEndDate: today }
  const db = await openFirm({
    ...visit('EV1', 'Customer', 'D1', { E1: 'Pending' }),
    sfa_product_bundle: ['B1', 'B2', 'B3'].map(bundleCode => ({ bundleCode, bundleName: `Brand ${bundleCode}` })),
    sfa_product: [{ productCode: 'P1', productName: 'Tablets', bundleCode: 'B1' }],
    sfa_brand_division_map_data: [{ productCode: 'B1', divisionCode: 'DIV1' }],
    sfa_customer_wise_potential: [{ customerCode: 'D1', brandCode: 'B1', productCode: 'P1', potentialQty: 30n }],
    fw_list_value: ['A1', 'O1', 'N1'].map(code => ({ code, description: `Text ${code}` })),
    sfa_mm_item_master: [{ itemCode: 'S1', itemName: 'Sample' }],
    sfa_mm_item_transaction: [
      { eventid: 'EV1', itemcode: 'S1', customercode: 'D1', employeecode: 'E1', issuedate: today, plannedquantity: 2 },
    ],
    sfa_survey_detail: [{ ...survey, surveyId: 'S', surveyName: 'Habits', spacality: 'Cardiology' }],
    sfa_survey_question: ['Q1', 'Q2', 'Q3', 'Q4'].map(id => ({
      surveyQuestionId: id,
      surveyId: 'S',
      surveyStatus: 'Active',
      surveyQuestion: `${id}?`,
    })),
    sfa_survey_answer: [{ surveyAnswerId: 'A', surveyAnswer: 'Yes' }],
    sfa_survey_jccinput: [{ customerCode: 'D1', fromjccempcode: 'E3', surveyQuestionId: 'Q1', surveyAnswerId: 'A' }],
  })
  await store(db, visit('EV3', 'Chemist', 'C1', { E1: 'Pending' }))
  const doctor = onDoctor()
  const outcome = (values: Partial<BrandActivityOutCome>) => callRow(new BrandActivityOutCome(), doctor, values)
  await save(
    db,
    doctorCallRequest(
      {
        call: doctor,
        partners: [],
        brands: [
          callRow(new DetailingCalllog(), doctor, {
            detailCode: 'B1',
            partyCode: 'D1',
            employeeCode: 'E1',
            callDate: today,
          }),
        ],
        outcomes: [
          outcome({ brandCode: 'B1', activity: 'A1', outCome: 'O1', nextFollowUp: 'N1' }),
          outcome({ brandCode: 'B2', activity: 'GONE', outCome: 'O1', nextFollowUp: 'N1' }),
          outcome({ brandCode: 'B3', activity: 'A1', outCome: 'O1' }),
        ],
        followUps: [
          callRow(new FollowUpData(), doctor, { partycode: 'D1', accountmanagerCode: 'AM1', remarks: 'Bring papers' }),
        ],
        answers: ['Q1', 'Q2', 'Q3'].map(surveyQuestionId =>
          new SurveyDoctorAnswer().with({ surveyQuestionId, surveyAnswerId: 'A' }),
        ),
      },
      true,
    ),
  )
  const chemist = onChemist()
  await save(
    db,
    chemistCallRequest({
      call: chemist,
      partners: [],
      audit: [
        callRow(new RcpaDetail(), chemist, {
          productCode: 'B1',
          prescribedBy: 'D1',
          soldQuantity: 5,
          compQuantity: 14,
        }),
      ],
      competitors: [
        new RcpaCompetitorDetails().with({ brandCode: 'B1', competitorCode: 'OwnCompetitor', quantity: 14 }),
      ],
    }),
  )

  const known = await history(db, onDoctor())
  const details = known.output(CallManagerData, 'CALL_DETAILS')
  expect([details?.speciality, details?.address1]).toEqual(['Cardiology', '1 Main Road'])
  const [promoted, ...others] = known.list(BrandDetailsData, 'BRAND_PROMOTION_DETAILS')
  expect([promoted?.brandName, promoted?.startDate, others.length]).toEqual(['Brand B1', today, 0])
  expect(
    known.list(BrandActivityOutCome, 'BRAND_ACTIVITY_DETAILS').map(row => [row.brandName, row.date, row.activityCode]),
  ).toEqual([
    ['Brand B1', today, 'Text A1'],
    ['Brand B3', today, 'Text A1'],
  ])
  const [followUp] = known.list(FollowUpData, 'FOLLOWUP_REMARKS')
  expect([followUp?.remarks, new Date(Number(followUp?.description)).toDateString()]).toEqual([
    'Bring papers',
    today.toDateString(),
  ])
  expect(known.list(ItemTransaction, 'PLANNED_SAMPLES_INPUTS').map(i => [i.itemName, i.plannedquantity])).toEqual([
    ['Sample', 2],
  ])
  expect(
    known.list(SurveyTransactionData, 'SURVEY_ANSWERS').map(s => [s.surveyName, s.surveyAnswer, s.surveyQuestion]),
  ).toEqual([['Habits', '3', '4']])
  expect(known.list(SurveyDoctorAnswer, 'JCC_DETAILS').map(a => [a.surveyQuestionId, a.surveyAnswerId])).toEqual([
    ['Q1?', 'Yes'],
  ])
  expect(
    known.list(CustomerWisePotentialData, 'DIVISION_WISE_BRAND_LIST').map(b => [b.empCode, b.customerCode]),
  ).toEqual([['Brand B1', 'B1']])
  expect(
    known
      .list(CustomerWisePotentialData, 'CUSTOMER_WISE_PRODUCT_POTENTIAL_LIST')
      .map(p => [p.customerCode, p.productCode, p.potentialQty]),
  ).toEqual([['B1', 'Tablets', 30n]])
  expect(known.list(CallManagerData, 'CUST_DEALER_MAP').map(party => party.partyName)).toEqual(['City Chemist'])

  const earlier = { partycode: 'D1', accountmanagerCode: 'AM1', remarks: 'Earlier', createdOn: addDays(today, -1) }
  await store(db, { sfa_followup_details: [{ id: 'F0', ...earlier }] })
  await db.write([sql`update sfa_followup_details set createdon = null where id <> 'F0'`])
  const [drafted] = (await history(db, onDoctor())).list(FollowUpData, 'FOLLOWUP_REMARKS')
  expect([drafted?.remarks, new Date(Number(drafted?.description)).toDateString()]).toEqual([
    'Bring papers',
    today.toDateString(),
  ])

  const shop = await history(db, onChemist())
  for (const answer of [known, shop])
    expect(answer.list(BrandDetailsData, 'RCPA_DETAILS').map(row => [row.divisionname, row.compQuantity])).toEqual([
      ['Our brand', 5],
      ['comp brand', 14],
    ])
  expect(shop.list(CallManagerData, 'CUST_DEALER_MAP').map(party => party.partyName)).toEqual(['Dr 1'])
  for (const list of ['BRAND_PROMOTION_DETAILS', 'BRAND_ACTIVITY_DETAILS', 'PLANNED_SAMPLES_INPUTS', 'SURVEY_ANSWERS'])
    expect(shop.outputListData.has(list)).toBe(false)
  expect((await history(db, call({ partyType: 'Customer', partyCode: 'D4' }))).outputListData.has('RCPA_DETAILS')).toBe(
    false,
  )
})

test("audits over the turn of the year: four months back, each month's last one, narrowed by brand and party", async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 1, 10) })
  const audits: [day: Date, chemist: string, brand: string, own: number, others: number][] = [
    [new Date(2025, 8, 30), 'C1', 'B1', 100, 100],
    [new Date(2025, 9, 1), 'C1', 'B1', 1, 2],
    [new Date(2025, 11, 5), 'C1', 'B1', 50, 50],
    [new Date(2025, 11, 20), 'C1', 'B1', 3, 4],
    [new Date(2025, 11, 20), 'C2', 'B2', 10, 20],
    [new Date(2026, 0, 7), 'C1', 'B1', 5, 6],
    [new Date(2026, 0, 7), 'C1', 'P1', 70, 70],
  ]
  const db = await openFirm({
    sfa_product_bundle: ['B1', 'B2'].map(bundleCode => ({ bundleCode, bundleName: bundleCode })),
    sfa_rcpa: audits.map(([rcpaDate, providerCode], i) => ({
      rcpaId: `R${i}`,
      rcpaDate,
      providerCode,
      employeeCode: 'E1',
    })),
    sfa_rcpa_detail: audits.map(([, , productCode, soldQuantity, compQuantity], i) => ({
      rcpaID: `R${i}`,
      productCode,
      soldQuantity,
      compQuantity,
      prescribedBy: 'D1',
    })),
  })
  const trend = async (selected: Partial<CallManagerData>, party = onDoctor()): Promise<string> => {
    const answer = await ask(db, (await services())['RCPA_REPORT_SERVICE*'], {
      CALL_MANAGER_DATA: party,
      SELECTED_DETAILS: new CallManagerData().with(selected),
    })
    const rows = answer.list(BrandDetailsData, 'QUERY_DATA_LIST')
    const months = rows.map(row => `${row.getPropertyValue('year')}-${row.molecule}`)
    return [...new Set(months)]
      .map(month => `${month} ${rows.filter((_, i) => months[i] === month).map(row => row.compQuantity)}`)
      .join('; ')
  }
  expect(await trend({})).toBe('2025-10 1,2; 2025-12 13,24; 2026-01 5,6')
  expect(await trend({ brandName: 'B2' })).toBe('2025-12 10,20')
  expect(await trend({ partyCode: 'C1' })).toBe('2025-10 1,2; 2025-12 3,4; 2026-01 5,6')
  expect(await trend({ partyCode: 'D1' }, onChemist())).toBe('2025-10 1,2; 2025-12 3,4; 2026-01 5,6')
  expect(await trend({ partyCode: 'D2' }, onChemist())).toBe('')
})
