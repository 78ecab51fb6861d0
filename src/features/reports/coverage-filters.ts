import { daysBetween, getMonthNameOfIndex, getOrdinalSuffix } from '../../framework/days.ts'
import { stepMonth } from '../../framework/month-grid.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import { is } from '../../framework/text.ts'

/** What was last met on a day, or never. */
interface Met {
  startDate: Date | undefined
}

const months: Record<string, number> = { 30: 1, 60: 2 }

/** Those last met longer ago than the option says, in days. "0" shows all. */
export function metDaysAgo<R extends Met>(rows: readonly R[], { code = '0' }: ListValue, today: Date): readonly R[] {
  if (code === '0') return rows
  return rows.filter(({ startDate }) => startDate && daysBetween(today, startDate) > Number(code))
}

/** Those last met before a month that the option names: last month, the one before, or the third. */
export function metMonthsAgo<R extends Met>(rows: readonly R[], option: ListValue, today: Date): readonly R[] {
  const { code = '0', dataType } = option
  if (code === '0' || is(dataType, 'true')) return metDaysAgo(rows, option, today)
  const boundary = stepMonth(today, -(months[code] ?? 3))
  return rows.filter(({ startDate }) => startDate && startDate < boundary)
}

/** "Last Met on 3rd March" */
export function lastMet(date: Date | undefined): string {
  if (!date) return 'Not met yet'
  const day = date.getDate()
  return `Last Met on ${day}${getOrdinalSuffix(day)} ${getMonthNameOfIndex(date.getMonth())}`
}
