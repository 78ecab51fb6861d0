import { expect, test } from 'vitest'
import { ListValue } from '../../../framework/records/foundation.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { visitColor } from '../chart-looks.ts'
import { lastMet, metDaysAgo, metMonthsAgo } from '../coverage-filters.ts'
import { mergeDoctorCalls } from '../screens/doctor-call-report.ts'
import { percentageOf } from './coverage.ts'

const march = new Date(2026, 2, 20)
const met = (...dates: [number, number][]) =>
  dates.map(([month, day]) => ({ startDate: new Date(2026, month - 1, day) }))
const rows = [...met([3, 19], [3, 1], [2, 28], [2, 1], [1, 31], [1, 15]), { startDate: undefined }]
test.each<[string, typeof metDaysAgo, code: string, dataType: string, kept: number[]]>([
  ['all', metMonthsAgo, '0', 'false', [0, 1, 2, 3, 4, 5, 6]],
  ['before last month', metMonthsAgo, '30', 'false', [4, 5]],
  ['before the month before', metMonthsAgo, '60', 'false', []],
  ['days in the list of months', metMonthsAgo, '19', 'TRUE', [2, 3, 4, 5]],
  ['days', metDaysAgo, '1', 'false', [1, 2, 3, 4, 5]],
])('%s', (_, filter, code, dataType, kept) => {
  const shown = filter(rows, new ListValue().with({ code, dataType }), march)
  expect(shown.map(row => rows.indexOf(row))).toEqual(kept)
})

test('figures and texts', () => {
  expect([percentageOf(3, 8), percentageOf(1, 3), percentageOf(2, 0)].map(String)).toEqual([
    '37.50',
    '33.33',
    'undefined',
  ])
  expect([lastMet(new Date(2026, 2, 1)), lastMet(undefined)]).toEqual(['Last Met on 1st March', 'Not met yet'])
  const colors = [
    [0, 0],
    [2, 1],
    [2, 0],
    [2, 4],
    [4, 9],
  ].map(([plan = 0, visits = 0]) => visitColor(plan, visits))
  expect(colors).toEqual(['#A2FF96', '#FAFF6D', 'red', '#5BBA4F', undefined])
})

test('a doctor stands once with all brands, and with a status only from one record', () => {
  const call = (partyCode: string, brandName?: string) =>
    new CallManagerData().with({ partyCode, brandName, eventStatus: 'met' })
  const merged = mergeDoctorCalls([call('D1', 'Cardio'), call('D2'), call('D1', 'Gastro'), call('D1', 'Cardio')])
  expect(merged.map(({ partyCode, brandName, eventStatus }) => [partyCode, brandName, eventStatus])).toEqual([
    ['D1', 'Cardio,Gastro', undefined],
    ['D2', undefined, 'met'],
  ])
})
