import { isSameDay, toStartOfDay } from '../../framework/dates.ts'
import { addDays, getDatesBetween, getLastDateOfMonth } from '../../framework/days.ts'
import { stepMonth } from '../../framework/month-grid.ts'
import { LeaveTransaction, type LocationCalender } from '../../records/people.ts'

/** What keeps an employee from working in a month. */
export interface DaysOff {
  calendar?: LocationCalender | undefined
  holidays: readonly LeaveTransaction[]
  leaves: readonly LeaveTransaction[]
}

const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'] as const

export function isWeekOffDay(weekday: number, calendar: LocationCalender | undefined): boolean {
  const name = weekdays[weekday]
  return Boolean(name && calendar?.[name])
}

const covers =
  (day: Date) =>
  ({ startDate, endDate = startDate }: LeaveTransaction): boolean =>
    Boolean(startDate && endDate && toStartOfDay(startDate) <= day && day <= endDate)

/** The week-end, holiday or leave of a day, looked for in this order; undefined for a working day. */
export function dayOff(date: Date, { calendar, holidays, leaves }: DaysOff): LeaveTransaction | undefined {
  const day = toStartOfDay(date)
  if (isWeekOffDay(day.getDay(), calendar))
    return new LeaveTransaction().with({ leaveType: 'Week End', leaveDescription: 'Week End', startDate: day })
  return holidays.find(covers(day)) ?? leaves.find(covers(day))
}

/** The first day to report, worked or not: the one after the last attendance, or the day of joining. */
export const firstUnmarkedDay = (lastMarked: Date | undefined, joined: Date | undefined): Date | undefined =>
  lastMarked ? addDays(toStartOfDay(lastMarked), 1) : joined && toStartOfDay(joined)

/** The first working day from the date to the end of its month. */
export const firstWorkingDay = (from: Date, off: DaysOff): Date | undefined =>
  getDatesBetween(from, getLastDateOfMonth(from)).find(day => !dayOff(day, off))

/** The day that is selected when the calendar moves by months: today where the firm wants it so, else the first. */
export function dayInNewMonth(date: Date, months: number, todayIsActive: boolean, today: Date): Date {
  const first = stepMonth(date, months)
  return todayIsActive && isSameDay(stepMonth(today, 0), first) ? today : first
}
