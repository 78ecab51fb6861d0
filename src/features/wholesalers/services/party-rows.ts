import { insertRow } from '../../../business/rows/new-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { newBigIntegerRecordId } from '../../../framework/ids.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { type Sql, sql, update } from '../../../framework/sql.ts'
import { Phone, PostalAddress } from '../../../records/contact.ts'
import type { CustomerImageMap } from '../../../records/customers.ts'
import type { City } from '../../../records/organisation.ts'
import type { PartyType } from '../party-photos.ts'

/** The change of the row that has the id, or a new row. */
export function store(
  table: string,
  row: BusinessData & { id: bigint | undefined },
  id: string | bigint | undefined,
  context: FrameworkContext,
): Sql {
  if (!id) return insertRow(table, row.with({ id: newBigIntegerRecordId() }), context)
  return update(table, row.with({ id: BigInt(id), lastModifiedBy: context.session.employeeCode }), 'id')
}

/** Where a party is to be found, and the ids of the rows that say so already. */
export interface Contact {
  address: string | undefined
  city: City
  postalCode: string | undefined
  phoneNo: string | undefined
  startDate: Date | undefined
  endDate: Date | undefined
  addressId: string | bigint | undefined
  phoneId: string | bigint | undefined
}

export function storeContact(type: PartyType, code: string, contact: Contact, context: FrameworkContext): Sql[] {
  const { address: address1, city, postalCode, phoneNo, startDate, endDate, addressId, phoneId } = contact
  const owner = { addressOwnerType: type, addressOwnerID: code, addressType: 'Present', startDate, endDate }
  const place = { city: city.cityCode, state: city.stateCode, country: city.countryCode }
  const address = new PostalAddress().with({ ...owner, ...place, address1, postalCode })
  return [
    store('cm_postal_address', address, addressId, context),
    store('cm_phone', new Phone().with({ ...owner, phoneNo }), phoneId, context),
  ]
}

/** One that takes the place of another has an id, and what the server knows of the other no longer holds. */
export function storePhoto(
  photo: CustomerImageMap,
  ownerType: PartyType,
  ownerid: string,
  context: FrameworkContext,
): Sql[] {
  const { id } = photo
  const table = 'sfa_customer_image_map'
  const saved = store(table, photo.with({ ownerType, ownerid }), id, context)
  return id
    ? [saved, sql`update sfa_customer_image_map set imagepath = null, versionno = null where id = ${id}`]
    : [saved]
}
