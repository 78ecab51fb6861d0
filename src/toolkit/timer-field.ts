import { ChoiceField, type ChoiceOptions } from './choice-field.ts'
import { picture } from './icons.ts'

const steps = { FIVE: 5, TEN: 10, FIFTEEN: 15, TWENTY: 20, THIRTY: 30 }

type Interval = keyof typeof steps
type TimeFormat = 'HOURS_MINUTES' | 'HOURS_MINUTES_SECONDS'

const two = (n: number): string => String(n).padStart(2, '0')

/** The times of a day, from 00:00 on; seconds take the same steps as minutes. */
export function timerEntries(
  interval: Interval = 'FIFTEEN',
  format: TimeFormat = 'HOURS_MINUTES',
  hours = 24,
): string[] {
  const parts = Array.from({ length: 60 / steps[interval] }, (_, i) => two(i * steps[interval]))
  const ends = format === 'HOURS_MINUTES' ? parts : parts.flatMap(minute => parts.map(second => `${minute}:${second}`))
  return Array.from({ length: hours || 24 }, (_, hour) => ends.map(end => `${two(hour)}:${end}`)).flat()
}

interface TimerOptions extends ChoiceOptions {
  interval?: Interval
  format?: TimeFormat
  hours?: number
}

/** A time of the day, chosen from a list. */
export class TimerField extends ChoiceField<string, string | null> {
  readonly #entries: string[]

  constructor({ interval, format, hours, ...options }: TimerOptions = {}) {
    super({ icon: picture('timer'), ...options })
    this.#entries = timerEntries(interval, format, hours)
  }

  /** Presets a time. "0.0" stands for none, so that a time that must be given isn't taken as given. */
  setTimerFieldValue(time: string | null, fire = false): void {
    const text = time === '0.0' ? null : time || null
    this.setFieldWrong(false)
    this.setFieldText(text)
    if (fire) this.fire('value', text)
  }

  setTimerFieldRequired(required = true): void {
    this.setFieldRequired(required)
  }

  protected textOf(time: string): string {
    return time
  }

  protected rowsToShow(): readonly string[] {
    return this.#entries
  }

  protected isChosen(time: string): boolean {
    return time === this.getFieldInput().value
  }

  protected choose(time: string): void {
    this.setTimerFieldValue(time, true)
  }
}

export class MobileTimerField extends TimerField {
  constructor(label = '') {
    super({ label, phone: true })
  }
}
