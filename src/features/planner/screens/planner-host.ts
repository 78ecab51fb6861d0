import type { FrameworkContext } from '../../../framework/context.ts'
import { is } from '../../../framework/text.ts'
import { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { CallPlanDetail } from '../../../records/calls.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { getEmployeeDetailList, getLoggedInEmployee } from '../../../shell/employee.ts'
import { type RequestOptions, request } from '../../../shell/request.ts'
import { isUsers } from '../../../shell/team.ts'

/** What planners tell the pages that they open. */
export interface PlannerHost {
  readonly selectedDate: Date
  /** Whose plan is shown, under the real name. */
  readonly currentEmployee: EmployeeDetail
}

const isSameTerritory = ({ accountManagerCode = '' }: EmployeeDetail, other: EmployeeDetail): boolean =>
  is(accountManagerCode, other.accountManagerCode)

/** Whether it is the user's own plan. Who holds two territories plans the months of both. */
export const isOwn = (employee: EmployeeDetail): boolean =>
  [getLoggedInEmployee(), ...getEmployeeDetailList().filter(isUsers)].some(own => isSameTerritory(employee, own))

/** The employee as the firm knows him: lists call the user "Self". */
export const underRealName = (employee: EmployeeDetail): EmployeeDetail =>
  isSameTerritory(employee, getLoggedInEmployee()) ? getLoggedInEmployee() : employee

export const askPlanner = (
  service: string,
  data: Record<string, unknown> = {},
  options?: RequestOptions,
): Promise<FrameworkContext> => request('CRM', service, data, options)

export const askTradePlanner = (
  service: string,
  data: Record<string, unknown>,
  options?: RequestOptions,
): Promise<FrameworkContext> => request('FMCG', service, data, options)

/** Whose plan of which day is meant, as the trade's services want it. */
export function tradePlanOf({ currentEmployee, selectedDate: startDate }: PlannerHost): CallPlanningMappingData {
  const { accountManagerCode, divisionID: divisionCode, employeeCode, employeeName } = currentEmployee
  const whose = { accountManagerCode, divisionCode, employeeCode, employeeName }
  return new CallPlanningMappingData().with({ ...whose, startDate })
}

/** The month of the day, by which an employee's plan is found. */
export const monthOf = ({ accountManagerCode, employeeCode }: EmployeeDetail, day: Date): CallPlanDetail =>
  new CallPlanDetail().with({
    accountManagerCode,
    employeeCode,
    month: day.getMonth() + 1,
    year: day.getFullYear(),
  })
