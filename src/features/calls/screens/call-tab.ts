import type { SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import type { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { parameters } from '../../../shell/parameters.ts'
import type { AnyWidget } from '../../../toolkit/panel.ts'
import type { ChemistEntries, DoctorEntries } from '../call-request.ts'

/** What tabs hand over when the call is saved: each its own lists. */
export type TabEntries = Partial<
  Omit<DoctorEntries & ChemistEntries, 'call' | 'hospital' | 'member' | 'position' | 'callType'>
>

/** What tabs know of the visit besides the call. */
export interface TabHost {
  /** The hospital visit that the call is part of. */
  readonly hospital?: CallManagerData | undefined
  /** The team member from whose day list the call was opened. */
  readonly member?: CallManagerData | undefined
  /** The ticked brands, for lists that show only their products; empty while all are shown. */
  readonly promoted: readonly DetailingCalllog[]
}

/** One tab of a call. It lives as long as the page and keeps what the user enters. */
export interface CallTab {
  readonly widget: AnyWidget
  /** Changed brands on the first tab change what this one lists: it is then loaded again, and keeps its entries. */
  readonly followsBrands?: boolean
  /**
   * Reads what the tab offers and what the call already holds, while the user works on another tab: requests are `quiet`.
   * Answers whether that worked; if not, it is asked again.
   */
  load(call: CallManagerData, visit: TabHost): Promise<boolean>
  /** Its lists of the request. A page that makes its request itself asks its tabs for what they hold. */
  entries?(): TabEntries
  /** What is missing for the save, in words; empty when nothing is. The pages of chemists and stockists ask for it. */
  fault?(): string
  /** A colleague takes part already: the user isn't asked for one. */
  readonly accompanied?: boolean
  /**
   * What the user has entered, as plain values for JSON. It is kept on the phone until the call is saved, and set
   * after `load` when the call is opened again.
   */
  typed?: unknown
}

/** A tab that a page has, whether the firm shows it or not. */
export interface OfferedTab {
  icon: string
  create(): CallTab
}

/** A tab where the firm wants it. */
export interface PlacedTab {
  key: string
  label: string
  icon: string
  required: boolean
  tab: CallTab
}

/** What is no number comes last. */
const placeOf = ({ value = '' }: SystemParameterData): number => {
  const place = Number.parseInt(value, 10)
  return Number.isNaN(place) ? Number.POSITIVE_INFINITY : place
}

/** The tabs that the firm's settings place on a page, in their order; each offered tab stands there once. */
export function tabsOf(module: string, group: string, offered: Record<string, OfferedTab | undefined>): PlacedTab[] {
  const placed = new Map<OfferedTab, PlacedTab>()
  const settings = parameters.group(module, group).filter(({ value }) => value !== undefined)
  for (const setting of settings.sort((a, b) => placeOf(a) - placeOf(b))) {
    const key = setting.key?.trim() ?? ''
    const offer = offered[key]
    if (!offer || placed.has(offer)) continue
    const required = is(setting.dataFormat, 'true')
    placed.set(offer, { key, label: setting.dataType || key, icon: offer.icon, required, tab: offer.create() })
  }
  return [...placed.values()]
}
