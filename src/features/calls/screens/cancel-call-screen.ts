import '../../../business/parties/history.css'
import { isDoctor } from '../../../business/visits/call-state.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { positionTexts } from '../../../platform/places.ts'
import { Event } from '../../../records/calendar.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { showAlert } from '../../../shell/alert.ts'
import { findPosition } from '../../../shell/phone.ts'
import { request } from '../../../shell/request.ts'
import { uploadGroups } from '../../../shell/upload.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { cancelRequest, checkCancel } from '../cancelled-call.ts'
import type { CallOpener } from './call-page.ts'

/** Records that a visit isn't made, and perhaps plans it for another day. */
export class CancelCallScreen extends PageContainer {
  readonly #call: CallManagerData
  readonly #opener: CallOpener
  readonly #party = new Panel('cancelled-party')
  readonly #form = new Form<CallManagerData>([
    { kind: 'choice', key: 'reason', hint: 'Reason', shows: 'description', keeps: 'code' },
    { kind: 'date', key: 'reSchduleDate', hint: 'Reschedule Date' },
    { kind: 'lines', key: 'remarks', hint: 'Remarks' },
  ])
  #position: Event | undefined

  constructor(call: CallManagerData, opener: CallOpener) {
    super('CANCEL')
    this.#call = call
    this.#opener = opener
    this.head(call.partyName ?? '', [['resources/images/icon/save.png', 'Save', () => this.save()]])
    this.setPageContent(new ColumnPanel().add(this.#party, this.#form))
    this.#load()
    findPosition({ enableHighAccuracy: false }).then(position => {
      this.#position = position && new Event().with(positionTexts(position))
    })
  }

  newCancelCallRecord(): CallManagerData {
    return this.#form.read(new CallManagerData())
  }

  save(): Promise<void> {
    return this.once(async () => {
      const cancel = this.newCancelCallRecord()
      const fault = this.#form.fault() || checkCancel(cancel)
      if (fault) return showAlert(fault)
      const data = cancelRequest(this.#call, cancel, this.#position)
      const options = { saving: this.saving, countsByItself: true }
      const answer = await request('CALL_MANAGER', 'SAVE_CALLMANAGER_CANCEL', data, options)
      if (!answer.ok) return
      void uploadGroups()
      this.goBack()
      this.#opener.onCallSaved()
    })
  }

  async #load(): Promise<void> {
    const call = this.#call
    const answer = await request('CALL_MANAGER', 'LOAD_CALL_MANAGER_DETAIL', { CALL_MANAGER_DATA: call })
    if (!answer.ok) return
    const reasons = isDoctor(call) ? 'CUSTOMER_REASON_LIST' : 'CHEMIST_REASON_LIST'
    this.#form.offer('reason', answer.list(ListValue, reasons))
    const { speciality, address1, address2, city, state } = answer.output(CallManagerData, 'CALL_DETAILS') ?? {}
    // Short addresses name the town twice.
    const lines = new Set([speciality, address1, address2, city, state].filter(line => line?.trim()))
    this.#party.add(...[...lines].map(line => new WidgetLabel(line)))
  }
}
