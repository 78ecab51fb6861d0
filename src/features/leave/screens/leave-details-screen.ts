import './leave.css'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { LeaveTransaction } from '../../../records/people.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { Form, type FormField } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'

const facts: FormField<LeaveTransaction>[] = [
  { kind: 'text', key: 'employeeName', hint: 'Employee Name' },
  { kind: 'date', key: 'requestedOn', hint: 'Requested Date' },
  { kind: 'date', key: 'startDate', hint: 'From Date' },
  { kind: 'date', key: 'endDate', hint: 'To Date' },
  { kind: 'text', key: 'leaveDescription', hint: 'Leave Type' },
  { kind: 'lines', key: 'description', hint: 'Reason' },
]
const decision: FormField<LeaveTransaction>[] = [
  { kind: 'choice', key: 'status', hint: 'Status', shows: 'description', keeps: 'code' },
  { kind: 'lines', key: 'remarks', hint: 'Remarks' },
]

/** The list from which a leave was opened. */
export interface LeaveList {
  readonly title: string
  readonly statuses: readonly ListValue[]
}

/** One leave of the team. One that waits is decided here. */
export class LeaveDetailsScreen extends PageContainer {
  readonly #leave: LeaveTransaction
  readonly #form: Form<LeaveTransaction>

  constructor(leave: LeaveTransaction, { title, statuses }: LeaveList) {
    super('LEAVE_DETAILS')
    this.#leave = leave
    const isPending = is(leave.status, 'rts001')
    this.head(title, isPending ? [['resources/images/icon/tick.png', 'Save', () => this.save()]] : [])
    const known = facts.filter(({ key }) => leave[key])
    const fixed = isPending ? known : [...known, ...decision]
    this.#form = new Form([...known, ...decision])
    this.#form.offer('status', isPending ? statuses.filter(({ code }) => code !== leave.status) : statuses)
    this.#form.fill(leave)
    for (const { key } of fixed) this.#form.enableField(key, false)
    if (isPending) for (const key of ['status', 'remarks'] as const) this.#form.fillField(key, undefined)
    this.setPageContent(new Panel('leave-details').add(this.#form))
  }

  save(): Promise<void> {
    return this.once(async () => {
      const { status, remarks } = this.#form.read(new LeaveTransaction())
      if (!status) return showAlert('Please select Status')
      // The decision is about the leave as it was seen.
      const { leaveTxnID, lastModifiedOn } = this.#leave
      const decided = new LeaveTransaction().with({ leaveTxnID, lastModifiedOn, status, remarks })
      const options = { remote: true, action: true, saving: this.saving, countsByItself: true } as const
      const answer = await request('HR', 'LEAVE_APPROVAL_ACTION', { LEAVE_TRANSACTION: decided }, options)
      if (!answer.ok) return
      showToast(answer.message, 3000)
      this.goBack()
    })
  }
}
