import { getToday } from '../../framework/days.ts'
import { type Sql, sql, validOn } from '../../framework/sql.ts'

// Whom territories have on a day, as the codes for a condition's list. Territories are codes, or a query of them.

export const doctorsOf = (territories: Sql | readonly string[], day = getToday()): Sql => sql`
  select map.customercode from sfa_cust_acctmgr_map map
  where map.accountmanagercode in (${territories}) and ${validOn('map', day)}`

/** Chemists, and the retailers of the trade. */
export const shopsOf = (territories: Sql | readonly string[], day = getToday()): Sql => sql`
  select map.dealercode from sfa_dealer_customer_map map
  where map.accountmanagercode in (${territories}) and ${validOn('map', day)}`
