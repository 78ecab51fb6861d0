import type { LatLng, Place, Whereabouts } from '../../../platform/index.ts'
import { type Located, positionOf } from '../../../platform/places.ts'
import { maps } from '../../../shell/maps.ts'
import { phone } from '../../../shell/phone.ts'
import { ChoiceField } from '../../../toolkit/choice-field.ts'
import type { Spot } from '../spots.ts'

const leastLetters = 3
const typingPause = 300

/**
 * An address that the maps service completes within some countries. Its value-change event carries the position: of the
 * place that was chosen, or of what a text without a choice is found to mean.
 */
export class AddressField extends ChoiceField<Place, LatLng | undefined> {
  readonly #countries: readonly string[]
  #found: readonly Place[] = []
  #position: LatLng | undefined
  #searches = 0
  #pause = 0
  /** Whether the address still has to be looked up, once there is a network. */
  #isWaiting = false

  constructor(label = '', countries: readonly string[] = ['in']) {
    super({ label, phone: true })
    this.#countries = countries
    this.setFieldReadOnly(false)
    this.react('input', () => this.#typed())
    this.react('change', () => this.#settle())
    this.own(() => this.#endSearch())
    this.own(
      phone.connection.onChange(type => {
        if (this.#isWaiting && type !== 'none') this.#settle()
      }),
    )
  }

  get address(): string {
    return this.getFieldInput().value.trim()
  }

  /** Undefined while nobody knows where the address lies. */
  get position(): LatLng | undefined {
    return this.#position
  }

  /** Undefined while nothing is typed. */
  get spot(): Spot | undefined {
    return this.address ? { name: this.address, ...this.#position } : undefined
  }

  /** For the maps service: the position, or else the address. */
  get whereabouts(): Whereabouts {
    return this.#position ?? this.address
  }

  /** Presets the address; tells nobody. */
  setAddress(address: string, at?: Located): void {
    this.#endSearch()
    this.setFieldText(address)
    this.#position = positionOf(at)
  }

  override showFieldPopup(): void {
    if (this.#found.length) super.showFieldPopup()
  }

  protected textOf({ name, address }: Place): string {
    return address.startsWith(name) ? address : `${name}, ${address}`
  }

  protected rowsToShow(): readonly Place[] {
    return this.#found
  }

  protected isChosen(): boolean {
    return false
  }

  protected choose(place: Place): void {
    this.setAddress(this.textOf(place), place)
    this.fire('value', this.#position)
  }

  #endSearch(): void {
    this.#searches++
    clearTimeout(this.#pause)
    this.#found = []
    this.#isWaiting = false
  }

  #typed(): void {
    this.#endSearch()
    this.hideFieldList()
    this.#position = undefined
    if (this.address.length < leastLetters) return
    this.#pause = window.setTimeout(async () => {
      const search = this.#searches
      const found = await maps.findPlaces(this.address, this.#countries)
      if (search !== this.#searches) return
      this.#found = found
      this.showFieldPopup()
    }, typingPause)
  }

  async #settle(): Promise<void> {
    if (this.#position) return
    this.#endSearch()
    const search = this.#searches
    const [place] = this.address ? await maps.findPlaces(this.address, this.#countries) : []
    if (search !== this.#searches) return
    this.#position = positionOf(place)
    this.#isWaiting = !place && phone.connection.type === 'none'
    this.fire('value', this.#position)
  }
}
