import { Sql } from '../../framework/sql.ts'

/**
 * Two phones may each have begun a month's plan: in this order of its rows in `sfa_callplanner_status` the one that counts
 * comes first, which has come furthest. That goes by the alphabet: APPROVED, RETURN, REVIEW, WIP, then those without a status.
 */
export const furthestFirst = new Sql("nullif(processstatus, '') collate nocase nulls last")
