import { expect, test } from 'vitest'
import { ask, openFirm } from '../../../demo-server/test-firm.ts'
import { FieldSettings } from '../../business/parties/master-rules.ts'
import { FrameworkContext } from '../../framework/context.ts'
import { ListValue, SystemParameterData } from '../../framework/records/foundation.ts'
import { Sql } from '../../framework/sql.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { HospitalMasterData } from '../../records/hospitals.ts'
import { StockistMasterData } from '../../records/stockists.ts'
import { findFault } from '../../shell/widgets/field-checks.ts'
import { PartyEntry, type PartyRules, partyChecks, partyRequest, type TradeParty } from './party-master.ts'
import { masterServices } from './services/parties.ts'

const named = new SystemParameterData().with({
  value: 'Retailer Name,Dealer Name,Customer Type,Unique ID Number,Deciding Authority',
})
const settings = new FieldSettings(
  new FrameworkContext().addOutputData('REQUIRED_FIELDS', named).addOutputData('MANTATORY_FIELDS', named),
)
const rules: PartyRules = {
  typed: true,
  types: [new ListValue().with({ code: 'T1', description: 'Customer' })],
  stockists: 'offered',
  hospitals: false,
  picture: false,
}
const whole = {
  partyName: 'LOTUS',
  typeCode: 'T1',
  groupID: 'G1',
  uniqueId: 'U1',
  decidingAuthority: 'C1',
  countryCode: 'IN',
  stateCode: 'KA',
  cityName: 'TALGAON',
  locationName: 'EAST',
  address: '4 New Road',
  pincode: '585109',
  phone: '9876543210',
}

test.each<[TradeParty, Partial<PartyEntry>, Partial<PartyRules>, string | undefined]>([
  ['Retailer', {}, {}, undefined],
  ['Retailer', { partyName: ' ' }, {}, 'Please enter Retailer name'],
  ['Retailer', { typeCode: undefined }, {}, undefined],
  ['Customer', { typeCode: undefined }, {}, 'Please select CustomerType'],
  ['Retailer', { groupID: undefined }, {}, 'Please select group'],
  ['Dealer', { groupID: undefined }, {}, undefined],
  ['Customer', {}, { picture: true }, 'Please Upload the Customer Image'],
  ['Customer', { decidingAuthority: undefined }, {}, 'Please Select DecidingAuthority Person'],
  ['Customer', { decidingAuthority: undefined, typeCode: 'T2' }, {}, undefined],
  ['Retailer', {}, { typed: false }, 'Please select city Name'],
  ['Retailer', { pincode: '58510' }, {}, 'pin No. should be in 6 digits '],
  ['Retailer', { phone: '98765 4321' }, {}, 'Mobile No. should Be Numeric '],
  ['Retailer', { email: 'anu@shop.i' }, {}, 'Invalid E-mail format'],
  ['Retailer', {}, { stockists: 'demanded' }, 'Please select stockist'],
  ['Dealer', {}, { stockists: 'demanded', hospitals: true }, 'Please select Hospital'],
])('a %s with %o and %o: %s', (party, change, firm, message) => {
  const entry = new PartyEntry().with({ ...whole, ...change })
  expect(findFault(entry, partyChecks(party, settings, { ...rules, ...firm }))?.[2]).toBe(message)
})

test('a new party is stored with all that belongs to it, in the territory of who asks', async () => {
  const db = await openFirm()
  const about = { employeeCode: 'E1', accountManagerCode: 'AM1', position: undefined }
  const save = async (party: TradeParty, more: Partial<PartyEntry>) => {
    const { data, lists } = partyRequest(party, new PartyEntry().with({ ...whole, ...more }), about)
    return (await ask(db, masterServices.RETAILER_MASTER_SAVE_SERVICE, { ...data, ...lists })).ok
  }
  const stockists = [new StockistMasterData().with({ stockistCode: 'S1' })]
  expect(await save('Retailer', { stockists, contactPerson: 'ANU', photo: 'shop.jpg' })).toBe(true)
  const hospitals = ['H1', 'H2'].map(hospitalId => new HospitalMasterData().with({ hospitalId }))
  const subDealers = [new DealerDetail().with({ dealerCode: 'C1' })]
  expect(
    await save('Dealer', { partyName: 'BAZAAR', typeCode: 'r005', hospitals, subDealers, email: 'b@shop.in' }),
  ).toBe(true)
  const count = async (table: string, columns: string, key = 'dealercode'): Promise<string[]> => {
    const rows = await db.rows(
      new Sql(`select substr(party.name, 1, 3) || ' ' || ${columns} as text from ${table} own
        join (select dealercode as code, dealername as name from sfa_dealer_detail) party on party.code = own.${key}
        where own.createdon is not null order by text`),
    )
    return rows.map(({ text }) => String(text))
  }
  expect(await count('sfa_dealer_customer_map', "accountmanagercode || ifnull(own.customercode, '')")).toEqual([
    'BAZ AM1H1',
    'BAZ AM1H2',
    'LOT AM1',
  ])
  expect(await count('sfa_dealer_stockist_map', 'stockistcode')).toEqual(['LOT S1'])
  expect(await count('sfa_dealer_contact_person_details', 'contactpersonname')).toEqual(['LOT ANU'])
  expect(await count('sfa_customer_image_map', 'localfilepath', 'ownerid')).toEqual(['LOT shop.jpg'])
  expect(await count('sfa_dealer_sub_dealer_map', 'subdealercode')).toEqual(['BAZ C1'])
  expect(await count('sfa_dealer_deciding_history_change', 'authorityperson')).toEqual(['BAZ C1'])
  expect(await count('cm_email_address', 'emailid', 'addressownerid')).toEqual(['BAZ b@shop.in'])
  // Both name a place that was new to the phone once.
  expect(
    await count(
      'cm_postal_address',
      "(city = (select citycode from osp_city where cityname = 'TALGAON'))",
      'addressownerid',
    ),
  ).toEqual(['BAZ 1', 'LOT 1'])
  expect(await db.value(new Sql("select count(*) from osp_city where cityname = 'TALGAON'"))).toBe(1)
})
