import { isDoctor } from '../../../business/visits/call-state.ts'
import type { Position } from '../../../platform/index.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { parameters } from '../../../shell/parameters.ts'
import { phone } from '../../../shell/phone.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import type { CallEntries, CallRequest } from '../call-request.ts'
import { submitCall } from '../submit-call.ts'
import { type OfferedTab, type PlacedTab, type TabEntries, tabsOf } from './call-tab.ts'
import { CallTabs } from './call-tabs.ts'

/** The list from which a call is opened. */
export interface CallOpener {
  /** The team member whose day it shows. */
  readonly selectedEmployee?: CallManagerData | undefined
  /** The call's page has saved it and closed: the list reads its day anew. */
  onCallSaved(): void
}

export type Entered = CallEntries & TabEntries

export interface CallPageKind {
  pageId?: string
  title?: string | undefined
  /** Where the firm's settings place the offered tabs. */
  module?: string
  group?: string
  offered?: Record<string, OfferedTab | undefined>
  /** In their place, tabs that are the same for every firm. */
  tabs?: readonly PlacedTab[]
  hospital?: CallManagerData | undefined
}

/** The page on which one call is reported. Its kinds say which tabs there are and what is asked before the save. */
export abstract class CallPage extends PageContainer {
  readonly call: CallManagerData
  protected readonly tabs: CallTabs
  protected readonly saveIcon = new MobileImage('resources/images/save.png', 'Save', () => this.save())
  readonly #opener: CallOpener
  #position: Position | undefined

  constructor(
    call: CallManagerData,
    opener: CallOpener,
    {
      pageId = 'CUSTOMER',
      title = call.partyName,
      module = 'CALL_MANAGER',
      group = '',
      offered = {},
      tabs = tabsOf(module, group, offered),
      hospital,
    }: CallPageKind,
  ) {
    super(pageId)
    this.el.classList.add('call-page')
    this.call = call
    this.#opener = opener
    const isFinal = parameters.getSystemParameterValue('CALL_MANAGER', 'DISABLE_DRAFT_CALL', 'DISABLE')
    for (const record of [call, hospital])
      if (!record?.propertyMap.has('DISABLE_DRAFT_CALL_SYS'))
        record?.setPropertyValue('DISABLE_DRAFT_CALL_SYS', isFinal)
    this.head(title ?? '', [this.saveIcon])
    const member = opener.selectedEmployee
    this.tabs = new CallTabs(tabs, call, { hospital, member })
    this.setPageContent(this.tabs)
    this.own(
      phone.position.watch(
        position => {
          this.#position = position
        },
        undefined,
        { enableHighAccuracy: isDoctor(call) },
      ),
    )
  }

  /** Asks and checks what has to be settled before; false stops the save, and the user has been told why. */
  protected abstract maySave(entered: Entered): Promise<boolean>

  /** What the save's service needs. */
  protected abstract request(entered: Entered): CallRequest

  save(): Promise<void> {
    return this.once(async () => {
      const lastSync = this.call.getPropertyValue('LAST_SERVER_SYNC_TIME')
      if (lastSync && Date.now() < Number(lastSync))
        return showToast('Please check current date in your device... ', 2000)
      if (!(await this.tabs.readAll())) return
      if (!(await this.maySave(this.#entered()))) return
      // A draft that is gone on with is a save of its own.
      const saving = [this.tabs.name, this.call.eventStatus].join()
      if (!(await submitCall(this.request(this.#entered()), saving))) return
      this.tabs.forget()
      // Who comes back here from a page that was opened meanwhile can't save the call twice.
      this.saveIcon.enabled = false
      this.goBackIfShown()
      this.#opener.onCallSaved()
    })
  }

  /** Who reports the call alone is asked for colleagues first. */
  protected async askForPartners({ partners }: Entered): Promise<boolean> {
    const joint = this.tabs.find('JCCTAB') ?? this.tabs.find('Jcc')
    if (partners.length || !joint || joint.accompanied || this.call.jccTabEnable) return true
    const answer = await ask('You have saving this call as Independent call , would you like to add jcc?')
    if (answer === false && !this.call.confirmationParameter) return true
    if (answer === false) showToast('You Should Need to Add Jcc For this Call', 5000)
    if (answer !== undefined) this.tabs.showTab(joint)
    return false
  }

  #entered(): Entered {
    const { call, tabs } = this
    const { hospital, member } = tabs
    return { partners: [], ...tabs.entries(), call, hospital, member, position: this.#position }
  }
}
