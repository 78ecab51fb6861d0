import './tabs/tabs.css'
import { callMode, callRow, isReverseJoint } from '../../../business/visits/call-state.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'
import { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { EntryList } from '../../../shell/widgets/entry-list.ts'
import { SearchBox } from '../../../shell/widgets/search-box.ts'
import { tickRow } from '../../../shell/widgets/tick-row.ts'
import { CheckBox } from '../../../toolkit/check-box.ts'
import { Panel } from '../../../toolkit/panel.ts'
import type { CallTab, TabEntries } from './call-tab.ts'

/** The brands of which the doctor was told: ticked by the user, or by the detailing that showed their contents. */
export class BrandPromotionPanel extends Panel implements CallTab {
  readonly widget = this
  readonly #list = new EntryList<BrandDetailsData, true>({
    key: brand => brand.brandCode,
    text: brand => brand.brandName,
    row: (brand, entry, set) =>
      tickRow(brand.brandName ?? '', {
        id: brand.brandCode,
        ticked: !!entry,
        enabled: this.#isOpen(brand),
        toggled: on => set(on || undefined),
      }),
    empty: 'No Active Brand',
  })
  readonly #allBrands = new CheckBox('All Brands')
  readonly #search = new SearchBox(() => this.#filter(), 'Search...')
  readonly #onlyDetailed: boolean
  #detailed: readonly string[] = []
  #call = new CallManagerData()
  /** Codes of the brands for the doctor's speciality, where the firm wants those first. */
  #first: ReadonlySet<string | undefined> = new Set()
  /** The user's division has no brands: no call can wait for one. */
  #offersNothing = false

  /** `onlyDetailed` leaves no choice but the brands whose contents were shown. */
  constructor(onlyDetailed = false) {
    super('call-list')
    this.#onlyDetailed = onlyDetailed
    this.#allBrands.on('value', () => {
      this.#search.clearTextField()
      this.#filter()
    })
    if (parameters.isOn('CALL_MANAGER', 'BRAND_PROMOTION', 'SPECIALITY_BASED'))
      this.add(new Panel('list-top').add(this.#allBrands, this.#search))
    this.add(this.#list)
  }

  async load(call: CallManagerData): Promise<boolean> {
    const data = { BRAND_PROMOTION_DATA: call }
    const answer = await request('CALL_MANAGER', 'LOAD_BRAND_PROMOTION_SERVICE', data, { quiet: true })
    if (!answer.ok) return false
    this.#call = call
    const mode = callMode(call)
    const bySpeciality = this.#allBrands.parent && mode !== 'joint'
    const first = bySpeciality ? answer.list(BrandDetailsData, 'SPECIALITY_BASED_BRAND_LIST') : []
    const all = answer.list(BrandDetailsData, 'BRAND_DETAIL_LIST')
    this.#first = new Set(first.map(brand => brand.brandCode))
    this.#allBrands.setCheckBoxValue(!first.length || mode === 'draft')
    this.#allBrands.setCheckBoxEnabled(first.length > 0)
    this.#offersNothing = !all.length && !first.length
    const known = new Set(all.map(brand => brand.brandCode))
    // A team member's call has no brands but those of the speciality.
    const items =
      isReverseJoint(call) && !first.length ? [] : [...all, ...first.filter(brand => !known.has(brand.brandCode))]
    const saved = all.filter(brand => brand.eventId).map(brand => brand.brandCode ?? '')
    // A draft has no others.
    if (this.#onlyDetailed) this.#detailed = [...new Set([...saved, ...this.#detailed])]
    // The detailing may have begun before the list was there.
    this.#list.showItems(
      items,
      [...saved, ...this.#detailed].map(code => [code, true]),
    )
    this.#filter()
    return true
  }

  /** Ticks the brands whose contents were shown. */
  applyDetailedBrands(codes: readonly string[]): void {
    const ticked = this.#list.typed.filter(([code]) => !this.#onlyDetailed || this.#detailed.includes(code))
    this.#detailed = [...new Set([...this.#detailed, ...codes])]
    this.#list.typed = [...ticked, ...codes.map(code => [code, true] as const)]
    // What is entered on the page is kept as for a tick of the user's own.
    this.el.dispatchEvent(new Event('change', { bubbles: true }))
  }

  /** Whether contents of a ticked brand were shown. */
  get hasDetailed(): boolean {
    return this.#list.entries().some(([brand]) => this.#detailed.includes(brand.brandCode ?? ''))
  }

  getCheckedBrandLogs(): DetailingCalllog[] {
    const call = this.#call
    return this.#list.entries().map(([brand]) =>
      callRow(new DetailingCalllog(), call, {
        detailCode: brand.brandCode,
        employeeCode: call.attendeeCode,
        partyCode: call.partyCode,
        callDate: call.startDate,
        eventID: call.eventId,
        partyType: 'Customer',
        detailType: 'E-Detailing',
        status: 'Sucess',
      }),
    )
  }

  entries(): TabEntries {
    return { brands: this.#offersNothing ? undefined : this.getCheckedBrandLogs() }
  }

  get typed() {
    return { ticked: this.#list.typed, detailed: this.#detailed }
  }

  set typed({ ticked, detailed }) {
    this.#detailed = detailed
    this.#list.typed = ticked
  }

  #filter(): void {
    const all = this.#allBrands.checked
    this.#list.filterItems(this.#search.getTextFieldText() ?? '', brand => all || this.#first.has(brand.brandCode))
  }

  /** Whether the user may change the brand's tick. */
  #isOpen({ brandCode = '' }: BrandDetailsData): boolean {
    if (callMode(this.#call) === 'joint') return false
    if (this.#detailed.includes(brandCode)) return true
    const { divisionID = '' } = getLoggedInEmployee()
    const onlyDetailed = this.#onlyDetailed && this.#detailed.length > 0
    return !onlyDetailed && !parameters.isOn('EDETAILING', 'MANTATORY_DETAILING', divisionID)
  }
}
