import { type Sql, sql, validOn } from '../../framework/sql.ts'

/** How often the party is to be visited in the day's month. */
export const visitNorm = (accountManagerCode: string | undefined, day: Date): Sql => sql`(
  select target.noofvisitspermonth from sfa_call_target target
  where target.customercode = party.partycode and target.accountmanagercode = ${accountManagerCode}
    and ${validOn('target', day)} order by target.startdate desc limit 1)`
