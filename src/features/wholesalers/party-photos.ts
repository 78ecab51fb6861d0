import { getOpenEndDate } from '../../framework/days.ts'
import { CustomerImageMap } from '../../records/customers.ts'

export type PartyType = 'Wholesaler' | 'Retailer'

/** A new photo of a party or an invoice; the next upload of pictures sends it. */
export const newPhoto = (imageTo: string, localFilePath: string, id?: string | bigint): CustomerImageMap =>
  new CustomerImageMap().with({
    id: id ? BigInt(id) : undefined,
    imageTo,
    localFilePath,
    startDate: new Date(),
    endDate: getOpenEndDate(),
  })
