import { type Sql, sql, validOn } from '../../framework/sql.ts'

/** Whether a product is sold on the day; for a table or query named "product". */
export const sellable = (day: Date): Sql => sql`upper(product.status) = 'ACTIVE' and ${validOn('product', day)}`
