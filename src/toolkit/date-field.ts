import { parseDate, toStartOfDay } from '../framework/dates.ts'
import { CalendarWidget, MobileCalendarWidget } from './calendar.ts'
import { FieldContainer, type FieldOptions } from './field.ts'
import { picture } from './icons.ts'
import { OverlayPopup } from './popup.ts'
import { element } from './widget.ts'
import { formatWidgetDate, widgetDatePattern } from './widget-date.ts'

/** The start of the day that the text names; a day beyond the month's end rolls over into the next month. */
export function readDate(text: string): Date | null {
  const date = parseDate(text, widgetDatePattern)
  return date && !/^\s*0+-/.test(text) ? toStartOfDay(date) : null
}

/** A day, typed or chosen from a calendar. Only a choice from the calendar fires a value change. */
export class DateField extends FieldContainer<Date | null> {
  #calendar: CalendarWidget | undefined
  #popup: OverlayPopup | undefined

  constructor(options: FieldOptions = {}) {
    const input = element('input')
    input.maxLength = widgetDatePattern.length
    input.autocomplete = 'off'
    input.ariaHasPopup = 'dialog'
    super(input, { icon: picture('date'), ...options })
    this.react('click', () => this.showFieldPopup())
    this.react('change', () => {
      // Shows the day that was understood, as from 31-02.
      const date = this.readDateFieldInput()
      if (date) this.setFieldText(formatWidgetDate(date))
    })
    this.react('blur', () => {
      if (this.isRequired() && !input.value && !this.#popup?.showing) this.markMissing()
    })
    this.react('keydown', event => {
      if (event.key === 'Tab') this.#popup?.hidePopup()
      if (event.key !== 'ArrowDown') return
      event.preventDefault()
      if (!this.#popup?.showing) this.showFieldPopup()
      this.calendar.focusDay()
    })
  }

  /** Made when it is first needed; screens preset the month that it opens on. */
  get calendar(): CalendarWidget {
    if (!this.#calendar) {
      this.#calendar = this.createDateCalendar()
      this.#calendar.addCalendarDateHandler(date => this.#choose(date))
      this.#calendar.navBar.todayButton.on('click', () => this.#choose(new Date()))
    }
    return this.#calendar
  }

  /** The day, or null for an empty or unreadable text; a text that is no date is marked. */
  readDateFieldInput(): Date | null {
    const why = this.unreadable()
    this.setFieldWrong(Boolean(why), why)
    return readDate(this.getFieldInput().value)
  }

  override unreadable(): string {
    const { value } = this.getFieldInput()
    return value && !readDate(value) ? `Please Enter date in ${widgetDatePattern} format` : ''
  }

  getDateFieldValue(): Date | null {
    return this.readDateFieldInput()
  }

  setDateFieldValue(date: Date | null, fire = false): void {
    this.setFieldText(date && formatWidgetDate(date))
    this.#calendar?.setCalendarDate(date)
    this.readDateFieldInput()
    if (fire) this.fire('value', date)
  }

  clearDateField(): void {
    this.setDateFieldValue(null)
  }

  setDateFieldEnabled(enabled: boolean): void {
    this.setFieldEnabled(enabled)
    if (!enabled) this.setFieldWrong(false)
  }

  setDateFieldRequired(required = true): void {
    this.setFieldRequired(required)
  }

  override showFieldPopup(): void {
    this.showDateCalendar(readDate(this.getFieldInput().value))
  }

  /** Opens the calendar on the date's month, or on the month last shown. */
  showDateCalendar(date: Date | null): void {
    this.#popup ??= this.own(new OverlayPopup(true)).add(this.calendar)
    this.calendar.chosenDay = date
    this.calendar.setCalendarDate(date ?? this.calendar.displayedDate)
    this.#popup.showPopupNextTo(this)
  }

  protected override get fieldPopup(): OverlayPopup | undefined {
    return this.#popup
  }

  protected createDateCalendar(): CalendarWidget {
    return new CalendarWidget()
  }

  #choose(date: Date): void {
    this.#popup?.hidePopup()
    this.getFieldInput().focus()
    this.setDateFieldValue(date, true)
  }
}

export class MobileDateField extends DateField {
  constructor(label = '') {
    super({ label, phone: true })
    const input = this.getFieldInput()
    input.inputMode = 'none'
    // The calendar takes the place of the phone's keyboard, but it can't take back the date of an optional field.
    this.react('mousedown', () => {
      input.inputMode = input.value && !input.required ? '' : 'none'
    })
  }

  protected override createDateCalendar(): CalendarWidget {
    return new MobileCalendarWidget()
  }
}
