import { callMode, callRow } from '../../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../../framework/context.ts'
import { ListValue } from '../../../../framework/records/foundation.ts'
import { BrandDetailsData } from '../../../../records/call-products.ts'
import { BrandActivityOutCome } from '../../../../records/calls.ts'
import { parameters } from '../../../../shell/parameters.ts'
import { rowTexts } from '../../../../shell/widgets/rows.ts'
import { Panel, RowPanel } from '../../../../toolkit/panel.ts'
import type { TabEntries, TabHost } from '../call-tab.ts'
import { ListTab } from './list-tab.ts'
import { valueCombo } from './value-combo.ts'

type Outcome = Partial<Record<'activity' | 'outCome' | 'nextFollowUp', string | undefined>>

/** The fields of a brand with the lists that they offer. */
const fields = [
  ['activity', 'SFA_ACTIVITY_TYPE_LIST', 'activity*'],
  ['outCome', 'SFA_OUT_COME_OUT_PUT', 'outcome*'],
  ['nextFollowUp', 'NEXT_FOLLOW_UP_LIST', 'Next Follow *'],
] as const

/** What was done with the doctor about each brand, what came of it and what comes next. */
export class BrandDetailsTab extends ListTab<BrandDetailsData, Outcome> {
  override readonly followsBrands = true
  protected readonly service = 'LOAD_PRODUCT_BUNDLE'
  protected override readonly callKey = 'SPECIALITY_BASED_SEARCH_DATA'
  #values: ListValue[][] = []

  constructor() {
    super({ rows: BrandDetailsData, code: 'brandCode', name: 'brandName', empty: 'No Active Brand' })
  }

  getBrandOutcomes(): BrandActivityOutCome[] {
    const { call } = this
    return this.list
      .entries()
      .map(([{ brandCode }, outcome]) =>
        callRow(new BrandActivityOutCome(), call, { ...outcome, brandCode, eventId: call.eventId }),
      )
  }

  override entries(): TabEntries {
    return { outcomes: this.getBrandOutcomes() }
  }

  protected override offered(answer: FrameworkContext, { promoted }: TabHost): BrandDetailsData[] {
    this.#values = fields.map(([, list]) => answer.list(ListValue, list))
    const bySpeciality =
      parameters.isOn('CALL_MANAGER', 'BRAND_PROMOTION', 'SPECIALITY_BASED') &&
      callMode(this.call) === 'new' &&
      !promoted.length
    const first = bySpeciality ? answer.list(BrandDetailsData, 'SPECIALITY_BASED_BRAND_LIST') : []
    return first.length ? first : answer.list(BrandDetailsData, 'PRODUCT_BUNDLE_LIST')
  }

  protected stored({ divisioncode, productCode, competitorBrandCode }: BrandDetailsData): Outcome | undefined {
    const outcome = { activity: divisioncode, outCome: productCode, nextFollowUp: competitorBrandCode }
    return divisioncode || productCode || competitorBrandCode ? outcome : undefined
  }

  protected row(brand: BrandDetailsData, entry: Outcome | undefined, set: (entry?: Outcome) => void) {
    const name = this.nameOf(brand)
    const outcome = { ...entry }
    const combos = fields.map(([field, , placeholder], i) => {
      const values = this.#values[i] ?? []
      return valueCombo({
        values,
        chosen: values.find(({ code }) => !!code && code === outcome[field]),
        placeholder,
        about: `${name}: ${placeholder.replace(/[ *]+$/, '')}`,
        enabled: !this.locked,
        choose(value) {
          outcome[field] = value?.code
          set(fields.some(([key]) => outcome[key]) ? outcome : undefined)
        },
      })
    })
    return new Panel('entry-block').add(rowTexts(name), new RowPanel('brand-outcome').add(...combos))
  }
}
