/** How many days a month has; months count from 0 everywhere here. */
export const daysInMonth = (year: number, month: number): number => new Date(year, month + 1, 0).getDate()

/** The weeks of a month, Sunday to Saturday, with the day numbers; null stands outside the month. */
export function monthCells(year: number, month: number): (number | null)[][] {
  const first = new Date(year, month, 1).getDay()
  const length = daysInMonth(year, month)
  return Array.from({ length: Math.ceil((first + length) / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, column) => {
      const day = week * 7 + column - first + 1
      return day < 1 || day > length ? null : day
    }),
  )
}

/** In which of those weeks the date lies, from 1. */
export const getWeekOfMonth = (date: Date): number =>
  Math.ceil((new Date(date.getFullYear(), date.getMonth(), 1).getDay() + date.getDate()) / 7)

/** The first and the last day number of the date's week within its month. */
export function weekDays(date: Date): [first: number, last: number] {
  const sunday = date.getDate() - date.getDay()
  return [Math.max(1, sunday), Math.min(daysInMonth(date.getFullYear(), date.getMonth()), sunday + 6)]
}

/** The first day of the week after the date's, or of the one before. Weeks begin and end with their month. */
export function stepWeek(date: Date, by: 1 | -1): Date {
  const [first, last] = weekDays(date)
  const year = date.getFullYear()
  const month = date.getMonth()
  if (by > 0) return new Date(year, month, last + 1)
  const before = new Date(year, month, first - 1)
  return new Date(before.getFullYear(), before.getMonth(), weekDays(before)[0])
}

/** Day 1 of the month that lies `months` after the date's month, or before it. */
export const stepMonth = (date: Date, months: number): Date => new Date(date.getFullYear(), date.getMonth() + months, 1)
