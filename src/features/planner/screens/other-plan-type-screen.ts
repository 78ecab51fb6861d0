import { formatDate } from '../../../framework/dates.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { Event } from '../../../records/calendar.ts'
import { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { askPlanner, monthOf, type PlannerHost } from './planner-host.ts'

/** Plans something other than visits, such as a meeting, under one of the titles that its kind offers. */
export class CallPlannerOtherPlanTypeScreen extends PageContainer {
  readonly #host: PlannerHost
  readonly #type: ListValue
  readonly #titles: readonly ListValue[]
  readonly #form = new Form<Event>([
    { kind: 'text', key: 'title', label: 'Plan Type' },
    {
      kind: 'choice',
      key: 'subject',
      label: 'Plan Title *',
      missing: 'Please enter Title field',
      shows: 'description',
      keeps: 'code',
    },
    { kind: 'lines', key: 'remarks', label: 'Remarks' },
  ])

  constructor(host: PlannerHost, type: ListValue, titles: readonly ListValue[]) {
    super('CallPlannerOtherPlanTypeScreen')
    this.#host = host
    this.#type = type
    this.#titles = titles
    this.head(formatDate(host.selectedDate, 'dd-MMM-yyyy'), [['resources/images/save.png', 'Save', () => this.#save()]])
    this.#form.offer('subject', titles)
    this.#form.fill(new Event().with({ title: type.description }))
    this.#form.enableField('title', false)
    this.setPageContent(this.#form)
  }

  #save(): Promise<void> {
    return this.once(async () => {
      const fault = this.#form.fault()
      if (fault) return showToast(fault, 4000)
      const { subject, remarks } = this.#form.read(new Event())
      const { selectedDate: startDate, currentEmployee } = this.#host
      const { accountManagerCode, employeeCode, employeeName } = currentEmployee
      const data = {
        OTHER_TYPE_PLAN_SAVE_INPUT: new CallPlanningMappingData().with({
          accountManagerCode,
          accountManagerName: this.#type.code,
          startDate,
          attendeeID: accountManagerCode,
          attendeeType: 'Employee',
          attendeeCode: employeeCode,
          attendeeName: employeeName,
          registrationNo: remarks,
        }),
        SELECTED_DOMAIN: this.#type,
        SELECTED_REMARKS: this.#titles.find(({ code }) => code === subject),
        PROCESS_STATUS_INPUT: monthOf(currentEmployee, startDate),
        CURRENT_EMPLOYEE_DETAIL: currentEmployee,
      }
      const options = { saving: this.saving, countsByItself: true }
      const answer = await askPlanner('OHTER_PLAN_TYPE_INSERT_SERVICE', data, options)
      if (answer.ok) this.goBack()
    })
  }
}
