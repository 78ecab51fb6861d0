import { addDays } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { people } from './people.ts'
import { isWorkday, workdays } from './places.ts'

/** Whether the day has begun for the employee; Ravi is still to mark today. */
export const isMarked = (day: Date, code: string, today: Date): boolean =>
  day < today || (day <= today && code !== 'E2')

const kinds: Record<string, string> = { lt001: 'Casual Leave', lt002: 'Sick Leave', lt003: 'Earned Leave' }

/** The leaves of the representatives: how many months from now, which working day, and the answer. */
const leaves = table(
  'employee month day days type status reason',
  `
  E1  -1  6   2  lt002  rts002  Fever
  E1  1   9   1  lt001  rts002  Family function
  E1  1   14  1  lt001  rts001  Personal work
  E2  0   3   1  lt001  rts002  Personal work
  E2  1   11  2  lt003  rts001  Journey home`,
)

const leavesOf = (today: Date) =>
  leaves.map(leave => {
    const startDate = workdays(today, +leave.month)[+leave.day - 1] ?? today
    return { ...leave, startDate, endDate: addDays(startDate, +leave.days - 1) }
  })

/** Whether the representative has the day off; nobody is away on the day on which the firm is made. */
export const isAway = (employee: string, day: Date, today: Date): boolean =>
  day.getTime() !== today.getTime() &&
  leavesOf(today).some(l => l.employee === employee && l.startDate <= day && day <= l.endDate)

export const rows: Area = (today, isNew) => {
  const reported = [...(isNew ? [-2, -1, 0].flatMap(months => workdays(today, months)) : []), today]
  return {
    hr_employee_attendance: people.flatMap(({ code }) =>
      reported
        .filter(day => isMarked(day, code, today) && !isAway(code, day, today))
        .map(workDate => ({
          employeeCode: code,
          workDate,
          attendance: workDate,
          typeOfWork: 'Field Working Day',
          isWorkingHoliday: String(!isWorkday(workDate)),
          status: 'AT01',
          createdOn: workDate,
        })),
    ),
    hr_leave_transaction: leavesOf(today).map(({ employee, type, status, days, reason, startDate, endDate }) => ({
      leaveTxnID: `LV${startDate.getFullYear()}${startDate.getMonth() + 1}-${startDate.getDate()}${employee}`,
      employeeCode: employee,
      leaveType: type,
      leavePeriod: +days,
      lopInDays: 0,
      status,
      leaveDescription: kinds[type],
      description: reason,
      startDate,
      endDate,
      requestedOn: new Date(Math.min(+addDays(startDate, -5), +today)),
    })),
    hr_leave_balance: people.flatMap(({ code }) =>
      ['lt001', 'lt002', 'lt003'].map((leaveType, i) => ({
        id: `${today.getFullYear()}-${code}-${leaveType}`,
        employeeCode: code,
        leaveType,
        numberOfDays: 12 + i * 3,
        leaveTaken: 2,
        balanceLeave: 10 + i * 3,
        startDate: new Date(today.getFullYear(), 0, 1),
        endDate: new Date(today.getFullYear(), 11, 31),
      })),
    ),
  }
}
