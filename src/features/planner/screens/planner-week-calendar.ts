import { DcrCalendarWidget } from '../../../business/calendar/day-calendar.ts'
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

  protected override dayAfterMove(by: 1 | -1): Date {
    return stepWeek(this.selectedDate, by)
  }

  protected override titleOf(day: Date): string {
    return `${getMonthNameOfIndex(day.getMonth())} - ${getWeekOfMonth(day)} - ${formatDate(day, 'yyyy')}`
  }
}
