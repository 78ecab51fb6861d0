import { getToday } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { EventActivity } from '../../../records/meetings.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { currentAccountManager } from '../../../shell/employee.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { Form, type FormField } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { tell } from '../../../toolkit/message-box.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { activityRequest } from '../activity-records.ts'
import { askServer } from '../activity-requests.ts'
import { creationFaults } from '../activity-rules.ts'
import { EmployeeSearchScreen } from './employee-search-screen.ts'

/** What an activity begins with. */
const resolution = 'ACTIVITY_RESOLUTION101'
const status = 'ACTIVITY_STATUS101'

/** The user raises an activity and assigns it to a colleague. Until the lists are there the page has only its header. */
export class ActivityCreationScreen extends PageContainer {
  readonly #raiser = new EmployeeDetail().with({
    employeeCode: loginSession.sessionEmployeeCode,
    employeeName: loginSession.sessionUserName,
    roleCode: loginSession.sessionRoleCode,
    accountManagerCode: currentAccountManager.accountManagerCode,
  })
  #form: Form<EventActivity> | undefined
  #employees: readonly EmployeeDetail[] = []
  #hasPriority = false

  constructor() {
    super('ACTIVITY_CREATION')
    this.head('Activity Creation')
    this.#load()
  }

  async #load(): Promise<void> {
    const answer = await askServer('GET_ACTIVITY_CREATION_DETAILS', { LOGIN_ACC: currentAccountManager })
    if (!answer.ok) return
    const [parameter] = answer.list(SystemParameterData, 'SYSTEM_PARAMTER_LIST')
    this.#hasPriority = is(parameter?.value, 'true')
    const listed = { shows: 'description', keeps: 'code' }
    const priority: FormField<EventActivity> = { kind: 'choice', key: 'priority', label: 'Priority *', ...listed }
    const form = new Form<EventActivity>([
      { kind: 'text', key: 'activitytitle', label: 'Activity Title*' },
      ...(this.#hasPriority ? [priority] : []),
      {
        kind: 'choice',
        key: 'assignto',
        label: 'Assign To *',
        shows: 'employeeNameAndRoleName',
        keeps: 'employeeCode',
        find: () => this.#findAssignee(),
      },
      { kind: 'choice', key: 'raisedby', label: 'Raised By *', shows: 'employeeName', keeps: 'employeeCode' },
      { kind: 'date', key: 'targetdate', label: 'Target Date *' },
      { kind: 'choice', key: 'resolution', label: 'Resolution *', ...listed },
      { kind: 'choice', key: 'status', label: 'Status *', ...listed },
    ])
    this.#form = form
    this.#employees = answer.list(EmployeeDetail, 'EMPLOYEE_DETAIL_LIST')
    form.offer('assignto', this.#employees)
    form.offer('raisedby', [this.#raiser])
    for (const key of ['priority', 'resolution', 'status'] as const)
      form.offer(key, answer.list(ListValue, `MOM_ACTIVITY_${key.toUpperCase()}_OUTPUT_LIST`))
    for (const key of ['raisedby', 'resolution', 'status'] as const) form.enableField(key, false)
    this.clearForm()
    this.showTools([
      ['resources/images/save.png', 'Save', () => this.save()],
      ['resources/images/clear.png', 'Clear', () => this.clearForm()],
    ])
    this.setPageContent(form)
  }

  clearForm(): void {
    this.saving = newPrefixedRecordId('')
    const raisedby = this.#raiser.employeeCode
    this.#form?.fill(new EventActivity().with({ raisedby, targetdate: getToday(), resolution, status }))
  }

  save(): Promise<void> {
    return this.once(async () => {
      const entered = this.#form?.read(new EventActivity())
      if (!entered) return
      const faults = creationFaults(entered, this.#hasPriority, getToday())
      if (faults.length) return tell(faults.join('\n'))
      const assignee = this.#employees.find(({ employeeCode }) => employeeCode === entered.assignto)
      if (!assignee) return
      const { data, lists } = activityRequest(entered.with({ resolution, status }), assignee, this.#raiser)
      const answer = await askServer('ActivityInsertService', data, { lists, saving: this.saving })
      if (!answer.ok) return
      showToast('The activity is raised.', 2000)
      this.goBack()
    })
  }

  #findAssignee(): void {
    const { assignto } = this.#form?.read(new EventActivity()) ?? {}
    const done = ([found]: EmployeeDetail[]): void => {
      if (!found?.employeeCode) return
      this.#employees = [found, ...this.#employees.filter(({ employeeCode }) => employeeCode !== found.employeeCode)]
      this.#form?.offer('assignto', this.#employees)
      this.#form?.fillField('assignto', found.employeeCode)
    }
    pageNavigator.openPage(new EmployeeSearchScreen({ purpose: 'ASSIGNTO', chosen: [assignto], done }))
  }
}
