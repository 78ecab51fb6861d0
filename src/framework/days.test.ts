import { afterEach, expect, test, vi } from 'vitest'
import { openSqlite } from '../platform/sqlite-node.ts'
import { Database } from './database.ts'
import { dayOf, formatDate } from './dates.ts'
import {
  addDays,
  addMonths,
  daysBetween,
  getDatesBetween,
  getDayNameOfDate,
  getFirstDateOfMonth,
  getLastDateOfMonth,
  getLastThreeMonths,
  getOrdinalSuffix,
  within,
} from './days.ts'
import { dayText, sql } from './sql.ts'

afterEach(() => void vi.unstubAllEnvs())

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
})

test('names of days and numbers', () => {
  expect([undefined, day('2024-03-01')].map(date => getDayNameOfDate(date))).toEqual(['Sunday', 'Friday'])
  expect([1, 2, 3, 4, 10, 11, 12, 13, 21, 22, 23, 30].map(getOrdinalSuffix).join()).toBe(
    'st,nd,rd,th,th,th,th,th,st,nd,rd,th',
  )
})

const zones = ['UTC', 'Asia/Kolkata', 'Europe/Berlin', 'America/New_York', 'America/Sao_Paulo']
/** The changes to and from summer time, one of which left out midnight in São Paulo, and a birthday. */
const storedDays = ['2026-12-25', '2026-03-29', '2026-10-25', '2026-03-08', '2026-11-01', '2018-11-04', '1954-02-28']

test.each(zones)('a phone in %s knows the days that were stored anywhere, and its own moments', async zone => {
  const db = new Database(await openSqlite())
  const at = (place: string, time: string): Date => {
    vi.stubEnv('TZ', place)
    return new Date(time)
  }
  const own = ['T15:07:12', 'T23:59:59.999'].map(time => [zone, time])
  for (const text of storedDays)
    for (const [writer = '', time = ''] of [...zones.map(place => [place, 'T00:00']), ...own]) {
      const stored = at(writer, text + time)
      const here = at(zone, `${text}T00:00`)
      expect(formatDate(dayOf(stored), 'yyyy-MM-dd'), writer + time).toBe(text)
      const found = [-1, 0, 1].map(step => within('day', addDays(here, step)))
      const [row] = await db.rows(sql`select ${found[0]} as before, ${found[1]} as same, ${found[2]} as after,
        ${dayText('day')} as text
        from (select ${stored} as day)`)
      expect(row, `${text}${time} in ${writer}`).toEqual({ before: 0, same: 1, after: 0, text })
    }
})
