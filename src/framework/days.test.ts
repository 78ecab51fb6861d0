import { expect, test } from 'vitest'
import { formatDate } from './dates.ts'
import {
  addDays,
  addMonths,
  daysBetween,
  getClaimBatchId,
  getDatesBetween,
  getDayNameOfDate,
  getFirstDateOfMonth,
  getLastDateOfMonth,
  getLastThreeMonths,
  getOrdinalSuffix,
  getSecondarySalesMonths,
} from './days.ts'

const day = (text: string) => new Date(`${text}T15:30`)
const shown = (date: Date) => formatDate(date, 'yyyy-MM-dd HH:mm')
const month = (date: Date) => formatDate(date, 'yyyy-MM')

test.each([
  [-1, '2024-03-31', '2024-02-29 15:30'],
  [-3, '2024-02-15', '2023-11-15 15:30'],
  [12, '2024-02-29', '2025-02-28 15:30'],
  [10, '2023-12-31', '2024-10-31 15:30'],
])('%i months from %s', (months, from, to) => expect(shown(addMonths(months, day(from)))).toBe(to))

test('days are counted by the calendar, whatever the hour and the clock change', () => {
  expect(daysBetween(new Date(2024, 2, 31, 1), new Date(2024, 2, 30, 23))).toBe(1)
  expect(daysBetween(day('2024-11-05'), day('2024-03-01'))).toBe(249)
  expect(daysBetween(day('2024-03-01'), day('2024-03-02'))).toBe(-1)
  expect(shown(addDays(day('2024-12-31'), 1))).toBe('2025-01-01 15:30')
  expect(getDatesBetween(day('2024-02-28'), new Date(2024, 2, 1)).map(shown)).toEqual([
    '2024-02-28 00:00',
    '2024-02-29 00:00',
    '2024-03-01 00:00',
  ])
  expect(getDatesBetween(day('2024-03-02'), day('2024-03-01'))).toEqual([])
})

test('months', () => {
  expect([getFirstDateOfMonth, getLastDateOfMonth].map(of => shown(of(day('2024-02-10'))))).toEqual([
    '2024-02-01 00:00',
    '2024-02-29 00:00',
  ])
  expect(getLastThreeMonths(day('2024-01-31')).map(month)).toEqual(['2024-01', '2023-12', '2023-11'])
  expect(getSecondarySalesMonths(day('2024-01-14')).map(month)).not.toContain('2024-02')
  expect(getSecondarySalesMonths(day('2024-01-15')).map(month)).toContain('2024-02')
  expect(getClaimBatchId(day('2024-01-01'), 'E1')).toBe(getClaimBatchId(day('2024-01-31'), 'E1'))
  expect(getClaimBatchId(day('2024-01-01'), 'E1')).not.toBe(getClaimBatchId(day('2023-01-01'), 'E1'))
})

test('names of days and numbers', () => {
  expect([undefined, day('2024-03-01')].map(date => getDayNameOfDate(date))).toEqual(['Sunday', 'Friday'])
  expect([1, 2, 3, 4, 10, 11, 12, 13, 21, 22, 23, 30].map(getOrdinalSuffix).join()).toBe(
    'st,nd,rd,th,th,th,th,th,st,nd,rd,th',
  )
})
