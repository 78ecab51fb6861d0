import { beforeEach, expect, test } from 'vitest'
import { ask, openFirm, visit } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { BrandActivityOutCome, CallManagerData } from '../../../records/calls.ts'
import { Customer } from '../../../records/customers.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { HospitalMasterData } from '../../../records/hospitals.ts'
import { dealerSearch, partyReports } from './party-reports.ts'

let db: Database
beforeEach(async () => {
  const outcome = (eventId: string) => ({ eventId, brandCode: 'B1', activity: 'A', outCome: 'O', nextFollowUp: 'N' })
  db = await openFirm({
    sfa_customer_image_map: [{ ownerid: 'D1', imageTo: 'Customer', imagePath: 'd1.jpg' }],
    sfa_hospital_master: [{ hospitalId: 'H1', hospitalName: 'City Hospital', hospitalType: 'HT' }],
    sfa_hospital_bed_details: ['Ward', 'ICU'].map(bedType => ({ hospitalCode: 'H1', bedType, numberOfBed: 5 })),
    sfa_customer_hospital_map: ['D1', 'D2'].map(customerCode => ({ customerCode, hospitalCode: 'H1' })),
    sfa_dealer_detail: ['RT1', 'RT2'].map(dealerCode => ({ dealerCode, dealerName: `Shop ${dealerCode}` })),
    cm_postal_address: [
      { id: 100, addressOwnerID: 'RT1', city: 'C1' },
      { id: 101, addressOwnerID: 'RT1', city: 'C1' },
      { id: 102, addressOwnerID: 'RT2', city: 'C2' },
    ].map(row => ({ ...row, country: 'IN', state: 'KA' })),
    osp_city: ['C1', 'C2'].map(cityCode => ({ cityCode, cityName: `Town ${cityCode}` })),
    sfa_product_bundle: [{ bundleCode: 'B1', bundleName: 'Cardio' }],
    fw_list_value: Object.entries({ HT: 'Private', A: 'Shown', O: 'Likes it', N: 'Next week' }).map(
      ([code, description]) => ({ domain: code, code, description }),
    ),
    ...visit('V', 'Customer', 'D1', { E1: 'met' }),
    sfa_brand_activity_outcome: [outcome('V')],
  })
  return () => db.engine.close()
})

test('the list tells who still has to be photographed', async () => {
  const answer = await ask(db, partyReports['CUSTOMER_DETAILS_OFF_LINE*'])
  const customers = answer.list(Customer, 'QUERY_DATA_LIST')
  expect(customers.map(({ customerCode, practiceType }) => [customerCode, practiceType])).toEqual([
    ['D1', 'D1'],
    ['D2', undefined],
    ['D3', undefined],
    ['D4', undefined],
  ])
})

test('a hospital comes with its beds and its doctors', async () => {
  const data = { HOSPITAL_MASTER: new HospitalMasterData().with({ hospitalId: 'H1' }) }
  const answer = await ask(db, partyReports['HOSPITAL_BASED_CUSTOMER_LIST_SERVICE*'], data)
  const rows = answer.list(HospitalMasterData, 'QUERY_DATA_LIST')
  expect(rows.map(({ locationCode, bedType, numberOfBed }) => [locationCode, bedType, numberOfBed])).toEqual([
    ['Private', 'Ward', '5'],
    ['Private', 'ICU', '5'],
  ])
  expect(answer.list(HospitalMasterData, 'CUSTOMER_LIST').map(({ customerName }) => customerName)).toEqual([
    'Dr 1',
    'Dr 2',
  ])
})

test.each([
  ['Customer', 1, ['Shown', 'Likes it', 'Next week']],
  ['Customer', 2, undefined],
  ['Chemist', 1, undefined],
])('what came of the brands at a %s is told to employee %i: %j', async (partyType, employee, texts) => {
  const data = { BRAND_HISTORY: new CallManagerData().with({ partyType, partyCode: 'D1' }) }
  const answer = await ask(db, partyReports['BRAND_ACTIVITY_HISTORY_CALL*'], data, employee)
  const [line] = answer.list(BrandActivityOutCome, 'QUERY_DATA_LIST')
  expect(line && [line.activityCode, line.outComeCode, line.nextFollowUpCode]).toEqual(texts)
})

test.each([
  [{ cityCode: 'C1' }, ['RT1']],
  [{ cityName: 'TOWN C2' }, ['RT2']],
  [{ cityCode: 'C1', districtCode: 'elsewhere' }, []],
])('dealers at %o: %j', async (place, codes) => {
  const data = { DEALER_ADDRESS: new DealerDetail().with({ countryCode: 'IN', stateCode: 'KA', ...place }) }
  const answer = await ask(db, dealerSearch['CALL_MANAGER_DEALER_SEARCH*'], data)
  expect(answer.list(DealerDetail, 'QUERY_DATA_LIST').map(({ dealerCode }) => dealerCode)).toEqual(codes)
})
