import { toStartOfDay } from '../../framework/dates.ts'
import { daysBetween } from '../../framework/days.ts'
import type { LeaveTransaction } from '../../records/people.ts'

/** The days on which holidays fall, each once: two calendars can name the same one. */
export const holidayDates = (holidays: readonly LeaveTransaction[]): Date[] =>
  [...new Set(holidays.flatMap(({ startDate }) => (startDate ? toStartOfDay(startDate).getTime() : [])))].map(
    time => new Date(time),
  )

/** The days of a leave without its holidays; 0 when it ends before it begins. */
export const countDays = (from: Date, to: Date, holidays: readonly LeaveTransaction[] = []): number =>
  Math.max(0, daysBetween(to, from) + 1 - holidayDates(holidays).length)
