import { toStartOfDay } from '../../framework/dates.ts'
import { addDays, getDatesBetween, getToday } from '../../framework/days.ts'
import { AttendanceApproval } from '../../records/people.ts'
import { type DaysOff, dayOff } from '../calendar/days-off.ts'

/** A day after the last marked attendance. */
export interface MissedDay {
  date: Date
  isWorkday: boolean
}

/** The days after the last marked one, with today. */
export const missedDays = (lastMarked: Date | undefined, today: Date, off: DaysOff): MissedDay[] =>
  lastMarked
    ? getDatesBetween(addDays(lastMarked, 1), today).map(date => ({ date, isWorkday: !dayOff(date, off) }))
    : []

const countWorkdays = (days: readonly MissedDay[]): number => days.filter(({ isWorkday }) => isWorkday).length

/** Whether more working days were missed than `allowed`, and the manager hasn't opened them for today. */
export function isAttendanceLocked(
  missed: readonly MissedDay[],
  allowed: string | undefined,
  lock: AttendanceApproval | undefined,
  today: Date,
): boolean {
  const most = Number.parseInt(allowed ?? '', 10) || 0
  if (most <= 0 || countWorkdays(missed) <= most) return false
  const { reporttoStatus, toDate, validTo } = lock ?? {}
  return !(reporttoStatus === 'rts002' && toDate && toStartOfDay(toDate) >= today && validTo && validTo >= today)
}

/** Whether the time is over in which the manager had opened the days. */
export const hasRunOut = ({ reporttoStatus, validTo }: AttendanceApproval, today: Date): boolean =>
  reporttoStatus === 'rts002' && !!validTo && validTo < today

/** Why a request doesn't open its days; undefined when it does. */
export function refusalOf(request: AttendanceApproval, today: Date): string | undefined {
  if (request.reporttoStatus === 'rts001') return 'Attendance Lock request already sent'
  if (request.reporttoStatus === 'rts003') return 'Your request cancelled by the Manager. Please contact admin'
  return hasRunOut(request, today) ? 'Access Time has been Expired. Please contact admin' : undefined
}

/** One request for each missed working day; the server is told of the days between them by their place. */
export const requestEachDay = (missed: readonly MissedDay[], request: () => AttendanceApproval): AttendanceApproval[] =>
  missed.map(({ date, isWorkday }, i) =>
    isWorkday
      ? request().with({ fromDate: date, toDate: date, totalDays: 1 })
      : new AttendanceApproval().setPropertyValue(`Weekend${i}`, 'true'),
  )

/** One request from the first missed working day until today. */
export const requestPeriod = (missed: readonly MissedDay[], request: AttendanceApproval): AttendanceApproval =>
  request.with({
    fromDate: missed.find(({ isWorkday }) => isWorkday)?.date,
    toDate: getToday(),
    totalDays: countWorkdays(missed),
  })
