import { CallManagerData } from '../../records/calls.ts'
import { PurchaseOrderMaster } from '../../records/orders.ts'
import { request } from '../../shell/request.ts'
import { KeptEntries, keepUnsaved, type Typed } from '../../shell/unsaved-entries.ts'

/** Keeps on the phone what was typed for a party until its order is saved, whatever happens to the page. */
export class KeptOrder extends KeptEntries {
  readonly #orderId: string
  readonly #partyCode: string | undefined

  constructor(name: string, orderId: string, partyCode: string | undefined, collect: () => Typed | undefined) {
    super(name, () => {
      const typed = collect()
      return typed && { ...typed, orderId }
    })
    this.#orderId = orderId
    this.#partyCode = partyCode
  }

  /** Nothing when the client was closed just as the order was stored: it would be taken twice. */
  override async find(): Promise<Typed> {
    const typed = await super.find()
    if (!typed.orderId) return typed
    const data = { ORDER_DETAILS_INPUT_DATA: new CallManagerData().with({ partyCode: this.#partyCode }) }
    const answer = await request('FMCG', 'GET_ORDER_DETAILS', data, { quiet: true, handles: true })
    const orders = answer.list(PurchaseOrderMaster, 'QUERY_DATA_LIST')
    const isStored = orders.some(({ orderId }) => orderId === typed.orderId)
    keepUnsaved(this.name, isStored ? undefined : { ...typed, orderId: this.#orderId })
    return isStored ? {} : typed
  }
}
