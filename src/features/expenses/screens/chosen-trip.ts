import type { DailyExpenseMasterData } from '../../../records/expenses.ts'
import { hinted } from '../../../shell/widgets/hinted.ts'
import { MobileCheckBox } from '../../../toolkit/check-box.ts'
import { MobileComboField } from '../../../toolkit/combo-field.ts'
import { ColumnPanel } from '../../../toolkit/panel.ts'
import { placeRecord, type Spot } from '../spots.ts'
import { AddressField } from './address-field.ts'

export interface ChosenTripRules {
  from: readonly DailyExpenseMasterData[]
  to: readonly DailyExpenseMasterData[]
  /** What stands there from the start; the user can't change it when that is all there is to choose. */
  begins: DailyExpenseMasterData | undefined
  ends: DailyExpenseMasterData | undefined
  isBeginFixed: boolean
  isEndFixed: boolean
  /** The user may have gone on to another place before the first call. */
  hasDestination: boolean
  /** The firm's table of distances holds for the day. */
  hasTable: boolean
}

/** Where a day with calls began and ended, chosen from the places that the firm knows. Tells when something has changed. */
export class ChosenTrip extends ColumnPanel {
  readonly kind = 'chosenTrip'
  readonly #rules: ChosenTripRules
  readonly #from = hinted(new MobileComboField<DailyExpenseMasterData>('toAddress'), 'Starting From*')
  readonly #to = hinted(new MobileComboField<DailyExpenseMasterData>('toAddress'), 'Stayed At*')
  readonly #destination = hinted(new AddressField('', ['in', 'np']), ' Destination Place*')
  readonly #sfc = new MobileCheckBox('SFC')

  constructor(rules: ChosenTripRules) {
    super('form')
    this.#rules = rules
    this.#destination.setFieldInputId('destPlace')
    this.#destination.show(rules.hasDestination)
    for (const [field, places, isFixed] of [
      [this.#from, rules.from, rules.isBeginFixed],
      [this.#to, rules.to, rules.isEndFixed],
    ] as const) {
      field.setComboListData(places)
      if (places.length > 12) field.enableComboTypeAhead()
      field.setComboEnabled(!isFixed)
      field.on('value', () => this.fire('value', undefined))
    }
    this.#destination.on('value', () => this.fire('value', undefined))
    this.#sfc.show(rules.hasTable)
    this.#sfc.on('value', () => this.fire('value', undefined))
    this.add(this.#from, this.#destination, this.#to, this.#sfc)
    this.reset()
  }

  get from(): DailyExpenseMasterData | null {
    return this.#from.getComboValue()
  }

  get to(): DailyExpenseMasterData | null {
    return this.#to.getComboValue()
  }

  get sfc(): boolean | undefined {
    return this.#rules.hasTable ? this.#sfc.checked : undefined
  }

  get destination(): DailyExpenseMasterData | undefined {
    const { spot } = this.#destination
    return spot && placeRecord(spot)
  }

  /** What was entered, to be kept until the next start. */
  get typed(): { from?: string | undefined; to?: string | undefined; destination?: Spot | undefined; sfc: boolean } {
    const destination = this.#destination.spot
    return { from: this.from?.toAddress, to: this.to?.toAddress, destination, sfc: this.#sfc.checked }
  }

  set typed({ from, to, destination, sfc }) {
    const { from: begins, to: ends, isBeginFixed, isEndFixed } = this.#rules
    const find = (places: readonly DailyExpenseMasterData[], name = '') =>
      places.find(({ toAddress }) => toAddress === name) ?? null
    if (!isBeginFixed) this.#from.selectComboItem(find(begins, from))
    if (!isEndFixed) this.#to.selectComboItem(find(ends, to))
    this.#destination.setAddress(destination?.name ?? '', destination)
    this.#sfc.checked = sfc
    this.fire('value', undefined)
  }

  fault(): string {
    if (!this.from) return 'Please Select Starting From  place'
    return this.to ? '' : 'Please Select Stayed At place'
  }

  reset(): void {
    this.#from.selectComboItem(this.#rules.begins ?? null)
    this.#to.selectComboItem(this.#rules.ends ?? null)
    this.#destination.setAddress('')
    this.#sfc.checked = true
    this.fire('value', undefined)
  }
}
