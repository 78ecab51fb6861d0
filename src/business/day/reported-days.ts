import { Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { element } from '../../toolkit/widget.ts'
import { formatWidgetDate } from '../../toolkit/widget-date.ts'
import type { DcrDayData } from '../calendar/day-data.ts'

/** Where the user stands, above a day's calls: the last attendance, synchronisation and claim. */
export class ReportedDays extends Panel {
  readonly #reported = new WidgetLabel()
  readonly #synchronised = new WidgetLabel()
  readonly #claimed = new WidgetLabel()

  constructor() {
    super('day-notices')
    this.add(this.#reported, this.#synchronised, this.#claimed)
  }

  showReported({ lastAttendance, lastSync, lastExpense }: DcrDayData): void {
    const fill = (label: WidgetLabel, text: string, date: Date | undefined): void =>
      label.el.replaceChildren(...(date ? [text, element('b', '', formatWidgetDate(date))] : []))
    fill(this.#reported, 'Last Attendance : ', lastAttendance?.workDate)
    fill(this.#synchronised, 'Last Sync : ', lastSync?.lastSyncTime)
    fill(this.#claimed, 'Last Expense : ', lastExpense?.claimDate)
  }
}
