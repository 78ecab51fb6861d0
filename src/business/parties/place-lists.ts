import type { BusinessData } from '../../framework/record.ts'
import { City, type Country, District, Location, State } from '../../records/organisation.ts'
import { request } from '../../shell/request.ts'
import type { Form, FormField } from '../../shell/widgets/form.ts'
import { noArea, PlacedEntry } from './master-rules.ts'

type PlaceField = FormField<PlacedEntry> & { key: keyof typeof questions }

const questions = {
  countryCode: { kind: 'choice', shows: 'countryName' },
  stateCode: { kind: 'choice', shows: 'stateName' },
  districtCode: { kind: 'choice', shows: 'districtName' },
  cityCode: { kind: 'choice', shows: 'cityName' },
  cityName: { kind: 'text', upper: true },
  locationCode: { kind: 'choice', shows: 'areaName', keeps: 'areaCode' },
  locationName: { kind: 'text', upper: true },
  address: { kind: 'lines' },
  pincode: { kind: 'digits' },
  landmark: { kind: 'text' },
} as const

type PlaceKey = keyof typeof questions

/** The fields of an address by what stands in them; one without a text isn't asked. */
export const placeFields = (
  texts: { [K in PlaceKey]?: string | undefined },
  withLabels = false,
): FormField<PlacedEntry>[] =>
  (Object.entries(texts) as [PlaceKey, string | undefined][]).flatMap(([key, hint]) =>
    hint ? [{ ...questions[key], key, hint, ...(withLabels && { label: hint }) } as PlaceField] : [],
  )

/** From the widest to the narrowest: the service that lists the places within another, and its answer. */
const levels: Partial<Record<PlaceKey, [service: string, list: string, place: new () => BusinessData]>> = {
  countryCode: ['', '', State],
  stateCode: ['LOCAL_STATE_LIST_SERVICE', 'STATE_LIST', State],
  districtCode: ['LOCAL_DISTRICT_LIST_SERVICE', 'DISTRICT_LIST', District],
  cityCode: ['LOCAL_CITY_LIST_SERVICE', 'CITY_LIST', City],
  locationCode: ['LOCAL_AREA_LIST_SERVICE', 'AREA_LIST', Location],
}

export interface PlaceOptions {
  /** Begins with the first country, or with its first state too. */
  preset?: 'country' | 'state' | undefined
  /** The pin code is that of the area, and can be typed only where the area has none. */
  fixedPincode?: boolean
}

/** Keeps the lists of an address in step: each choice brings what lies within it, and drops what lay elsewhere. */
export class PlaceLists {
  readonly #form: Form<PlacedEntry>
  readonly #keys: PlaceKey[]
  readonly #options: PlaceOptions
  readonly #countries: readonly Country[]
  #areas: readonly Location[] = []
  /** The cities to choose from. */
  cities: readonly City[] = []

  constructor(
    form: Form<PlacedEntry>,
    fields: readonly { kind: string; key: string }[],
    countries: readonly Country[],
    options: PlaceOptions,
  ) {
    this.#form = form
    this.#options = options
    this.#countries = countries
    form.offer('countryCode', countries)
    this.#keys = (Object.keys(levels) as PlaceKey[]).filter(key =>
      fields.some(field => field.key === key && field.kind === 'choice'),
    )
    form.on('value', key => {
      const at = this.#keys.indexOf(key as PlaceKey)
      if (at >= 0) this.#choose(at)
    })
  }

  /** Before the form is filled: its codes wait for their lists. */
  reset(): void {
    for (const key of this.#keys.slice(1)) this.#form.offer(key, [])
  }

  /** After the form was filled: brings the lists that its choices stand in. */
  async refresh(): Promise<void> {
    if (this.#options.preset && !this.#form.read(new PlacedEntry()).countryCode)
      this.#form.fillField('countryCode', this.#countries[0]?.countryCode)
    this.#settlePincode()
    await Promise.all(this.#keys.slice(1).map((_, i) => this.#load(i + 1)))
  }

  async #choose(at: number): Promise<void> {
    const further = this.#keys.slice(at + 1)
    const { locationCode } = this.#form.read(new PlacedEntry())
    // What was typed can lie in any district of the state. A chosen area takes its pin code along.
    const isGone = locationCode || at <= this.#keys.indexOf('stateCode')
    const typed = isGone ? (['cityName', 'locationName', 'pincode'] as const) : []
    for (const key of [...further, ...typed]) this.#form.fillField(key, undefined)
    for (const key of further.slice(1)) this.#form.offer(key, [])
    this.#settlePincode()
    await this.#load(at + 1)
  }

  async #load(at: number): Promise<void> {
    const key = this.#keys[at]
    const parent = this.#keys[at - 1]
    const level = key && levels[key]
    if (!level || !parent) return
    const place = this.#form.read(new PlacedEntry())
    if (!place[parent]) return this.#form.offer(key, [])
    const [service, list, Place] = level
    const { countryCode, stateCode, districtCode, cityCode } = place
    const data = { PLACE_DETAILS: new Location().with({ countryCode, stateCode, districtCode, cityCode }) }
    const { preset } = this.#options
    const answer = await request('CALL_MANAGER', service, data, { quiet: true })
    const now = this.#form.read(new PlacedEntry())
    if (!answer.ok || now[parent] !== place[parent]) return
    const found = answer.list(Place, list)
    // Nobody has to stop at a city without areas.
    const none = new Location().with({ areaCode: noArea, areaName: 'No area listed' })
    const places = key === 'locationCode' && !found.length ? [none] : found
    this.#form.offer(key, places)
    if (key === 'cityCode') this.cities = places as City[]
    if (key === 'locationCode') {
      this.#areas = places as Location[]
      this.#settlePincode()
    }
    if (preset === 'state' && key === 'stateCode' && !now.stateCode) {
      this.#form.fillField(key, (places[0] as State | undefined)?.stateCode)
      await this.#load(at + 1)
    }
  }

  #settlePincode(): void {
    const { locationCode, pincode } = this.#form.read(new PlacedEntry())
    const known = this.#areas.find(({ areaCode }) => areaCode === locationCode)?.postalCode
    if (locationCode && !pincode && known) this.#form.fillField('pincode', known)
    if (this.#options.fixedPincode) this.#form.enableField('pincode', Boolean(locationCode) && !known)
  }
}
