import './call-page.css'
import { explain } from '../../../framework/execute.ts'
import type { Position } from '../../../platform/index.ts'
import type { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { showAlert } from '../../../shell/alert.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { phone } from '../../../shell/phone.ts'
import { SwipeTabPanel } from '../../../shell/widgets/swipe-tabs.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { IconButton, PageContainer, PageToolbar } from '../../../toolkit/page.ts'
import type { CallEntries, CallRequest } from '../call-entries.ts'
import { callMode } from '../call-rows.ts'
import { submitCall } from '../submit-call.ts'
import { type CallTab, type OfferedTab, type PlacedTab, type TabEntries, type TabHost, tabsOf } from './call-tab.ts'
import { findUnsaved, keepUnsaved, type Typed } from './unsaved-entries.ts'

/** The list from which a call is opened. */
export interface CallOpener {
  /** The team member whose day it shows. */
  readonly selectedEmployee?: CallManagerData | undefined
  /** The page has closed, and the day has changed. */
  onCallSaved(): void
}

export type Entered = CallEntries & TabEntries

/** Asks or checks something before the call is saved; false stops, and the user has been told why. */
export type Step = (entered: Entered) => boolean | Promise<boolean>

/** One reading of a tab's lists. */
interface Reading {
  /** The promoted brands that it was for. */
  brands: string
  answer: Promise<boolean>
}

/** The page on which one call is reported. Its kinds say which tabs there are and what is asked before the save. */
export abstract class CallPage extends PageContainer implements TabHost {
  readonly call: CallManagerData
  readonly hospital: CallManagerData | undefined
  readonly member: CallManagerData | undefined
  protected readonly toolbar = new PageToolbar()
  protected readonly saveIcon = new IconButton('resources/images/save.png', 'Save', () => this.save())
  protected abstract readonly steps: readonly Step[]
  readonly #opener: CallOpener
  readonly #tabs: readonly PlacedTab[]
  readonly #panel = new SwipeTabPanel()
  readonly #readings = new Map<PlacedTab, Reading>()
  readonly #name: string
  readonly #unsaved: Promise<Typed>
  /** What the tabs held when they had been read, as JSON. */
  readonly #asRead = new Map<string, string>()
  #keeping = 0
  #position: Position | undefined
  #state: 'idle' | 'asking' | 'saving' | 'saved' = 'idle'

  constructor(
    { call, hospital, opener }: { call: CallManagerData; hospital?: CallManagerData | undefined; opener: CallOpener },
    group: string,
    offered: Record<string, OfferedTab | undefined>,
  ) {
    super('CUSTOMER')
    this.call = call
    this.hospital = hospital
    this.member = opener.selectedEmployee
    this.#opener = opener
    this.head(call.partyName ?? '').setPageHeaderToolbar(this.toolbar)
    this.toolbar.addToolbarItem(this.saveIcon)
    this.#tabs = tabsOf('CALL_MANAGER', group, offered)
    for (const { label, icon, required, tab } of this.#tabs)
      this.#panel.addSwipeTab(label, icon, tab.widget).classList.toggle('required', required)
    this.el.classList.add('call-page')
    this.setPageContent(this.#panel)

    const { sessionUserId } = loginSession
    this.#name = [sessionUserId, call.partyType, call.partyCode, call.startDate?.getTime(), call.eventId].join()
    this.#unsaved = findUnsaved(this.#name)
    for (const kind of ['input', 'change', 'click'] as const) this.#panel.on(kind, () => this.#keepSoon())
    const keep = (): void => {
      if (this.#keeping) this.#keep()
    }
    document.addEventListener('visibilitychange', keep)
    this.own(() => document.removeEventListener('visibilitychange', keep))
    this.own(keep)
    this.own(
      phone.position.watch(
        position => {
          this.#position = position
        },
        undefined,
        { enableHighAccuracy: call.partyType === 'Customer' },
      ),
    )
    this.#panel.on('value', index => {
      const shown = this.#tabs[index]
      if (shown) this.#read(shown)
    })
    this.#readAll()
  }

  /** Only a new call's lists follow the brands, and only where the firm has their details reported. */
  get promoted(): readonly DetailingCalllog[] {
    const follows = callMode(this.call) === 'new' && this.#tabs.some(({ key }) => key === 'Brand Details')
    return follows ? this.promotedBrands : []
  }

  /** The brands that are ticked on the first tab. */
  get promotedBrands(): readonly DetailingCalllog[] {
    return this.#tabs.flatMap(({ tab }) => tab.entries().brands ?? [])
  }

  /** The page's tab of this class, where the firm has it. */
  protected tab<T extends CallTab>(Class: new (...given: never[]) => T): T | undefined {
    return this.#tabs.map(({ tab }) => tab).find((tab): tab is T => tab instanceof Class)
  }

  /** By the tab's key or by its position in the firm's settings. */
  protected showTab(wanted: string | number): void {
    this.#panel.selectSwipeTab(this.#tabs.findIndex(({ key, place }) => key === wanted || place === wanted))
  }

  /** What the service needs. */
  protected abstract request(entered: Entered): CallRequest

  async save(): Promise<void> {
    if (this.#state !== 'idle') return
    const lastSync = this.call.getPropertyValue('LAST_SERVER_SYNC_TIME')
    if (lastSync && Date.now() < Number(lastSync)) {
      showToast('Please check current date in your device... ', 2000)
      return
    }
    this.#state = 'asking'
    const saved = await this.#trySave()
    this.#state = saved ? 'saved' : 'idle'
    if (saved) this.#close()
  }

  async #trySave(): Promise<boolean> {
    try {
      if (!(await this.#readAll()) || !(await this.#passes())) return false
      this.#state = 'saving'
      return await submitCall(this.request(this.#entered()))
    } catch (error) {
      console.error(error)
      showAlert(explain(error)[0])
      return false
    }
  }

  /** Who reports the call alone is asked for colleagues first. */
  protected async askForPartners({ partners }: Entered): Promise<boolean> {
    const joint = this.#tabs.find(({ key }) => /^jcc/i.test(key))
    if (partners.length || !joint || joint.tab.accompanied || this.call.jccTabEnable) return true
    const answer = await ask('You have saving this call as Independent call , would you like to add jcc?')
    if (answer === false && !this.call.confirmationParameter) return true
    if (answer === false) showToast('You Should Need to Add Jcc For this Call', 5000)
    if (answer !== undefined) this.showTab(joint.key)
    return false
  }

  async #passes(): Promise<boolean> {
    for (const step of this.steps) if (!(await step(this.#entered()))) return false
    return true
  }

  #entered(): Entered {
    const lists: TabEntries = Object.assign({}, ...this.#tabs.map(({ tab }) => tab.entries()))
    const { call, hospital, member } = this
    return { partners: [], ...lists, call, hospital, member, position: this.#position }
  }

  #close(): void {
    clearTimeout(this.#keeping)
    keepUnsaved(this.#name, undefined)
    if (pageNavigator.currentPage === this) this.goBack()
    this.#opener.onCallSaved()
  }

  /** The shown tab first; what the others hold is saved too, whether the user visits them or not. */
  async #readAll(): Promise<boolean> {
    const shown = this.#tabs[this.#panel.currentTab]
    for (const placed of new Set([shown, ...this.#tabs]))
      if (placed && !(await (this.#readings.get(placed) ?? this.#read(placed)).answer)) return false
    return true
  }

  /** Reads the tab's lists: once, and anew when it comes into sight after a change of the brands that they follow. */
  #read(placed: PlacedTab): Reading {
    const brands = placed.tab.followsBrands ? this.promoted.map(({ detailCode }) => detailCode).join() : ''
    const before = this.#readings.get(placed)
    if (before?.brands === brands) return before
    const reading = { brands, answer: this.#load(placed, before) }
    this.#readings.set(placed, reading)
    reading.answer.then(ok => {
      if (!ok && this.#readings.get(placed) === reading) this.#readings.delete(placed)
    })
    return reading
  }

  async #load({ key, tab }: PlacedTab, before: Reading | undefined): Promise<boolean> {
    tab.widget.el.classList.add('reading')
    try {
      await before?.answer
      if (!(await tab.load(this.call, this))) return false
      if (!this.#asRead.has(key)) {
        this.#asRead.set(key, JSON.stringify(tab.typed))
        const typed = (await this.#unsaved)[key]
        if (typed !== undefined) tab.typed = typed
      }
      return true
    } catch (error) {
      console.error(error)
      showAlert(explain(error)[0])
      return false
    } finally {
      tab.widget.el.classList.remove('reading')
    }
  }

  #keepSoon(): void {
    clearTimeout(this.#keeping)
    this.#keeping = window.setTimeout(() => this.#keep(), 300)
  }

  /** Keeps what was changed since it was read; of tabs that weren't read yet, what was kept before. */
  async #keep(): Promise<void> {
    clearTimeout(this.#keeping)
    this.#keeping = 0
    const unsaved = await this.#unsaved
    if (this.#state === 'saved') return
    const changed = this.#tabs.filter(({ key, tab }) =>
      this.#asRead.has(key) ? JSON.stringify(tab.typed) !== this.#asRead.get(key) : key in unsaved,
    )
    const typed = changed.map(({ key, tab }) => [key, this.#asRead.has(key) ? tab.typed : unsaved[key]])
    keepUnsaved(this.#name, changed.length ? Object.fromEntries(typed) : undefined)
  }
}
