import { Decimal } from '../../../framework/decimal.ts'
import { ProductSubSchemes } from '../../../records/schemes.ts'
import { loadUnsaved } from '../../calls/index.ts'
import type { Entry } from '../order-lines.ts'
import type { OpenOrder } from './open-order.ts'

type Line = [code: string, quantity: number, price?: string, own?: string]
type Typed = Pick<Entry, 'quantity' | 'price' | 'own'>

/** Keeps on the phone what was typed for a party until its order is saved, whatever happens to the page. */
export class TypedOrder {
  readonly #name: string
  readonly #order: OpenOrder
  readonly #entries: () => readonly Entry[]
  #waiting = 0

  constructor(order: OpenOrder, entries: () => readonly Entry[]) {
    const { party, user, visit } = order
    const code = party.dealer?.dealerCode ?? party.stockist?.stockistCode
    this.#name = ['ORDER', user.userID, code, visit?.call.startDate?.getTime()].join()
    this.#order = order
    this.#entries = entries
    document.addEventListener('visibilitychange', this.#keep)
  }

  async read(): Promise<Map<string, Typed>> {
    const { findUnsaved } = await loadUnsaved()
    const { lines = [], discount } = (await findUnsaved(this.#name)) as { lines?: Line[]; discount?: string }
    this.#order.discount = discount
    return new Map(
      lines.map(([code, quantity, price, own]) => [
        code,
        { quantity, price: price ? Decimal.from(price) : undefined, own: own ? schemeOf(own) : undefined },
      ]),
    )
  }

  changed(): void {
    clearTimeout(this.#waiting)
    this.#waiting = window.setTimeout(this.#keep, 300)
  }

  async forget(): Promise<void> {
    clearTimeout(this.#waiting)
    this.#waiting = 0
    const { keepUnsaved } = await loadUnsaved()
    keepUnsaved(this.#name, undefined)
  }

  release(): void {
    document.removeEventListener('visibilitychange', this.#keep)
    this.#keep()
  }

  readonly #keep = async (): Promise<void> => {
    if (!this.#waiting) return
    clearTimeout(this.#waiting)
    this.#waiting = 0
    const lines = this.#entries().map(({ row, quantity, price, own }) => [
      row.productCode,
      quantity,
      price && String(price),
      own?.getKeyValue(),
    ])
    const { discount } = this.#order
    const { keepUnsaved } = await loadUnsaved()
    keepUnsaved(this.#name, lines.length || discount ? { lines, discount } : undefined)
  }
}

function schemeOf(text: string): ProductSubSchemes {
  const scheme = new ProductSubSchemes()
  scheme.setKeyValue(text)
  return scheme
}
