import { getClaimBatchId } from '../../../business/claims/claim-batch.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { DailyExpenseMasterData, ExpenseCostDetails, ExpenseTAParameter } from '../../../records/expenses.ts'
import { EmployeeAttendance } from '../../../records/people.ts'
import { currentAccountManager, getEmployeeDetailList } from '../../../shell/employee.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { type RequestOptions, request } from '../../../shell/request.ts'
import { type OfferedHead, offeredHead } from '../claimed-heads.ts'
import type { Choice, ClaimDay } from './claim-form.ts'

/** What can be claimed for the day, in the answer to a calculation. */
export const headsIn = (answer: FrameworkContext, list = 'EXPENSE_HEADERS_DETAILS_WITH_CAL'): OfferedHead[] =>
  answer.list(ExpenseCostDetails, list).map(offeredHead)

/** The day as all requests of its claim carry it. */
export function dayRecord({ date, attendance }: ClaimDay): EmployeeAttendance {
  const employeeCode = loginSession.sessionEmployeeCode
  const { typeOfWork, status } = attendance
  return new EmployeeAttendance()
    .with({ employeeCode, workDate: date, typeOfWork, status })
    .setPropertyValue('CLAIM_BATCH_ID', getClaimBatchId(date, employeeCode))
}

/** Asks for a calculation; undefined when there is none, and the user has been told. */
export async function calculate(
  service: 'EXPENSE_CLAIMS_GO_SERVICE' | 'EXPENSE_GET_SELECTED_STATION_DETAILS',
  day: ClaimDay,
  { travelMode, station }: Choice,
  data: Record<string, unknown>,
  options: RequestOptions = {},
) {
  const asked = {
    EMPLOYEE_ATTENDANCE_INPUT: dayRecord(day),
    ROLE_CODE: new ExpenseTAParameter().with({ roleCode: loginSession.sessionRoleCode }),
    ACC_MANAGER: currentAccountManager,
    TRAVEL_MODE: new DailyExpenseMasterData().with({ travelMode: travelMode?.code, travelStation: station?.code }),
    SELECTED_STATION: station ?? undefined,
    ...data,
  }
  const answer = await request('EXPENSE', service, asked, {
    ...options,
    lists: { ACC_MANAGER_TEAM: getEmployeeDetailList(), ...options.lists },
  })
  return answer.ok ? answer : undefined
}

/** Names the day's draft, if there is one: nobody could finish it once the day is claimed. */
export function refuseOpenCall(answer: FrameworkContext): string {
  const open = answer.output(CallManagerData, 'EVENT_LIST_NEW')
  return open ? `Please  Execute ${open.partyName} Customer call` : ''
}

/** The heads that are claimed once a month. */
export async function loadMonthlyHeads(
  day: ClaimDay,
  station: ListValue | undefined,
): Promise<OfferedHead[] | undefined> {
  const record = dayRecord(day)
  const rule = new ExpenseCostDetails().with({
    roleCode: loginSession.sessionRoleCode,
    effectiveFrom: day.date,
    travelStation: station?.code,
  })
  const answer = await request('EXPENSE', 'EXPENSE_GET_MONTHLY_DATA', {
    ATTENDANCE_DATE: record,
    EMPLOYEE_ATTENDANCE_INPUT: record,
    ROLE_CODE: rule,
    SEARCH_EXPENSECOST_DATA: rule,
  })
  return answer.ok ? headsIn(answer, 'MONTHLY_EXPENSE_DATA') : undefined
}
