import { holidayDates } from '../../business/leave/leave-days.ts'
import { isSameDay, toStartOfDay } from '../../framework/dates.ts'
import type { SystemParameterData } from '../../framework/records/foundation.ts'
import { is } from '../../framework/text.ts'
import type { LeaveTransaction } from '../../records/people.ts'
import { formatWidgetDate } from '../../toolkit/widget-date.ts'

const casual = 'lt001'
const longest = 30

/** What is known when somebody applies for leave. */
export interface Applicant {
  joined: Date | undefined
  /** Whether and how many days of casual leave a month may have. */
  casualLimit: SystemParameterData | undefined
  leaves: readonly LeaveTransaction[]
}

const monthOf = (date: Date | undefined): number => (date ? date.getFullYear() * 12 + date.getMonth() : 0)

function refuseCasual({ leaveType, leavePeriod = 0, startDate }: LeaveTransaction, about: Applicant): string {
  const { value, dataType } = about.casualLimit ?? {}
  const most = Number.parseInt(dataType ?? '', 10)
  if (!is(value, 'true') || !is(leaveType, casual) || !(most >= 0)) return ''
  if (leavePeriod > most) return ` Casual leave applied for ${most} day only in a month `
  const taken = about.leaves
    .filter(leave => is(leave.leaveType, casual) && leave.status !== 'rts003')
    .filter(leave => monthOf(leave.startDate) === monthOf(startDate))
    .reduce((sum, leave) => sum + (leave.leavePeriod ?? 0), 0)
  return taken + leavePeriod > most ? ' Casual leave exceeded for this month ' : ''
}

/** The first thing that is wrong with an application; empty when it can go on. */
export function refuseLeave(leave: LeaveTransaction, about: Applicant): string {
  const { startDate, endDate, leaveType, leavePeriod = 0, description } = leave
  const exceeded = refuseCasual(leave, about)
  if (exceeded) return exceeded
  if (!startDate) return 'Please select From Date'
  if (!endDate) return 'Please select To Date'
  if (!leaveType) return 'Please Select Leave Type'
  if (startDate > endDate) return 'To date should be greater than From date'
  if (leavePeriod > longest) return `Can't apply for more than ${longest} days`
  if (!description) return 'Please enter remarks'
  const joined = about.joined && toStartOfDay(about.joined)
  return joined && joined > startDate
    ? `Please Apply the Leave date after the join date${formatWidgetDate(joined)}`
    : ''
}

/** A leave neither begins nor ends on a holiday; those between don't count. */
export function checkHolidays(
  { startDate, endDate }: LeaveTransaction,
  holidays: readonly LeaveTransaction[],
): { refusal?: string; notice?: string; days: number } {
  const dates = holidayDates(holidays)
  const end = dates.find(date => isSameDay(date, startDate) || isSameDay(date, endDate))
  const text = (days: readonly Date[]): string => `${days.map(formatWidgetDate).join(',')} is public holiday`
  if (end) return { refusal: text([end]), days: dates.length }
  return { ...(dates.length && { notice: text(dates) }), days: dates.length }
}

/** What to ask when the balance is short of the leave. */
export const askShortBalance = (balance: number, kind: string | undefined): string =>
  balance > 0 ? `you have only ${balance} ${kind}` : `you have no ${kind} balance`
