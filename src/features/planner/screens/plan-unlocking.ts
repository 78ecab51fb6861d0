import { getMonthNameOfIndex, getToday } from '../../../framework/days.ts'
import { CallPlannerLockData, CallPlanningLockConfig } from '../../../records/call-planning.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { lockState, type PlanLock } from '../plan-lock.ts'
import { askPlanner, type PlannerHost } from './planner-host.ts'

type Closed = Exclude<ReturnType<typeof lockState>, 'open'>

const waiting = 'Call Planner UnLock Request Is Waiting For Approval'

/** Keeps changes out of months whose time for planning is over, unless the manager unlocks them. */
export class PlanUnlocking {
  readonly #isOn = parameters.isOn('CALL_PLANNER', 'PREVIOUS_MONTH_LOCK', 'REQUIRED')
  readonly #host: PlannerHost
  /** The months for which a request was sent from here, by employee. */
  readonly #sent = new Set<string>()

  constructor(host: PlannerHost) {
    this.#host = host
  }

  /** Whether the day's plan may be changed, or only be looked at; undefined when neither goes. Tells the user why. */
  async enter(viewable: readonly Closed[] = []): Promise<'change' | 'view' | undefined> {
    const { selectedDate, currentEmployee } = this.#host
    const state = this.#isOn ? lockState(selectedDate, getToday(), await this.#read()) : 'open'
    if (state === 'open') return 'change'
    if (state === 'waiting') showToast(waiting, 5000)
    else if (state === 'rejected')
      showToast('Call Planner UnLock Request Has Been Rejected..Kindly Contact Your Manager', 5000)
    else if (
      await ask(`The planning of ${this.#month.join(' ')} is over. Do you want to ask your manager to unlock it?`)
    )
      await this.#requestUnlock(currentEmployee)
    return viewable.includes(state) ? 'view' : undefined
  }

  get #month(): [name: string, year: number] {
    const { selectedDate } = this.#host
    return [getMonthNameOfIndex(selectedDate.getMonth()), selectedDate.getFullYear()]
  }

  get #key(): string {
    return [this.#host.currentEmployee.employeeCode, ...this.#month].join(' ')
  }

  async #read(): Promise<PlanLock> {
    const [month, year] = this.#month
    const { employeeCode: requestorCode } = this.#host.currentEmployee
    const asked = new CallPlannerLockData().with({ id: loginSession.sessionRoleCode, month, year, requestorCode })
    const answer = await askPlanner('CALL_PLAN_LOCK_SERVICE', { CALL_PLANNER_LOCK_INPUT_DATA: asked }, { quiet: true })
    return {
      config: answer.output(CallPlanningLockConfig, 'LOCK_CONFIG_DETAILS'),
      request: answer.list(CallPlannerLockData, 'QUERY_DATA_LIST')[0],
      requested: this.#sent.has(this.#key),
    }
  }

  async #requestUnlock({ employeeCode: requestorCode }: EmployeeDetail): Promise<void> {
    const [month, year] = this.#month
    const today = getToday()
    const asked = new CallPlannerLockData().with({
      requestorCode,
      month,
      year,
      status: 'PENDING',
      requestedDate: today,
      createdOn: today,
      createdBy: loginSession.sessionEmployeeCode,
    })
    const data = { CALL_PLANNER_LOCK_REQUEST_DATA: asked }
    const answer = await request('CALL_PLANNER', 'LOCK_REQUEST_ACTION', data, { remote: true, action: true })
    if (!answer.ok) return
    this.#sent.add(this.#key)
    showToast(waiting, 5000)
  }
}
