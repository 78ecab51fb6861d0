import { DcrCalendarWidget } from '../../../business/calendar/day-calendar.ts'
import { firstWorkingDay } from '../../../business/calendar/days-off.ts'
import { formatDate } from '../../../framework/dates.ts'
import { getMonthNameOfIndex } from '../../../framework/days.ts'
import { getWeekOfMonth, stepWeek } from '../../../framework/month-grid.ts'

/** The same calendar by weeks, counted within their month. */
export class PlannerWeekCalendar extends DcrCalendarWidget {
  constructor() {
    super()
    this.el.classList.add('by-week')
    this.previous.el.ariaLabel = 'Previous week'
    this.next.el.ariaLabel = 'Next week'
  }

  /** The first working day of the week, or the first of all where nobody works in it. */
  protected override dayAfterMove(by: 1 | -1): Date {
    const first = stepWeek(this.selectedDate, by)
    const workday = firstWorkingDay(first, this.daysOff)
    return workday && getWeekOfMonth(workday) === getWeekOfMonth(first) ? workday : first
  }

  protected override titleOf(day: Date): string {
    return `${getMonthNameOfIndex(day.getMonth())} - ${getWeekOfMonth(day)} - ${formatDate(day, 'yyyy')}`
  }
}
