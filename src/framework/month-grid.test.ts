import { expect, test } from 'vitest'
import { daysInMonth, getWeekOfMonth, monthCells, stepMonth, stepWeek, weekDays } from './month-grid.ts'

const day = (text: string) => new Date(`${text}T12:00`)

test.each([
  // a month, its weeks' last days
  ['2024-03-15', [2, 9, 16, 23, 30, 31]],
  ['2015-02-01', [7, 14, 21, 28]],
  ['2024-02-29', [3, 10, 17, 24, 29]],
  ['2022-10-31', [1, 8, 15, 22, 29, 31]],
])('weeks of %s end on Saturdays and with the month', (date, ends) => {
  const month = day(date)
  const weeks = monthCells(month.getFullYear(), month.getMonth())
  expect(weeks.map(week => Math.max(...week.map(Number)))).toEqual(ends)
  expect(weeks.flat().filter(Boolean)).toEqual(Array.from({ length: ends.at(-1) as number }, (_, i) => i + 1))
})

test('a day stands under its weekday', () => {
  expect(monthCells(2022, 9)[0]).toEqual([null, null, null, null, null, null, 1])
  expect(monthCells(2022, 9)[1]?.[0]).toBe(2)
})

test.each([
  ['2024-03-01', 1, [1, 2]],
  ['2024-03-02', 1, [1, 2]],
  ['2024-03-03', 2, [3, 9]],
  ['2024-03-31', 6, [31, 31]],
  ['2015-02-28', 4, [22, 28]],
])('%s lies in week %i', (date, week, days) => {
  expect(getWeekOfMonth(day(date))).toBe(week)
  expect(weekDays(day(date))).toEqual(days)
})

test('month lengths follow the leap years', () => {
  expect([2000, 2023, 2024, 2100].map(year => daysInMonth(year, 1))).toEqual([29, 28, 29, 28])
})

test.each([
  ['2024-01-31', 1, 2024, 1],
  ['2024-12-31', 1, 2025, 0],
  ['2024-01-31', -1, 2023, 11],
  ['2024-05-31', -12, 2023, 4],
])('%s moved by %i months', (date, months, year, month) => {
  expect(stepMonth(day(date), months)).toEqual(new Date(year, month, 1))
})

test.each([
  ['a whole week', new Date(2025, 0, 6), new Date(2025, 0, 12)],
  ['the last week of a year', new Date(2025, 11, 28), new Date(2026, 0, 1)],
  ['a first week of one day', new Date(2025, 1, 1), new Date(2025, 1, 2)],
  ['a sixth week', new Date(2025, 7, 24), new Date(2025, 7, 31)],
  ['after a sixth week', new Date(2025, 7, 31), new Date(2025, 8, 1)],
  ['after a month of four weeks', new Date(2026, 1, 22), new Date(2026, 2, 1)],
])('weeks are stepped through in both ways: %s', (_, date, next) => {
  expect(stepWeek(date, 1)).toEqual(next)
  expect(stepWeek(stepWeek(date, 1), -1)).toEqual(new Date(date.getFullYear(), date.getMonth(), weekDays(date)[0]))
})
