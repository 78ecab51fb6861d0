import type { Entry } from '../../../business/orders/order-lines.ts'
import { UnsavedOrder } from '../../../business/orders/unsaved-order.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { ProductSubSchemes } from '../../../records/schemes.ts'
import type { OpenOrder } from './open-order.ts'

type Line = [code: string, quantity: number, price?: string, own?: string]
type Typed = Pick<Entry, 'quantity' | 'price' | 'own'>

/** The lines and the discount of an order that is being taken. */
export class TypedOrder extends UnsavedOrder {
  readonly #order: OpenOrder

  constructor(order: OpenOrder, entries: () => readonly Entry[]) {
    const { party, user, visit } = order
    const code = party.dealer?.dealerCode ?? party.stockist?.stockistCode
    const name = ['ORDER', user.userID, code, visit?.call.startDate?.toDateString()].join()
    super(name, order, code, () => {
      const lines = entries().map(({ row, quantity, price, own }) => [
        row.productCode,
        quantity,
        price && String(price),
        own?.getKeyValue(),
      ])
      const { discount } = order
      return lines.length || discount ? { lines, discount } : undefined
    })
    this.#order = order
  }

  async read(): Promise<Map<string, Typed>> {
    const { lines = [], discount } = (await this.find()) as { lines?: Line[]; discount?: string }
    this.#order.discount = discount
    return new Map(
      lines.map(([code, quantity, price, own]) => [
        code,
        { quantity, price: price ? Decimal.from(price) : undefined, own: own ? schemeOf(own) : undefined },
      ]),
    )
  }
}

function schemeOf(text: string): ProductSubSchemes {
  const scheme = new ProductSubSchemes()
  scheme.setKeyValue(text)
  return scheme
}
