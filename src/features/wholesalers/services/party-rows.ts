import { changeRow, insertNew, insertRow } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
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
const store = (
  table: string,
  row: BusinessData & { id: bigint | undefined },
  id: string | bigint | undefined,
  context: FrameworkContext,
): Sql[] => (id ? storeParty(table, row.with({ id: BigInt(id) }), 'id', context) : [insertNew(table, row, context)])

/** Where a party is to be found. */
interface Contact {
  /** The properties of the party's record that say so. */
  names: Record<'address' | 'city' | 'postalCode' | 'phoneNo', string>
  city: City
  startDate: Date | undefined
  endDate: Date | undefined
  /** Of the rows that there are already. */
  addressId: string | bigint | undefined
  phoneId: string | bigint | undefined
}

/** Stores a party's address and phone number, as far as the user has changed them. */
export function storeContact(
  type: PartyType,
  code: string,
  party: BusinessData,
  { names, city, startDate, endDate, addressId, phoneId }: Contact,
  context: FrameworkContext,
): Sql[] {
  const owner = { addressOwnerType: type, addressOwnerID: code, addressType: 'Present', startDate, endDate }
  const rowsOf = (told: (name: string) => unknown, { cityCode, stateCode: state, countryCode: country }: City) => {
    const text = (name: keyof typeof names) => told(names[name]) as string | undefined
    const place = { address1: text('address'), city: cityCode, state, country, postalCode: text('postalCode') }
    return {
      address: new PostalAddress().with({ ...owner, ...place }),
      phone: new Phone().with({ ...owner, phoneNo: text('phoneNo') }),
    }
  }
  const before = (name: string) => heldBefore(party, name)
  const isMoved = before(names.city) !== party.getPropertyValue(names.city)
  const now = rowsOf(name => party.getPropertyValue(name), city)
  const known = rowsOf(before, isMoved ? new City() : city)
  return [
    ...store('cm_postal_address', noteChanges(now.address, known.address), addressId, context),
    ...store('cm_phone', noteChanges(now.phone, known.phone), phoneId, context),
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
    : [insertNew('sfa_customer_image_map', photo.with({ ownerType, ownerid }), context)]
}
