import './compose-mail-screen.css'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { EmailAddress } from '../../../records/contact.ts'
import type { ContentTrp } from '../../../records/detailing.ts'
import { DetailingContent } from '../../../records/detailing.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { EntryList } from '../../../shell/widgets/entry-list.ts'
import { tickRow } from '../../../shell/widgets/tick-row.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { FormImage } from '../../../toolkit/image.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { MobileTextArea } from '../../../toolkit/text-area.ts'
import { MobileTextField } from '../../../toolkit/text-field.ts'

/** Mails the doctor what the firm has about the shown brand. The server sends it. */
export class ComposeMailScreen extends PageContainer {
  readonly #to = new MobileTextField('To :', 'email')
  readonly #subject = new MobileTextField('Sub :')
  readonly #body = new MobileTextArea()
  readonly #references = new EntryList<DetailingContent, true>({
    key: ({ contentID }) => contentID,
    row({ contentID, fileName }, entry, set) {
      const icon = new FormImage('resources/images/attachment.png')
      const name = new RowPanel().add(icon, new WidgetLabel(fileName, 'reference-name'))
      return tickRow(name, { id: contentID, ticked: !!entry, toggled: on => set(on || undefined) })
    },
  })

  constructor(call: CallManagerData, shown: ContentTrp) {
    super('E_DETAILING_SHARE_SCREEN')
    this.head('Compose', [['resources/images/SendMail.png', 'Send', () => this.#send()]])
    this.#subject.setFieldPlaceholder('Subject')
    this.#body.setFieldPlaceholder('Compose Mail')
    this.setPageContent(new Panel('compose-mail').add(this.#to, this.#subject, this.#body, this.#references))
    this.#load(call, shown)
  }

  async #load(call: CallManagerData, shown: ContentTrp): Promise<void> {
    const data = { CALL_MANAGER_DATA: call, CONTENT_TRP: shown }
    const answer = await request('CALL_MANAGER', 'SHARE_IMAGE_ONLOAD_SERVICE', data, { remote: true })
    if (!answer.ok) return
    const [address] = answer.list(EmailAddress, 'CUSTOMER_EMAIL_ADDRESS')
    if (address?.emailID) this.#to.setTextFieldValue(address.emailID)
    // Of the firm's texts for mails, those of the type "6" begin them.
    const greeting = answer.list(ListValue, 'LISTVALUE_COMPOSE_MAIL').findLast(({ dataType }) => dataType === '6')
    if (greeting) this.#body.setTextFieldValue(`Dear ${call.partyName} ${greeting.description}`)
    const references = answer.list(DetailingContent, 'CONTENT_DETAILS_LIST')
    const resolution = references[0]?.resolution
    if (resolution) this.#subject.setTextFieldValue(`Ref:${resolution}`)
    this.#references.showItems(references)
  }

  async #send(): Promise<void> {
    const to = this.#to.getTextFieldText()?.trim()
    if (!to) return showAlert('Please enter E-mail address')
    if (!this.#to.getFieldInput().checkValidity()) return showAlert('Invalid E-mail format')
    const chosen = this.#references.entries().map(([reference]) => reference)
    if (!chosen.length) return showToast('Please choose atleast one reference ', 1200)
    // A mail travels as a content, with its address, subject and text in these places.
    const message = new DetailingContent().with({
      contentID: to,
      detailingCode: this.#subject.getTextFieldText() ?? undefined,
      description: this.#body.getTextFieldText() ?? undefined,
    })
    const options = { lists: { CONTENT_DETAILS_LIST: chosen }, saving: this.saving, remote: true }
    const answer = await request('CALL_MANAGER', 'INSERT_EDETAILING_MAIL', { MAIL_DETAILS: message }, options)
    if (!answer.ok) return
    showToast('The mail has been sent.', 2000)
    this.goBack()
  }
}
