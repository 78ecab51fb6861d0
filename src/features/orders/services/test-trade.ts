import type { Rows } from '../../../../demo-server/test-firm.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'

export const always = { validFrom: new Date(0), validTo: new Date(2099, 0, 1) }

const yesterday = addDays(getToday(), -1)
const tomorrow = addDays(getToday(), 1)
/** What has ended, and what is still to come. Tables name their validity apart. */
const otherPeriods = [
  { endDate: yesterday, validFrom: new Date(0), validTo: yesterday },
  { startDate: tomorrow, validFrom: tomorrow, validTo: always.validTo },
]

/**
 * The retailers RT1 and RT2 and the stockists ST1 and, above it, ST2 in the state KA, where the firm has its seat; RT3 in
 * TN, and RT4, who orders from a wholesaler. Prices, taxes, margins and schemes of another party, product, state or time stand
 * before those that apply.
 */
export const trade: Rows = {
  fw_list_value: [
    ['PLAN_TYPE', 'PLAN'],
    ['PLAN_TYPE', 'ALL'],
    ['FMCG_RETAILER_TYPES', 'R1'],
    ['STOCKIST_TYPE', 'S1'],
    ['SUB_SCHEME_TYPE', 'schemeType1'],
    ['FMCG_NORMAL_CALL_TYPE', '5'],
  ].map(([domain, code]) => ({ domain, code, description: `${domain} ${code}` })),
  sfa_dealer_detail: ['RT1', 'RT2', 'RT3', 'RT4'].map(dealerCode => ({
    dealerCode,
    dealerName: `Shop ${dealerCode}`,
    dealerType: 'R1',
    category: 'RC',
  })),
  sfa_dealer_customer_map: [
    ...['RT1', 'RT1', 'RT2', 'RT3', 'RT4'].map((dealerCode, i) => ({
      id: `T${i}`,
      dealerCode,
      accountmanagerCode: dealerCode === 'RT2' ? 'AM2' : 'AM1',
    })),
    ...otherPeriods.map((period, i) => ({ id: `X${i}`, dealerCode: 'RT2', accountmanagerCode: 'AM1', ...period })),
  ],
  sfa_stockist_master_data: ['ST1', 'ST2'].map(stockistCode => ({
    stockistCode,
    stockistName: `Depot ${stockistCode}`,
    stockistType: 'S1',
  })),
  sfa_dealer_stockist_map: [{ stockistCode: 'ST1', accountManagerCode: 'AM1' }],
  sfa_stockist_sub_stockist_map: [{ stockistCode: 'ST2', subStockistCode: 'ST1' }],
  sfa_dealer_contact_person_details: [{ dealercode: 'RT1', contactpersoncode: 'CP1', contactpersonname: 'Mr Das' }],
  osp_company: [{ companyCode: 'CO' }],
  cm_postal_address: [
    ['E1', 'Employee'],
    ['RT1', 'Chemist'],
    ['RT2', 'Chemist'],
    ['RT3', 'Chemist', 'TN'],
    ['RT4', 'Retailer'],
    ['ST1', 'Stockist'],
    ['ST2', 'Stockist'],
    ['CO', 'Company'],
  ].map(([addressOwnerID, addressOwnerType, state = 'KA'], i) => ({
    id: 100 + i,
    addressOwnerID,
    addressOwnerType,
    state,
    location: 'NORTH',
  })),
  sfa_therapy_detail: [{ therapycode: 'TH', therapyname: 'Heart' }],
  sfa_molecule_detail: [{ moleculecode: 'MO', moleculename: 'Statin', therapycode: 'TH' }],
  sfa_product_bundle: [{ bundleCode: 'B1', bundleName: 'Cardio', moleculeCode: 'MO' }],
  sfa_product: [{ productCode: 'P1', productName: 'Cardio 10', bundleCode: 'B1', status: 'ACTIVE' }],
  sfa_product_group: ['F', 'G', 'H'].map(groupId => ({ groupId })),
  sfa_product_group_map: [
    { groupId: 'F', productCode: 'P1', startDate: new Date(0) },
    { groupId: 'G', productCode: 'P1' },
    // Has no margins yet.
    { groupId: 'H', productCode: 'P1', startDate: yesterday },
  ],
  sfa_product_price_mapping: [
    ...otherPeriods.map(period => ({ state: 'KA', mrp: Decimal.from('99'), ...period })),
    { state: 'GA', mrp: Decimal.from('120'), ...always, validFrom: yesterday },
    { state: 'KA', mrp: Decimal.from('105'), ...always, validFrom: new Date(-1) },
    ...['KA', 'TN'].map(state => ({ state, mrp: Decimal.from('112'), ...always })),
  ].map(price => ({ productCode: 'P1', ...price })),
  sfa_customer_modification_price: [{ productCode: 'P1', partyCode: 'RT2', givenPrice: Decimal.from('55') }],
  sfa_customer_margin_master: [
    ...otherPeriods.map(period => ({ stateCode: 'KA', customerType: 'RC', percentage: Decimal.from('30'), ...period })),
    ...['RC', 'S1'].map(customerType => ({ stateCode: 'GA', customerType, percentage: Decimal.from('1') })),
    // The firm hasn't ended these when it set new ones, nor the product's place in its old group.
    { groupId: 'F', stateCode: 'KA', customerType: 'RC', percentage: Decimal.from('50') },
    ...['RC', 'S1'].map(customerType => ({
      stateCode: 'KA',
      customerType,
      percentage: Decimal.from('20'),
      startDate: new Date(0),
    })),
    { stateCode: 'KA', customerType: 'S2', percentage: Decimal.from('35') },
    ...['RC', 'S1'].map(customerType => ({ stateCode: 'KA', customerType, percentage: Decimal.from('10') })),
  ].map(margin => ({ groupId: 'G', ...margin })),
  sfa_preferred_customer_margin: [
    { partyCode: 'RT2', groupId: 'G', margin: Decimal.from('40') },
    ...otherPeriods.map(period => ({ partyCode: 'RT1', groupId: 'G', margin: Decimal.from('45'), ...period })),
  ],
  sfa_base_price: [
    ...otherPeriods.map(period => ({ stateCode: 'KA', customerType: 'S1', basePrice: Decimal.from('60'), ...period })),
    { stateCode: 'GA', customerType: 'S1', basePrice: Decimal.from('70') },
    { stateCode: 'KA', customerType: 'S2', basePrice: Decimal.from('75') },
    { stateCode: 'KA', customerType: 'S1', basePrice: Decimal.from('80.50') },
  ].map(price => ({ productCode: 'P1', ...price })),
  sfa_base_price_master: [{ partyCode: 'ST2', productCode: 'P1', basePrice: Decimal.from('65') }],
  sfa_tax_master: [
    { taxCode: 'CG', taxName: 'CGST', category: 'TAX_TYPE1' },
    { taxCode: 'SG', taxName: 'SGST', category: 'TAX_TYPE1' },
    { taxCode: 'IG', taxName: 'IGST', category: 'TAX_TYPE2' },
  ],
  sfa_tax_group: [
    { groupId: 'OLD', stateCode: 'KA' },
    ...['GA', 'KA', 'TN'].map(stateCode => ({ groupId: `TG${stateCode}`, stateCode })),
  ],
  sfa_tax_group_map: [
    { groupId: 'OLD', taxCode: 'CG', percentage: Decimal.from('5') },
    // Nobody has ended it when the tax rose.
    { groupId: 'TGKA', taxCode: 'CG', percentage: Decimal.from('4'), startDate: new Date(0) },
    ...[
      ['GA', 'CG', '14'],
      ['KA', 'CG', '6'],
      ['KA', 'SG', '6'],
      ['TN', 'IG', '12.5'],
    ].map(([state, taxCode, rate = '']) => ({ groupId: `TG${state}`, taxCode, percentage: Decimal.from(rate) })),
    ...otherPeriods.map(period => ({ groupId: 'TGKA', taxCode: 'CG', percentage: Decimal.from('9'), ...period })),
  ],
  sfa_product_tax_group_map: [
    // Nobody has ended these when the product got another one, and when it came back to its first.
    { productCode: 'P1', groupCode: 'TGKA', startDate: new Date(0) },
    { productCode: 'P1', groupCode: 'OLD', startDate: addDays(new Date(0), 1) },
    ...['GA', 'KA', 'TN'].map(state => ({ productCode: 'P1', groupCode: `TG${state}` })),
  ],
  sfa_product_scheme: ['OTHER', 'ENDED'].map(schemeId => ({ schemeId, schemeName: schemeId, ...always })),
  sfa_product_sub_scheme: [
    ['OTHER', 'schemeCategory6'],
    ['ENDED', 'schemeCategory6'],
    ['ENDED', 'schemeCategory4'],
  ].map(([schemeId, subSchemeCategory]) => ({
    schemeId,
    subSchemeCategory,
    subSchemeType: 'schemeType1',
    productRangeFrom: 1,
    discountRate: Decimal.from('50'),
  })),
  sfa_product_scheme_map: [
    { productCode: 'P9', schemeCode: 'OTHER', state: 'KA', ...always },
    { productCode: 'P1', schemeCode: 'OTHER', state: 'GA', ...always },
    ...otherPeriods.map(period => ({ productCode: 'P1', schemeCode: 'ENDED', state: 'KA', ...period })),
  ],
  sfa_brand_scheme_map: [{ brandCode: 'B1', schemeCode: 'OTHER', state: 'GA' }],
  sfa_scheme_region_map: otherPeriods.map(period => ({ schemeId: 'ENDED', stateCode: 'KA', ...period })),
}
