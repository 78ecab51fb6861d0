import { formatDate, toStartOfDay } from './dates.ts'
import { daysInMonth, stepMonth } from './month-grid.ts'
import { type Sql, since, sql, until } from './sql.ts'

const monthNames = Array.from({ length: 12 }, (_, month) => formatDate(new Date(2000, month, 1), 'MMMM'))
const dayNames = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']

export const getToday = (): Date => toStartOfDay(new Date())

/** The end that rows without an end carry. Dates are compared as texts too, so that it has as many digits as today. */
export const getOpenEndDate = (): Date => new Date(2099, 11, 31)

/** The end of a report's range when none is given: all of today counts. */
export function getDefaultToDate(now = new Date()): Date {
  return new Date(now.getFullYear(), now.getMonth(), now.getDate(), 23, 59, 59, 999)
}

export function addDays(date: Date, days: number): Date {
  const moved = new Date(date)
  moved.setDate(moved.getDate() + days)
  return moved
}

/** The same day of another month, or that month's last day. */
export function addMonths(months: number, date: Date): Date {
  const moved = new Date(date)
  const year = date.getFullYear()
  const month = date.getMonth() + months
  moved.setFullYear(year, month, Math.min(date.getDate(), daysInMonth(year, month)))
  return moved
}

/** Days from the second date to the first, so that the later one comes first. Days of 23 or 25 hours count as one. */
export function daysBetween(later: Date, earlier: Date): number {
  return Math.round((toStartOfDay(later).getTime() - toStartOfDay(earlier).getTime()) / 86_400_000)
}

export const getFirstDateOfMonth = (date: Date): Date => stepMonth(date, 0)
export const getLastDateOfMonth = (date: Date): Date => addDays(stepMonth(date, 1), -1)

/** All days from the start to the end, both included. */
export const getDatesBetween = (start: Date, end: Date): Date[] =>
  Array.from({ length: Math.max(0, daysBetween(end, start) + 1) }, (_, i) => addDays(toStartOfDay(start), i))

export const getMonthYearText = (date: Date): string => formatDate(date, 'MMM-yyyy')
export const getMonthNameOfIndex = (month: number): string => monthNames[month] ?? ''
export const getDayNameOfWeekday = (day: number): string => dayNames[day] ?? ''
export const getDayNameOfDate = (date?: Date): string => getDayNameOfWeekday(date?.getDay() ?? 0)

/** What is written after the day's number: 1st, 2nd, 3rd, 11th. */
export function getOrdinalSuffix(day: number): string {
  if (day > 10 && day < 14) return 'th'
  return ['th', 'st', 'nd', 'rd'][day % 10] ?? 'th'
}

/** The first days of this month and of those before it, the latest first. */
const recentMonths = (count: number, now: Date): Date[] => Array.from({ length: count }, (_, i) => stepMonth(now, -i))

export const getLastThreeMonths = (now = new Date()): Date[] => recentMonths(3, now)
export const getDashboardMonthList = (now = new Date()): Date[] => recentMonths(12, now)

/** The column's day is one from the first to the last. */
export const within = (column: string, first: Date, last = first): Sql =>
  sql`(${since(column, toStartOfDay(first))} and ${until(column, last)})`

export const inMonth = (column: string, day: Date): Sql =>
  within(column, getFirstDateOfMonth(day), getLastDateOfMonth(day))
