import './attendance-screen.css'
import { EmployeeAttendance } from '../../../records/people.ts'
import { request } from '../../../shell/request.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { RowPanel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

/** Has the firm mail the attendance of a day. */
export class AttendanceSendReportScreen extends PageContainer {
  readonly #form = new Form<EmployeeAttendance>([
    {
      kind: 'date',
      key: 'workDate',
      hint: 'Date',
      missing: 'Please select a date',
      check: date => (date > new Date() ? 'Please select current date /past date' : undefined),
    },
  ])

  constructor() {
    super('Send_Report')
    this.head('Attendance Send Report')
    const button = new MobileButton('Send', () => this.#send())
    this.setPageContent(new RowPanel('send-report').add(this.#form, button))
  }

  async #send(): Promise<void> {
    if (this.#form.fault()) return
    const day = this.#form.read(new EmployeeAttendance())
    const options = { remote: true, saving: this.saving }
    const answer = await request('HR', 'SEND_ATTENDANCE_REPORT', { SELECTED_DETAILS: day }, options)
    if (answer.ok && day.workDate)
      showToast(`The attendance report of ${formatWidgetDate(day.workDate)} was sent.`, 3000)
  }
}
