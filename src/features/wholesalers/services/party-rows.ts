import { changeRow, insertRow } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { newBigIntegerRecordId } from '../../../framework/ids.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { changed, heldBefore, isUnchanged, noteChanges } from '../../../framework/record-sql.ts'
import { type Sql, sql } from '../../../framework/sql.ts'
import { Phone, PostalAddress } from '../../../records/contact.ts'
import type { CustomerImageMap } from '../../../records/customers.ts'
import { City } from '../../../records/organisation.ts'
import type { PartyType } from '../party-photos.ts'

/**
 * Stores a new party, or the changes of the one that the key names. Without changes nothing is written: the row would look
 * newer than a colleague's change.
 */
export function storeParty(
  table: string,
  row: BusinessData,
  key: string | undefined,
  context: FrameworkContext,
): Sql[] {
  if (!key) return [insertRow(table, row, context)]
  return isUnchanged(row) ? [] : [changeRow(table, row, key, context)]
}

/** Changes the row that has the id; without an id the row is new. */
export const store = (
  table: string,
  row: BusinessData & { id: bigint | undefined },
  id: string | bigint | undefined,
  context: FrameworkContext,
): Sql[] =>
  storeParty(table, row.with({ id: id ? BigInt(id) : newBigIntegerRecordId() }), id ? 'id' : undefined, context)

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

/** What a party's contact was before the changes that the party's record notes; `names` has the record's properties. */
export function contactBefore(
  party: BusinessData,
  names: Record<'address' | 'city' | 'postalCode' | 'phoneNo', string>,
): Partial<Contact> {
  const held = (name: keyof typeof names) => heldBefore(party, names[name]) as string | undefined
  const before = { address: held('address'), postalCode: held('postalCode'), phoneNo: held('phoneNo') }
  return held('city') === party.getPropertyValue(names.city) ? before : { ...before, city: new City() }
}

/** `before` says what the contact was, as far as the user has changed it. */
export function storeContact(
  type: PartyType,
  code: string,
  contact: Contact,
  before: Partial<Contact>,
  context: FrameworkContext,
): Sql[] {
  const rowsOf = ({ address: address1, city, postalCode, phoneNo, startDate, endDate }: Contact) => {
    const owner = { addressOwnerType: type, addressOwnerID: code, addressType: 'Present', startDate, endDate }
    const place = { city: city.cityCode, state: city.stateCode, country: city.countryCode }
    return {
      address: new PostalAddress().with({ ...owner, ...place, address1, postalCode }),
      phone: new Phone().with({ ...owner, phoneNo }),
    }
  }
  const now = rowsOf(contact)
  const known = rowsOf({ ...contact, ...before })
  return [
    ...store('cm_postal_address', noteChanges(now.address, known.address), contact.addressId, context),
    ...store('cm_phone', noteChanges(now.phone, known.phone), contact.phoneId, context),
  ]
}

/** A photo that takes the place of another comes with its id. The path at the server was that of the old one. */
export function storePhoto(
  photo: CustomerImageMap,
  ownerType: PartyType,
  ownerid: string,
  context: FrameworkContext,
): Sql[] {
  const { id, localFilePath, startDate } = photo
  return id
    ? [
        sql`update sfa_customer_image_map set localfilepath = ${localFilePath}, startdate = ${startDate},
          imagepath = null, versionno = null, ${changed()} where id = ${id}`,
      ]
    : store('sfa_customer_image_map', photo.with({ ownerType, ownerid }), id, context)
}
