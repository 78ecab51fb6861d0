import type { FrameworkContext } from '../../../framework/context.ts'
import { CallPlanDetail } from '../../../records/calls.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { type RequestOptions, request } from '../../../shell/request.ts'
import { tell } from '../../../toolkit/message-box.ts'

/** What both planners tell the pages that they open. */
export interface PlannerHost {
  readonly selectedDate: Date
  /** Whose plan is shown, under the real name. */
  readonly currentEmployee: EmployeeDetail
}

export const isOwn = ({ accountManagerCode = '' }: EmployeeDetail): boolean =>
  accountManagerCode.toLowerCase() === getLoggedInEmployee().accountManagerCode?.toLowerCase()

/** Lists call the user "Self". */
export const underRealName = (employee: EmployeeDetail): EmployeeDetail =>
  isOwn(employee) ? getLoggedInEmployee() : employee

export const askPlanner = (
  service: string,
  data: Record<string, unknown> = {},
  options?: RequestOptions,
): Promise<FrameworkContext> => request('CRM', service, data, options)

/** The month of the day, by which an employee's plan is found. */
export const monthOf = ({ accountManagerCode, employeeCode }: EmployeeDetail, day: Date): CallPlanDetail =>
  new CallPlanDetail().with({
    accountManagerCode,
    employeeCode,
    month: day.getMonth() + 1,
    year: day.getFullYear(),
  })

/** Tells what an answer says beside its outcome, such as who could not be planned. */
export async function tellMessages({ returnStatus }: FrameworkContext): Promise<void> {
  for (const { message } of returnStatus.messages) if (message) await tell(message.trim())
}
