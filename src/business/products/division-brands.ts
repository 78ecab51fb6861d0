import { type Sql, sql, validOn } from '../../framework/sql.ts'

/** Codes of the brands that a division sells, or promotes for another; those valid on the day, or all. */
export function divisionBrands(divisionCode: string | Sql | undefined, day?: Date): Sql {
  const valid = (map: string): Sql => (day ? sql` and ${validOn(map, day)}` : sql``)
  return sql`
    select own.productcode from sfa_brand_division_map_data own
    where own.divisioncode = ${divisionCode}${valid('own')}
    union select shared.brandcode from sfa_copromote_brand_division_map shared
    where shared.divisioncode = ${divisionCode}${valid('shared')}`
}
