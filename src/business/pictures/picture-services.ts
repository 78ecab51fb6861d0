import { BusinessData } from '../../framework/record.ts'
import { update } from '../../framework/record-sql.ts'
import type { Service, Services } from '../../framework/services.ts'
import { Sql, sql } from '../../framework/sql.ts'
import { positionOf } from '../../platform/places.ts'
import { CustomerImageMap } from '../../records/customers.ts'
import { pictureOf } from '../parties/new-party.ts'
import { insertAll } from '../rows/stamped-rows.ts'

/** Where parties of a kind are stored, and under which keys a party and its pictures come. */
interface Pictured {
  table: string
  key: string
  party: string
  /** What each picture shows. */
  pictures: Record<string, string>
}

/** Adds pictures to a party. Where nobody knows yet where the party is, it is where they were taken. */
const savePictures =
  ({ table, key, party: input, pictures }: Pictured): Service =>
  async (context, db) => {
    const party = context.inputData.get(input)
    const code = party instanceof BusinessData && String(party.getPropertyValue(key) ?? '')
    if (!code) return context.refuse('The request names no party.')
    const Party = party.constructor as new () => BusinessData & { latitude: string; longitude: string }
    const found = sql`select latitude, longitude from ${new Sql(table)} where ${new Sql(key)} = ${code}`
    const stored = await db.first(Party, found)
    if (!stored) return context.refuse('This party is not known any more.')
    const taken = Object.entries(pictures).map(([name, kind]) =>
      pictureOf(context.input(CustomerImageMap, name), kind, code),
    )
    const rows = insertAll(context, { sfa_customer_image_map: taken })
    const place = new Party().setPropertyValue(key, code)
    for (const name of ['latitude', 'longitude']) place.setPropertyValue(name, party.getPropertyValue(name))
    const isNews = !positionOf(stored) && positionOf(party as typeof stored)
    await db.write(isNews ? [...rows, update(table, place, key)] : rows)
  }

/** Module "FMCG". */
export const partyPictureServices: Services = {
  'CUSTOMER_IMAGE_SAVE_SERVICE*': savePictures({
    table: 'sfa_customer',
    key: 'customerCode',
    party: 'CUSTOMER_MASTER',
    pictures: { CUSTOMER_IMAGES: 'Customer', CUSTOMER_IMAGES1: 'VisitingCard' },
  }),
  'DEALER_IMAGE_SAVE_SERVICE*': savePictures({
    table: 'sfa_dealer_detail',
    key: 'dealerCode',
    party: 'DEALER_MASTER',
    pictures: { DEALER_IMAGES: 'Dealer' },
  }),
  'HOSPITAL_IMAGE_SAVE_SERVICE*': savePictures({
    table: 'sfa_hospital_master',
    key: 'hospitalId',
    party: 'HOSPITAL_MASTER',
    pictures: { CUSTOMER_IMAGES: 'Hospital' },
  }),
}
