import { worksOffline } from '../../framework/client-manager.ts'
import { CallManagerData } from '../../records/calls.ts'
import { PurchaseOrderMaster } from '../../records/orders.ts'
import { ProductSubSchemes } from '../../records/schemes.ts'
import { request } from '../../shell/request.ts'
import { keepUnsaved, type Typed, UnsavedEntries } from '../../shell/unsaved-entries.ts'

/** Keeps on the phone what was typed for a party until its order is saved, whatever happens to the page. */
export class UnsavedOrder extends UnsavedEntries {
  readonly #order: { orderId: string }
  readonly #partyCode: string | undefined

  constructor(
    name: string,
    order: { orderId: string },
    partyCode: string | undefined,
    collect: () => Typed | undefined,
  ) {
    super(name, () => {
      const typed = collect()
      return typed && { ...typed, orderId: order.orderId }
    })
    this.#order = order
    this.#partyCode = partyCode
  }

  /**
   * What was typed, which gives its order the id that it had then. Nothing when the client was closed just as that order was
   * stored: it would be taken twice.
   */
  override async find(): Promise<Typed> {
    const typed = await super.find()
    if (typeof typed.orderId !== 'string') return typed
    const data = { ORDER_DETAILS_INPUT_DATA: new CallManagerData().with({ partyCode: this.#partyCode }) }
    const answer = await request('FMCG', 'GET_ORDER_DETAILS', data, { quiet: true, handles: true })
    const orders = answer.list(PurchaseOrderMaster, 'QUERY_DATA_LIST')
    const isStored = orders.some(({ orderId }) => orderId === typed.orderId)
    // What a server has stored may be a save whose answer got lost, and changed since: saved again, it replaces itself.
    if (isStored && worksOffline()) {
      keepUnsaved(this.name, undefined)
      return {}
    }
    this.#order.orderId = typed.orderId
    return typed
  }
}

/** A scheme out of the text that is kept of it. */
export function schemeOf(text: string | undefined): ProductSubSchemes | undefined {
  if (!text) return undefined
  const scheme = new ProductSubSchemes()
  scheme.setKeyValue(text)
  return scheme
}
