import './calendar.css'
import { formatDate, isSameDay } from '../framework/dates.ts'
import { getDayNameOfWeekday } from '../framework/days.ts'
import { monthCells, stepMonth } from '../framework/month-grid.ts'
import { MobileButton } from './button.ts'
import { Panel } from './panel.ts'
import { SpinnerField } from './spinner.ts'
import { element } from './widget.ts'

const arrowKeys: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }

/** Month and year between arrows, and the way back to today. */
export class CalendarNavBar extends Panel {
  readonly todayButton = new MobileButton('Today')
  readonly #month: SpinnerField
  readonly #year: SpinnerField

  constructor(calendar: CalendarWidget, layout: 'LEFT_RIGHT' | 'UP_DOWN' = 'UP_DOWN') {
    super('navbar')
    this.#month = new SpinnerField(layout)
    this.#year = new SpinnerField(layout, true)
    this.#month.previous.on('click', () => calendar.showPreviousMonth())
    this.#month.next.on('click', () => calendar.showNextMonth())
    this.#year.previous.on('click', () => calendar.showPreviousYear())
    this.#year.next.on('click', () => calendar.showNextYear())
    this.#year.on('change', () => {
      if (/^[1-9]\d{3}$/.test(this.#year.text)) calendar.showYear(Number(this.#year.text))
      else calendar.showCurrentYear()
    })
    this.#month.label = 'Month'
    this.#year.label = 'Year'
    this.todayButton.el.classList.add('todayBtn')
    this.todayButton.on('click', () => calendar.setCalendarDate(null))
    this.add(this.#month, this.todayButton, this.#year)
  }

  showMonth(date: Date): void {
    this.#month.text = formatDate(date, 'MMM')
    this.#year.text = formatDate(date, 'yyyy')
  }
}

export class MobileCalendarNavBar extends CalendarNavBar {
  constructor(calendar: CalendarWidget) {
    super(calendar, 'LEFT_RIGHT')
    this.el.classList.add('mobile_navbar')
  }
}

/** A month to choose a day from. */
export class CalendarWidget extends Panel {
  readonly navBar = this.createNavBar()
  readonly #days = element('tbody')
  /** The day that is marked, from the next drawing on. */
  chosenDay: Date | null = null
  #displayed = new Date()
  #onDay: (date: Date) => void = () => {}

  constructor() {
    super('CalendarWidget')
    const head = Array.from({ length: 7 }, (_, day) => {
      const name = getDayNameOfWeekday(day)
      const cell = element('th', 'days', name.slice(0, 2))
      cell.abbr = name
      return cell
    })
    this.add(this.navBar)
    this.el.append(element('table', 'table', element('thead', '', element('tr', '', ...head)), this.#days))
    this.#days.addEventListener('keydown', event => this.#moveDay(event))
    this.renderCalendar()
  }

  /** The month shown, and the day last set or chosen in it. */
  get displayedDate(): Date {
    return this.#displayed
  }

  /** Shows the date's month, or today's. */
  setCalendarDate(date: Date | null): void {
    this.#displayed = date ?? new Date()
    this.renderCalendar()
  }

  /** Who is told of a chosen day: one at a time. */
  addCalendarDateHandler(onDay: (date: Date) => void): void {
    this.#onDay = onDay
  }

  showNextMonth(): void {
    this.setCalendarDate(stepMonth(this.#displayed, 1))
  }

  showPreviousMonth(): void {
    this.setCalendarDate(stepMonth(this.#displayed, -1))
  }

  showNextYear(): void {
    this.setCalendarDate(stepMonth(this.#displayed, 12))
  }

  showPreviousYear(): void {
    this.setCalendarDate(stepMonth(this.#displayed, -12))
  }

  showYear(year: number): void {
    this.setCalendarDate(new Date(year, this.#displayed.getMonth()))
  }

  showCurrentYear(): void {
    this.showYear(new Date().getFullYear())
  }

  /** Puts the focus on the displayed day, for the keys. */
  focusDay(): void {
    this.#days.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
  }

  renderCalendar(): void {
    const year = this.#displayed.getFullYear()
    const month = this.#displayed.getMonth()
    const weeks = monthCells(year, month)
    // Always six rows, so that nothing moves under the thumb from month to month.
    while (weeks.length < 6) weeks.push(Array(7).fill(null))
    const focused = this.#days.contains(document.activeElement)
    this.#days.replaceChildren(
      ...weeks.map(week =>
        element('tr', '', ...week.map(day => (day ? this.#cell(new Date(year, month, day)) : element('td', 'empty')))),
      ),
    )
    this.navBar.showMonth(this.#displayed)
    if (focused) this.focusDay()
  }

  protected createNavBar(): CalendarNavBar {
    return new CalendarNavBar(this)
  }

  #cell(date: Date): HTMLElement {
    const day = element('button', '', String(date.getDate()))
    day.ariaLabel = formatDate(date, 'EEE d MMM yyyy')
    day.tabIndex = isSameDay(this.#displayed, date) ? 0 : -1
    day.addEventListener('click', () => {
      this.chosenDay = date
      this.setCalendarDate(date)
      this.#onDay(date)
    })
    const cell = element('td', 'cell', day)
    if (isSameDay(new Date(), date)) {
      cell.classList.add('selectedDay')
      day.ariaCurrent = 'date'
    }
    if (isSameDay(this.chosenDay, date)) {
      cell.classList.add('chosenDay')
      day.ariaPressed = 'true'
    }
    return cell
  }

  #moveDay(event: KeyboardEvent): void {
    const step = arrowKeys[event.key]
    if (!step) return
    event.preventDefault()
    const day = this.#displayed
    this.setCalendarDate(new Date(day.getFullYear(), day.getMonth(), day.getDate() + step))
  }
}

export class MobileCalendarWidget extends CalendarWidget {
  protected override createNavBar(): CalendarNavBar {
    return new MobileCalendarNavBar(this)
  }
}
