import { BrandDetailsData } from '../../../records/call-products.ts'
import { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { CheckBox } from '../../../toolkit/check-box.ts'
import { filterRows } from '../../../toolkit/filter-rows.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { RecordListPanel } from '../../../toolkit/record-list.ts'
import { MobileTextField } from '../../../toolkit/text-field.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { callMode, callRow, isReverseJoint } from '../call-rows.ts'
import type { CallTab, TabEntries } from './call-tab.ts'

/** The brands of which the doctor was told: ticked by the user, or by the detailing that showed their contents. */
export class BrandPromotionPanel extends Panel implements CallTab {
  readonly widget = this
  readonly #list = new RecordListPanel<BrandDetailsData>(brand => this.#row(brand))
  readonly #none = new WidgetLabel('No Active Brand', 'empty-list')
  readonly #allBrands = new CheckBox('All Brands')
  readonly #search = new MobileTextField()
  readonly #bySpeciality = parameters.isOn('CALL_MANAGER', 'BRAND_PROMOTION', 'SPECIALITY_BASED')
  readonly #onlyDetailed: boolean
  readonly #ticked = new Set<string>()
  #detailed: ReadonlySet<string> = new Set()
  #call = new CallManagerData()
  #brands: BrandDetailsData[] = []
  #specialityBrands: BrandDetailsData[] = []

  /** `onlyDetailed` leaves no choice but the brands whose contents were shown. */
  constructor(onlyDetailed = false) {
    super('brand-promotion')
    this.#onlyDetailed = onlyDetailed
    this.#search.setFieldPlaceholder('Search...')
    this.#search.on('input', () => this.#draw())
    this.#allBrands.on('value', () => {
      this.#search.clearTextField()
      this.#draw()
    })
    if (this.#bySpeciality) this.add(new Panel('brand-filter').add(this.#allBrands, this.#search))
    this.add(this.#none, this.#list)
    this.#none.hide()
  }

  async load(call: CallManagerData): Promise<boolean> {
    const answer = await request(
      'CALL_MANAGER',
      'LOAD_BRAND_PROMOTION_SERVICE',
      { BRAND_PROMOTION_DATA: call },
      { quiet: true },
    )
    if (!answer.ok) return false
    this.#call = call
    this.#brands = answer.list(BrandDetailsData, 'BRAND_DETAIL_LIST')
    this.#specialityBrands = answer.list(BrandDetailsData, 'SPECIALITY_BASED_BRAND_LIST')
    for (const { brandCode = '', eventId } of this.#brands) if (eventId) this.#ticked.add(brandCode)
    const mode = callMode(call)
    const choice = this.#bySpeciality && this.#specialityBrands.length > 0 && mode !== 'joint'
    this.#allBrands.setCheckBoxValue(!choice || mode === 'draft')
    this.#allBrands.setCheckBoxEnabled(choice)
    // A team member's call has brands of its own only where they follow from the speciality.
    if (isReverseJoint(call) && !choice) this.#brands = []
    this.#draw()
    return true
  }

  /** Ticks the brands whose contents were shown; whether the list has any of them. */
  applyDetailedBrands(codes: readonly string[]): boolean {
    this.#detailed = new Set(codes)
    if (codes.length && this.#onlyDetailed) this.#ticked.clear()
    const known = this.#brands.flatMap(({ brandCode }) =>
      this.#detailed.has(brandCode ?? '') ? (brandCode ?? '') : [],
    )
    for (const code of known) this.#ticked.add(code)
    this.#draw()
    return known.length > 0
  }

  getCheckedBrandLogs(): DetailingCalllog[] {
    const call = this.#call
    const brands = new Map([...this.#brands, ...this.#specialityBrands].map(brand => [brand.brandCode, brand]))
    return [...brands.keys()]
      .filter(code => code && this.#ticked.has(code))
      .map(detailCode =>
        callRow(new DetailingCalllog(), call, {
          detailCode,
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
    return { brands: this.getCheckedBrandLogs() }
  }

  get typed(): string[] {
    return [...this.#ticked]
  }

  set typed(codes: string[]) {
    this.#ticked.clear()
    for (const code of codes) this.#ticked.add(code)
    this.#draw()
  }

  #draw(): void {
    const all = !this.#bySpeciality || this.#allBrands.checked
    const typed = this.#search.getTextFieldText() ?? ''
    const offered = all ? this.#brands : this.#specialityBrands
    const shown = filterRows(offered, typed, ({ brandName }) => brandName ?? '')
    this.#none.show(!offered.length)
    this.#list.setRecordListItems(shown)
  }

  #row({ brandCode = '', brandName }: BrandDetailsData): Panel {
    const row = new FourCellRowPanel('label')
    row.el.classList.add('tick-row')
    const box = element('input')
    box.type = 'checkbox'
    box.id = brandCode
    box.checked = this.#ticked.has(brandCode)
    box.disabled = !this.#isOpen(brandCode)
    box.addEventListener('change', () => {
      if (box.checked) this.#ticked.add(brandCode)
      else this.#ticked.delete(brandCode)
    })
    row.setRowMiddleContent(rowTexts(brandName))
    row.setRowTrailingContent(new Widget(box))
    return row
  }

  /** Whether the user may change the brand's tick. */
  #isOpen(brandCode: string): boolean {
    if (callMode(this.#call) === 'joint') return false
    const detailingFirst = parameters.isOn('EDETAILING', 'MANTATORY_DETAILING', getLoggedInEmployee().divisionID ?? '')
    return this.#detailed.has(brandCode) || !(detailingFirst || (this.#onlyDetailed && this.#detailed.size))
  }
}
