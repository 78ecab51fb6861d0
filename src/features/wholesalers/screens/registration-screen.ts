import './wholesalers.css'
import { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { request } from '../../../shell/request.ts'
import { UnsavedRecord } from '../../../shell/unsaved-record.ts'
import type { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { PageContainer, type Tool } from '../../../toolkit/page.ts'
import { type AnyWidget, ColumnPanel } from '../../../toolkit/panel.ts'
import type { PartyType } from '../party-photos.ts'
import type { SaveRequest } from '../registration-requests.ts'

/** Registers a party, or changes a registered one. What is entered for a new one stays until it is saved or cleared. */
export abstract class RegistrationScreen extends PageContainer {
  protected readonly party: WholesellerMasterExt | undefined
  protected abstract readonly forms: readonly Form<WholesellerMasterExt>[]
  protected abstract readonly newTitle: string
  /** How long the first fault is shown. */
  protected abstract readonly faultTime: number
  readonly #type: PartyType
  readonly #unsaved: UnsavedRecord<WholesellerMasterExt> | undefined
  #isSaving = false

  constructor(pageId: string, type: PartyType, party: WholesellerMasterExt | undefined) {
    super(pageId)
    this.#type = type
    this.party = party
    this.#unsaved = party ? undefined : new UnsavedRecord(pageId, WholesellerMasterExt)
  }

  /** What the save sends; undefined when it can't go on, and the user has been told why. */
  protected abstract request(entered: WholesellerMasterExt): Promise<SaveRequest | undefined>

  /** Called by the kinds when their forms stand. */
  protected async build(content: readonly AnyWidget[], viewOnly = false): Promise<void> {
    const clear: Tool = ['resources/images/icon/clear.png', 'Clear', () => this.fill(new WholesellerMasterExt())]
    const save: Tool = ['resources/images/icon/tick.png', 'Save', () => this.save()]
    const title = this.party?.contactpersonname ?? this.newTitle
    this.head(title, viewOnly ? [] : this.party ? [save] : [save, clear])
    this.setPageContent(new ColumnPanel('registration').add(...content))
    if (viewOnly) for (const form of this.forms) form.enabled = false
    for (const form of this.forms) form.on('value', () => this.keep())
    const shown = this.party ?? (await this.#unsaved?.find())
    if (shown) this.fill(shown)
  }

  protected fill(party: WholesellerMasterExt): void {
    for (const form of this.forms) form.fill(party)
    this.keep()
  }

  protected read(): WholesellerMasterExt {
    return this.forms.reduce((all, form) => form.read(all), new WholesellerMasterExt())
  }

  protected keep(): void {
    this.#unsaved?.keep(this.read())
  }

  /** What has to be mended first; empty when the party can be saved. */
  protected fault(): string {
    for (const form of this.forms) {
      const fault = form.fault()
      if (fault) return fault
    }
    return ''
  }

  async save(): Promise<void> {
    const fault = this.fault()
    if (fault) return showToast(fault, this.faultTime)
    if (this.#isSaving) return
    this.#isSaving = true
    const sent = await this.request(this.read())
    const answer = sent && (await request(this.module, sent.service, sent.data, { lists: sent.lists }))
    this.#isSaving = false
    if (!answer?.ok) return
    await this.#unsaved?.forget()
    showToast(`${this.#type} details saved successfully.`, 2000)
    this.goBack()
  }

  protected get module(): string {
    return this.#type === 'Wholesaler' ? 'WHOLE_SELLER' : 'RETAILER'
  }
}
