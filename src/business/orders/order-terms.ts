import type { Database } from '../../framework/database.ts'
import { getToday } from '../../framework/days.ts'
import { inForce, Sql, sql, validOn } from '../../framework/sql.ts'
import type { SqlValue } from '../../platform/sql.ts'
import { ProductSubSchemes } from '../../records/schemes.ts'

/** The state of an address; codes are unique among the parties of a type only. */
export const stateOf = (db: Database, code: string | undefined, type: string): Promise<SqlValue> =>
  db.value(sql`select state from cm_postal_address where addressownerid = ${code}
    order by addressownertype = ${type} desc limit 1`)

/** Some tables name their validity apart. */
export const validFromTo = (table: string, day: Date): Sql => inForce(`${table}.validfrom`, `${table}.validto`, day)

export const slabColumns = new Sql(`slab.id, slab.schemeid, slab.amountfrom, slab.amountto, slab.discountrate,
  slab.subschemecategory, slab.productrangefrom`)

/** The percentages on an order's total, the highest slab first: it is the one that counts. */
export function listTotalOrderValueSchemes(db: Database, state: SqlValue): Promise<ProductSubSchemes[]> {
  const inState = sql`region.statecode = ${state} and ${validOn('region', getToday())}`
  return db.select(
    ProductSubSchemes,
    sql`
    select ${slabColumns}, type.description as schemename from sfa_product_sub_scheme slab
    join sfa_scheme_region_map region on region.schemeid = slab.schemeid and ${state === null ? sql`true` : inState}
    left join fw_list_value type on type.domain = 'SUB_SCHEME_TYPE' and type.code = slab.subschemetype
    where slab.subschemecategory = 'schemeCategory4' and ${validOn('slab', getToday())}
    order by cast(slab.amountfrom as real) desc`,
  )
}
