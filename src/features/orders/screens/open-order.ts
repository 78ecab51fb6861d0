import type { OrderCall } from '../../../business/orders/order-event.ts'
import type { User } from '../../../framework/records/security.ts'
import type { DealerContactPersonDetailsData } from '../../../records/calls.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import type { UnsavedEntries } from '../../../shell/unsaved-entries.ts'
import type { Entry } from '../order-lines.ts'
import type { OrderParty } from '../order-request.ts'

/** An order that is being taken, with what is entered beside its lines. */
export interface OpenOrder {
  orderId: string
  readonly party: OrderParty
  readonly user: User
  /** The visit at which it is taken; one from the dealer map has none. */
  readonly visit: Pick<OrderCall, 'call' | 'position'> | undefined
  /** Why it is taken away from the party. */
  readonly remark?: string | undefined
  /** The percentage on the whole order, as the user typed it, and the slab in whose place it stands. */
  discount?: { text: string; slabId: string | undefined } | undefined
  colleagues: readonly EmployeeDetail[]
  people: readonly DealerContactPersonDetailsData[]
}

/** The list of products, for the pages that follow it. */
export interface OrderLines {
  readonly order: OpenOrder
  /** Those in which something was entered. */
  entries: readonly Entry[]
  /** Keeps them, and what is entered beside them, until the order is saved. */
  readonly typed: UnsavedEntries
}

/** The party as the services for products and schemes want it. */
export const partyInputs = ({ dealer, stockist, supplier }: OrderParty) => ({
  DEALER_DETAIL: dealer,
  STOCKIST_MASTER_DATA: stockist,
  SUPER_STOCKIST_MASTER_DATA: supplier,
})
