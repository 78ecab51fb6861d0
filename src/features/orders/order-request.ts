import { buildOrderCallEvent, type OrderCall } from '../../business/orders/order-event.ts'
import { cloneBusinessData } from '../../framework/record.ts'
import type { User } from '../../framework/records/security.ts'
import { is } from '../../framework/text.ts'
import type { CallManagerData, DealerContactPersonDetailsData } from '../../records/calls.ts'
import type { CustomerImageMap } from '../../records/customers.ts'
import { DealerDetail } from '../../records/dealers.ts'
import type { PurchaseOrderConfirmationFileDetails } from '../../records/orders.ts'
import type { Company } from '../../records/organisation.ts'
import { StockistMasterData } from '../../records/stockists.ts'
import { buildChangedPrice, buildOrderItem, type Entry } from './order-lines.ts'

/** The party of a day list's card. */
export function visitedParty(call: CallManagerData): OrderParty {
  const { partyCode, partyName, partyType, location: locationCode, locationName, groupType } = call
  const place = { locationCode, locationName }
  return is(partyType, 'stockist')
    ? {
        stockist: new StockistMasterData().with({
          stockistCode: partyCode,
          stockistName: partyName,
          stockistType: partyType,
          stockistTypeCode: groupType,
          ...place,
        }),
      }
    : {
        dealer: new DealerDetail().with({
          dealerCode: partyCode,
          dealerName: partyName,
          dealerType: partyType,
          category: groupType,
          ...place,
        }),
      }
}

/** Who orders and who delivers. */
export interface OrderParty {
  dealer?: DealerDetail | undefined
  stockist?: StockistMasterData | undefined
  supplier?: StockistMasterData | undefined
  company?: Company | undefined
}

/** The firm itself delivers to a stockist who has chosen nobody. */
const orderParty = ({ dealer, stockist, supplier, company }: OrderParty): DealerDetail =>
  new DealerDetail().with({
    dealerCode: dealer ? dealer.dealerCode : stockist?.stockistCode,
    distributorCode: supplier?.stockistCode ?? (dealer ? undefined : company?.companyCode),
    dealerType: dealer ? 'DEALER' : 'STOCKIST',
  })

export interface Order {
  orderId: string
  entries: readonly Entry[]
  party: OrderParty
  user: User
  /** Why the order was taken away from the party. */
  remark?: string | undefined
  /** The employee's own territory, for the prices agreed with the party. */
  accountManagerCode: string | undefined
}

/** What `DEALER_ORDER_SAVE` stores an order from, at a call ("DCR_ORDER") or without one. */
export function orderRequest(
  { orderId, entries, party, user, remark, accountManagerCode }: Order,
  visit?: OrderCall & {
    people?: readonly DealerContactPersonDetailsData[]
    files?: readonly PurchaseOrderConfirmationFileDetails[]
    pictures?: readonly CustomerImageMap[]
  },
) {
  const module = visit ? 'DCR_ORDER' : 'DEALER_ORDER'
  const dealer = orderParty(party)
  const { JCC_ATTENDEE_LIST, ...event } = visit ? buildOrderCallEvent(visit) : {}
  // The order's remark travels as the middle name of its user.
  const orderer = remark ? cloneBusinessData(user).with({ middleName: remark }) : user
  const some = <T>(list: readonly T[] = []) => (list.length ? list : undefined)
  return {
    module,
    data: { DEALER_DETAIL: dealer, SEC_USER: orderer, ...event, CALL_MANAGER_DATA: visit?.call },
    lists: {
      PURCHASE_ORDER_ITEM_LIST: entries.flatMap(entry => buildOrderItem(entry, orderId, module) ?? []),
      CHANGED_PRICE_LIST: some(entries.flatMap(entry => buildChangedPrice(entry, dealer, accountManagerCode) ?? [])),
      CONTACT_PERSON_DETAILS_SAVE: some(visit?.people),
      JCC_ATTENDEE_LIST: some(JCC_ATTENDEE_LIST),
      PURCHASE_ORDER_CONFIRMATION_SAVE: some(visit?.files),
      CATURED_IMAGE_FILE_PATH: some(visit?.pictures),
    },
  }
}
