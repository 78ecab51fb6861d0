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
  /** Its position in the firm's settings. */
  place: number
  required: boolean
  tab: CallTab
}

/** The tabs that the firm's settings place on a page, in their order; each offered tab stands there once. */
export function tabsOf(module: string, group: string, offered: Record<string, OfferedTab | undefined>): PlacedTab[] {
  const placed = new Map<OfferedTab, PlacedTab>()
  const settings = parameters
    .group(module, group)
    .filter(({ value }) => value !== undefined)
    .map(setting => ({ setting, place: setting.value?.trim() ? Number(setting.value) : Number.NaN }))
    // What is no number comes last.
    .sort((a, b) => (Number.isNaN(a.place) ? 1 : Number.isNaN(b.place) ? -1 : a.place - b.place))
  for (const { setting, place } of settings) {
    const key = setting.key?.trim() ?? ''
    const offer = offered[key]
    if (!offer || placed.has(offer)) continue
    const required = is(setting.dataFormat, 'true')
    placed.set(offer, { key, label: setting.dataType || key, icon: offer.icon, place, required, tab: offer.create() })
  }
  return [...placed.values()]
}
