import { Sql, since, sql } from '../../framework/sql.ts'

export type ContactTable = 'cm_phone' | 'cm_email_address'

/**
 * The `rowid` of a party's phone number or e-mail address that is in force, if possible of the party's type: others may have
 * rows under the same code. The party is the expression of its code.
 */
export const contactOf = (table: ContactTable, party: Sql, type = ''): Sql => sql`(
  select own.rowid from ${new Sql(table)} own where own.addressownerid = ${party}
    and (own.enddate is null or ${since('own.enddate', new Date())})
  order by ifnull(own.addressownertype, ${type}) = ${type} desc, own.rowid limit 1)`
