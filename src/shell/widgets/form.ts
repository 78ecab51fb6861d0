import './form.css'
import type { BusinessData } from '../../framework/record.ts'
import { ColumnPanel } from '../../toolkit/panel.ts'
import type { Common, FormField, FormPart, KeyOf } from './form-field.ts'
import { formParts } from './form-parts.ts'

export type { FormField, FormPart } from './form-field.ts'

/**
 * Fields below each other, or in pairs when their answers are short, made from data. The value-change event names the key
 * of the field that has changed.
 */
export class Form<R extends BusinessData> extends ColumnPanel<string> {
  readonly #parts: [about: Common<unknown> & { key: string }, part: FormPart][]

  constructor(fields: readonly FormField<R>[], { paired = false } = {}) {
    super(paired ? 'form paired' : 'form')
    this.#parts = fields.map(about => {
      const made = (formParts[about.kind] as (about: unknown) => FormPart)(about)
      made.onChange(() => this.fire('value', about.key))
      this.add(made.widget)
      return [about as Common<unknown> & { key: string }, made]
    })
    // Half a line is too short for most hints: their small labels stand there from the start.
    if (paired) for (const field of this.el.children) field.classList.add('labelled')
  }

  /** Shows the record's values. */
  fill(record: R): void {
    for (const [{ key }, { set }] of this.#parts) set(record[key as keyof R] ?? null)
  }

  /** Shows one value; what was entered elsewhere stays as it is. */
  fillField<K extends keyof R & string>(key: K, value: R[K]): void {
    for (const [about, { set }] of this.#parts) if (about.key === key) set(value ?? null)
  }

  /** Puts the values into the record; what is empty leaves it. */
  read(record: R): R {
    return Object.assign(record, Object.fromEntries(this.#parts.map(([{ key }, { get }]) => [key, get() ?? undefined])))
  }

  /** What a choice offers; a code that only the earlier list had goes with it. */
  offer(key: KeyOf<R, string>, choices: readonly BusinessData[]): void {
    for (const [about, { offer }] of this.#parts) if (about.key === key) offer?.(choices)
  }

  /** The first thing that is wrong, from top to bottom; its field is marked and comes into sight. Empty when all is well. */
  fault(): string {
    for (const [, { mark }] of this.#parts) mark('')
    for (const [{ missing = '', check }, { get, mark, unreadable }] of this.#parts) {
      const value = get() ?? undefined
      const why = unreadable?.() || (value === undefined ? missing : (check?.(value) ?? ''))
      if (!why) continue
      mark(why)
      return why
    }
    return ''
  }

  /** The first field with something that can't be read, and why. */
  findUnreadable(): [key: keyof R & string, why: string] | undefined {
    for (const [{ key }, { unreadable }] of this.#parts) {
      const why = unreadable?.()
      if (why) return [key as keyof R & string, why]
    }
    return undefined
  }

  /** Marks this field alone with what is wrong in it, and brings it into sight. */
  markField(key: keyof R & string, why: string): void {
    for (const [about, { mark }] of this.#parts) mark(about.key === key ? why : '')
  }

  set enabled(enabled: boolean) {
    for (const [, { enable }] of this.#parts) enable(enabled)
    // Keys scroll only what has the focus, which no disabled field can have.
    this.el.tabIndex = enabled ? -1 : 0
  }

  /** For what is settled while the other fields can still be changed. */
  enableField(key: keyof R & string, enabled: boolean): void {
    for (const [about, { enable }] of this.#parts) if (about.key === key) enable(enabled)
  }
}
