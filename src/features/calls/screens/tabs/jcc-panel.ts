import './tabs.css'
import { callMode, isDoctor, isReverseJoint } from '../../../../business/visits/call-state.ts'
import { partOf } from '../../../../business/visits/colleagues.ts'
import { PartnerList } from '../../../../business/visits/partner-list.ts'
import { is } from '../../../../framework/text.ts'
import type { CallManagerData } from '../../../../records/calls.ts'
import { EmployeeDetail } from '../../../../records/people.ts'
import { JCCInput, SurveyTransactionData } from '../../../../records/surveys.ts'
import { showAlert } from '../../../../shell/alert.ts'
import { request } from '../../../../shell/request.ts'
import { MobileImage } from '../../../../toolkit/image.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../../toolkit/panel.ts'
import type { CallTab, TabEntries, TabHost } from '../call-tab.ts'
import { SurveyList } from '../survey-list.ts'

/** Who takes part in the call, and what those who join it say about it. */
export class JccPanel extends Panel implements CallTab {
  readonly widget = this
  accompanied = false
  readonly #partners = new PartnerList()
  /** Whom the plan of the hospital visit has brought. */
  #ofHospital: EmployeeDetail[] = []
  readonly #survey: SurveyList | undefined

  constructor(call: CallManagerData) {
    super('call-list')
    const head = new RowPanel('section-title').add(new WidgetLabel('JCC'))
    if (is(call.addressOwnerId, 'true') && (!call.jccTabEnable || isReverseJoint(call)))
      head.add(new MobileImage('resources/images/plus.png', 'Add a colleague', () => this.#partners.askForAnother()))
    this.add(head, this.#partners)
    if (!isDoctor(call) || !call.jccTabEnable) return
    this.#survey = new SurveyList('No Active Jcc Survey')
    this.add(this.#survey)
  }

  async load(call: CallManagerData, { hospital, member }: TabHost): Promise<boolean> {
    const data = { BRAND_PROMOTION_DATA: call, HOSPITAL_CALL_MANAGER_DATA: hospital }
    const answer = await request('CALL_MANAGER', 'LOAD_JCC_SERVICE_DATA', data, { quiet: true })
    if (!answer.ok) return false
    const reverse = isReverseJoint(call)
    const employees = answer.list(EmployeeDetail, 'EMPLOYEE_PARENT_DATA')
    // Who has cancelled the visit to the hospital comes to its doctors and chemists only when ticked: `userId` names the visit.
    for (const employee of employees) {
      const { eventId, eventStatus } = partOf(employee)
      if (eventId === hospital?.eventId && is(eventStatus, 'not met')) employee.userId = undefined
    }
    // The user joins the visit of the team member, who may not be among those offered.
    const host = reverse ? member?.employeeCode : undefined
    if (host && !employees.some(({ employeeCode }) => employeeCode === host))
      employees.push(new EmployeeDetail().with({ employeeCode: host, employeeName: member?.employeeName }))
    const isDraft = callMode(call) === 'draft'
    const planned = isDraft ? [] : (call.jccPersonCode ?? '').toLowerCase().split(',')
    const isHost = ({ employeeCode }: EmployeeDetail): boolean => !!host && employeeCode === host
    const joined = employees.filter(employee => partOf(employee).eventId || isHost(employee))
    const isPlanned = (employee: EmployeeDetail): boolean => {
      const { eventId, typeOfEvent, isDrafted } = partOf(employee)
      if (!eventId || (isDraft && isDrafted)) return false
      return is(typeOfEvent, 'planned event') || planned.includes(employee.employeeCode?.toLowerCase() ?? '')
    }
    const isSure = (employee: EmployeeDetail): boolean => isHost(employee) || isPlanned(employee)
    this.accompanied = joined.some(isSure)
    this.#ofHospital = joined.filter(
      one => !call.jccTabEnable && isPlanned(one) && partOf(one).eventId === hospital?.eventId,
    )
    this.#partners.showPartners(employees, joined, employee => (!!call.jccTabEnable && !reverse) || isSure(employee))
    const questions = answer.list(SurveyTransactionData, 'JCC_QUESTION_LIST_DATA')
    this.#survey?.showSurvey({ questions, options: answer.list(SurveyTransactionData, 'JCC_ANSWER_LIST_DATA') })
    if (this.#survey && questions.length) showAlert('JccSurvey is available for the doctor')
    return true
  }

  getJccSurveyInputs(): JCCInput[] {
    return this.#survey?.answers().map(answer => new JCCInput().with(answer)) ?? []
  }

  entries(): TabEntries {
    const partners = [...this.#ofHospital, ...this.#partners.getSelectedPartners()]
    return { partners, arePartnersAll: true, jccAnswers: this.getJccSurveyInputs() }
  }

  get typed() {
    return { partners: this.#partners.typed, answers: this.#survey?.typed ?? [] }
  }

  set typed({ partners, answers }) {
    this.#partners.typed = partners
    if (this.#survey) this.#survey.typed = answers
  }
}
