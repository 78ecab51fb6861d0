import { ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { MarginMaster } from '../../../records/margins.ts'
import type { ProductPriceMapExt } from '../../../records/prices.ts'
import { ProductSubSchemes } from '../../../records/schemes.ts'
import { TaxGroupMap } from '../../../records/tax-groups.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { computeTaxPercentage, computeUnitPrices, type Terms } from '../trade-lines.ts'

/** The terms of a product, and how its offers are picked. */
export interface Pricing {
  terms: Terms
  offerTypes: readonly ListValue[]
  /** The user picks an offer; otherwise it is the scheme that came last. */
  canPick: boolean
  picked: ProductSubSchemes | undefined
}

const isForwarder = ({ speciality, specialityCode }: CallManagerData): boolean =>
  [speciality, specialityCode].some(type => is(type, 'C&F'))

/** Undefined for a product that has no price for the party. */
export async function priceProduct(product: ProductPriceMapExt, call: CallManagerData): Promise<Pricing | undefined> {
  const data = { PRODUCT_INPUT: product, CALL_MANAGER_DETAILS: call }
  const answer = await request('FMCG', 'SCHEME_DETAILS_RETRIVE_SERVICE', data, { quiet: true })
  const [party] = answer.list(MarginMaster, 'MARGIN_DETAILS_LIST')
  if (!answer.ok || !party || !product.mrp) return undefined
  const taxRate = computeTaxPercentage(answer.list(TaxGroupMap, 'TAX_DETAILS_LIST'), party)
  const usesStockist = isForwarder(call) && parameters.isOn('ORDER_TAKING', 'PTS_REQUIRED', 'IS_ENABLE')
  const stockist = usesStockist ? answer.list(MarginMaster, 'STOCKIST_MARGIN_DETAILS_LIST')[0] : undefined
  const hasSchemes = !is(party.customerType, 'RETAILER_CATEGORY1')
  const slabs = hasSchemes ? answer.list(ProductSubSchemes, 'SCHEME_DETAILS_LIST') : []
  const canPick = !is(answer.output(SystemParameterData, 'SYSTEM_PARAMETER_DATA')?.value, 'false')
  return {
    terms: { ...computeUnitPrices(product.mrp, taxRate, party, stockist), taxRate, slabs },
    offerTypes: hasSchemes ? answer.list(ListValue, 'SUB_SCHEME_TYPE_LIST') : [],
    canPick: canPick && hasSchemes,
    picked: canPick ? undefined : [...Map.groupBy(slabs, ({ schemeId }) => schemeId).values()].at(-1)?.[0],
  }
}
