import { Decimal } from '../../src/framework/decimal.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { chemists, dealers, doctors, specialities } from './parties.ts'

/** `short` begins the names of what others sell against the brand. */
export const brands = table(
  'code name short molecule therapy division speciality',
  `
  BR1  Corvelin   cor   Amlodipine         Heart         DIV1  SPCAR
  BR2  Glucaben   glu   Metformin          Diabetes      DIV1  SPDIA
  BR3  Dolunar    dol   Paracetamol        Pain          DIV1  -
  BR4  Brevoxa    bre   Montelukast        Breathing     DIV1  SPPAE
  BR5  Gastamir   gas   Pantoprazole       Stomach       DIV1  -
  BR6  Osteluma   ost   Calcium Carbonate  Bones         DIV1  SPORT
  BR7  Vitarunda  vita  Multivitamin       Nutrition     DIV2  -
  BR8  Dermavey   derm  Ceramide           Skin          DIV2  SPDER`,
)

export const products = table(
  'code brand name mrp tax',
  `
  PR01  BR1  Corvelin 5 mg Tablets      112.00  12
  PR02  BR1  Corvelin 10 mg Tablets     168.00  12
  PR03  BR1  Corvelin Plus Tablets      196.00  12
  PR04  BR2  Glucaben 500 mg Tablets    48.50   12
  PR05  BR2  Glucaben SR 1 g Tablets    92.00   12
  PR06  BR3  Dolunar 650 mg Tablets     33.60   12
  PR07  BR3  Dolunar Gel 30 g           95.00   18
  PR08  BR3  Dolunar Drops 15 ml        61.00   12
  PR09  BR4  Brevoxa 10 mg Tablets      184.00  12
  PR10  BR4  Brevoxa Kid Syrup 60 ml    126.00  12
  PR11  BR5  Gastamir 40 mg Tablets     139.00  12
  PR12  BR5  Gastamir DSR Capsules      178.00  12
  PR13  BR6  Osteluma 500 Tablets       118.00  12
  PR14  BR6  Osteluma D3 Sachets        45.00   12
  PR15  BR7  Vitarunda Tablets          225.00  18
  PR16  BR7  Vitarunda Syrup 200 ml     164.00  18
  PR17  BR7  Vitarunda Kids Gummies     349.00  18
  PR18  BR8  Dermavey Cream 50 g        285.00  18
  PR19  BR8  Dermavey Lotion 200 ml     420.00  18
  PR20  BR8  Dermavey Soap 75 g         99.00   18`,
)

/**
 * Parts of the price in per cent that stay with who buys: pharmacies, shops, distributors, super stockists, and who was
 * registered by phone.
 */
const margins = { CTPHA: 10, CTRET: 8, STDIS: 18, STSUP: 24, RETAILER_CATEGORY2: 8 }

/** What a party of the kind pays without tax. */
export function priceFor(kind: keyof typeof margins, { mrp, tax }: { mrp: string; tax: string }): Decimal {
  return Decimal.from(mrp)
    .times(100 - margins[kind])
    .over(100 + Number(tax), 2)
}

/** From a quantity or an amount on: a discount in per cent or free goods. "on" is a product, a brand or every order. */
const offers = table(
  'scheme on category type from to rate free name',
  `
  SC01  PR01  schemeCategory1  schemeType1  10     9999    5  0  Corvelin volume discount
  SC02  PR06  schemeCategory6  schemeType2  12     -       0  1  Dolunar twelve and one
  SC03  PR15  schemeCategory2  schemeType1  2000   999999  4  0  Vitarunda value discount
  SC04  BR8   schemeCategory6  schemeType1  20     -       3  0  Dermavey range offer
  SC05  BR5   schemeCategory3  schemeType1  3000   -       2  0  Gastamir range offer
  SC06  -     schemeCategory4  schemeType1  25000  999999  3  0  Large order
  SC07  -     schemeCategory4  schemeType1  10000  24999   2  0  Medium order`,
)

export const inStates = <T>(of: (state: string) => T): T[] => ['SUV', 'VIN'].map(of)
const groupOf = ({ brand }: { brand: string }): string => (brand > 'BR6' ? 'PGOTC' : 'PGMED')

/** Within a state, and between two. */
const taxGroups = { TX: 'GST', TI: 'IGST' }

export const taxesOf = (taxed: readonly { code: string; tax: string }[]) =>
  Object.keys(taxGroups).flatMap(group =>
    taxed.flatMap(({ code: productCode, tax }) =>
      inStates(stateCode => ({ productCode, groupCode: `${group}${tax}-${stateCode}`, stateCode })),
    ),
  )

export const rows: Area = () => ({
  sfa_therapy_detail: brands.map(({ therapy }, i) => ({ therapyCode: `TH${i + 1}`, therapyName: therapy })),
  sfa_molecule_detail: brands.map(({ molecule }, i) => ({
    moleculeCode: `MO${i + 1}`,
    moleculeName: molecule,
    therapyCode: `TH${i + 1}`,
  })),
  sfa_product_bundle: brands.map(({ code, name, molecule, therapy }, i) => ({
    bundleCode: code,
    bundleName: name,
    shortDescription: name,
    moleculeCode: `MO${i + 1}`,
    moleculeName: molecule,
    therapycode: `TH${i + 1}`,
    therapyname: therapy,
    orderby: i + 1,
  })),
  sfa_product: products.map(({ code, brand, name }, i) => ({
    productCode: code,
    itemCode: code,
    productName: name,
    bundleCode: brand,
    barCode: `89010000${1001 + i}`,
    status: 'ACTIVE',
  })),
  sfa_product_description: products.map(({ code, name, brand }) => ({
    descId: `DS-${code}`,
    productCode: code,
    productName: name,
    brandCode: brand,
    availableQuantity: 500,
  })),
  sfa_product_group: [
    { groupId: 'PGMED', groupName: 'Medicines' },
    { groupId: 'PGOTC', groupName: 'Consumer Care' },
  ],
  sfa_product_group_map: products.map(product => ({ groupId: groupOf(product), productCode: product.code })),
  // Each division also promotes the other's consumer brands.
  sfa_brand_division_map_data: brands.map(({ code, division }) => ({ productCode: code, divisionCode: division })),
  sfa_copromote_brand_division_map: ['BR7', 'BR8'].map(brandcode => ({ brandcode, divisioncode: 'DIV1' })),
  sfa_speciality_brand_map: specialities.flatMap(({ code, name }) =>
    brands
      .filter(({ speciality }) => speciality === code || !speciality)
      .map(brand => ({
        bundleCode: brand.code,
        specialityCode: code,
        bundleName: brand.name,
        specialityName: name,
      })),
  ),
  sfa_customer_brand_mapping_data: doctors
    .filter(({ n }) => n % 9 === 0)
    .flatMap(({ code, territory }) =>
      ['PR03', 'PR09', 'PR15'].map(productCode => ({
        customerCode: code,
        accMgrCode: territory,
        productCode,
        brandCode: products.find(product => product.code === productCode)?.brand,
      })),
    ),
  sfa_competitor_brand: brands.flatMap(({ code, short }) =>
    ['Nor', 'Vel'].map((begin, i) => ({
      ourbrandcode: code,
      competitorcode: ['CO1', 'CO2'][i],
      competitorbrandcode: `${['CO1', 'CO2'][i]}-${code}`,
      competitorbrandname: `${begin}${short}`,
    })),
  ),
  sfa_customer_wise_potential: doctors.flatMap(({ code, territory, n }) =>
    [n % 8, (n + 3) % 8].map(i => ({
      customerCode: code,
      accCode: territory,
      brandCode: brands[i]?.code,
      productCode: products.find(({ brand }) => brand === brands[i]?.code)?.code,
      potentialQty: 30 + (n % 7) * 10,
      orderedQty: 10 + (n % 5) * 5,
    })),
  ),

  sfa_product_price_mapping: products.flatMap(({ code, name, mrp, tax }) =>
    inStates(state => ({
      productCode: code,
      state,
      country: 'IN',
      productName: name,
      mrp,
      priceToRetailer: priceFor('CTPHA', { mrp, tax }),
    })),
  ),
  sfa_base_price: products.flatMap(product =>
    (['STDIS', 'STSUP'] as const).flatMap(customerType =>
      inStates(stateCode => ({
        productCode: product.code,
        customerType,
        stateCode,
        basePrice: priceFor(customerType, product),
      })),
    ),
  ),
  sfa_base_price_master: products.slice(0, 3).map(product => ({
    productCode: product.code,
    partyCode: 'SK01',
    partyType: 'Stockist',
    basePrice: priceFor('STSUP', product),
  })),
  sfa_customer_margin_master: ['PGMED', 'PGOTC'].flatMap(groupId =>
    Object.entries(margins).flatMap(([customerType, percentage]) =>
      inStates(stateCode => ({ groupId, customerType, stateCode, percentage })),
    ),
  ),
  sfa_preferred_customer_margin: [chemists[0], dealers[0]].flatMap(party =>
    ['PGMED', 'PGOTC'].map(groupId => ({ partyCode: party?.code, partyType: 'Chemist', groupId, margin: 12 })),
  ),
  sfa_dealer_favourite_product_details: [...chemists, ...dealers].flatMap(({ code, n }) =>
    [n % 20, (n + 6) % 20].map(i => ({ dealerCode: code, productCode: products[i]?.code, status: 'Active' })),
  ),

  // Within a state half of the tax is the state's own.
  sfa_tax_master: [
    { taxCode: 'TXC', taxName: 'CGST', category: 'TAX_TYPE1' },
    { taxCode: 'TXS', taxName: 'SGST', category: 'TAX_TYPE1' },
    { taxCode: 'TXI', taxName: 'IGST', category: 'TAX_TYPE2' },
  ],
  sfa_tax_group: Object.entries(taxGroups).flatMap(([group, name]) =>
    [12, 18].flatMap(rate =>
      inStates(stateCode => ({ groupId: `${group}${rate}-${stateCode}`, groupName: `${name} ${rate} %`, stateCode })),
    ),
  ),
  sfa_tax_group_map: [12, 18].flatMap(rate =>
    inStates(stateCode =>
      ['TXC', 'TXS', 'TXI'].map(taxCode => ({
        groupId: `${taxCode === 'TXI' ? 'TI' : 'TX'}${rate}-${stateCode}`,
        taxCode,
        category: taxCode === 'TXI' ? 'TAX_TYPE2' : 'TAX_TYPE1',
        percentage: taxCode === 'TXI' ? rate : rate / 2,
        stateCode,
      })),
    ).flat(),
  ),
  sfa_product_tax_group_map: taxesOf(products),

  sfa_product_scheme: offers.map(({ scheme, name }) => ({
    schemeId: scheme,
    schemeName: name,
  })),
  sfa_product_sub_scheme: offers.map(({ scheme, on, category, type, from, to, rate, free, name }) => {
    const byQuantity = /[16]$/.test(category)
    return {
      id: `SS-${scheme}`,
      schemeId: scheme,
      schemeName: name,
      productCode: on.startsWith('PR') ? on : undefined,
      subSchemeCategory: category,
      subSchemeType: type,
      ...(byQuantity ? { productRangeFrom: +from, productRangeTo: to ? +to : undefined } : {}),
      ...(byQuantity ? {} : { amountFrom: from, amountTo: to || undefined }),
      discountRate: rate,
      freeCount: +free,
      freeProduct: +free ? on : undefined,
    }
  }),
  sfa_product_scheme_map: offers
    .filter(({ on }) => on.startsWith('PR'))
    .flatMap(({ scheme, on }) => inStates(state => ({ productCode: on, schemeCode: scheme, state, country: 'IN' }))),
  sfa_brand_scheme_map: offers
    .filter(({ on }) => on.startsWith('BR'))
    .flatMap(({ scheme, on }) => inStates(state => ({ brandCode: on, schemeCode: scheme, state, country: 'IN' }))),
  sfa_scheme_region_map: offers
    .filter(({ on }) => !on)
    .flatMap(({ scheme }) => inStates(stateCode => ({ schemeId: scheme, stateCode, countryCode: 'IN' }))),
})
