import { expect, test } from 'vitest'
import { formatDate, parseDate } from '../../framework/dates.ts'
import { LeaveTransaction, LocationCalender } from '../../records/people.ts'
import { type DaysOff, dayInNewMonth, dayOff, firstUnmarkedDay, firstWorkingDay } from './days-off.ts'

const day = (text: string) => parseDate(text, 'yyyy-MM-dd') as Date
const text = (date: Date | undefined) => date && formatDate(date, 'yyyy-MM-dd')
const leave = (start: string, end = start, leaveType = 'Casual') =>
  new LeaveTransaction().with({ leaveType, startDate: day(start), endDate: day(end) })

// March 2024 begins on a Friday and ends on a Sunday.
const march: DaysOff = {
  calendar: new LocationCalender().with({ saturday: true, sunday: true }),
  holidays: [new LeaveTransaction().with({ leaveType: 'Holiday', startDate: day('2024-03-25') })],
  leaves: [leave('2024-02-28', '2024-03-01'), leave('2024-03-25', '2024-03-26'), leave('2024-03-28', '2024-04-02')],
}

test.each([
  ['2024-03-01', 'Casual'],
  ['2024-03-02', 'Week End'],
  ['2024-03-04', undefined],
  ['2024-03-25', 'Holiday'],
  ['2024-03-26', 'Casual'],
  ['2024-03-27', undefined],
  ['2024-03-30', 'Week End'],
])('%s is %s', (date, type) => {
  expect(dayOff(day(date), march)?.leaveType).toBe(type)
})

test.each([
  // last attendance, joined, next day to report
  ['2024-03-07', undefined, '2024-03-08'],
  ['2024-03-08', undefined, '2024-03-11'],
  ['2024-03-22', undefined, '2024-03-27'],
  ['2024-03-27', undefined, undefined],
  [undefined, '2024-03-02', '2024-03-04'],
  [undefined, undefined, undefined],
])('after %s, joined %s: %s', (last, joined, next) => {
  const from = firstUnmarkedDay(last ? new Date(`${last}T18:30`) : undefined, joined ? day(joined) : undefined)
  expect(text(from && firstWorkingDay(from, march))).toBe(next)
})

test.each([
  ['2021-01-15', -1, false, '2020-12-01'],
  ['2026-12-31', 1, false, '2027-01-01'],
  ['2024-04-10', -1, true, '2024-03-14'],
  ['2024-04-10', -1, false, '2024-03-01'],
  ['2023-04-10', -1, true, '2023-03-01'],
])('from %s by %i, today %s: %s', (date, months, todayIsActive, selected) => {
  expect(text(dayInNewMonth(day(date), months, todayIsActive, day('2024-03-14')))).toBe(selected)
})
