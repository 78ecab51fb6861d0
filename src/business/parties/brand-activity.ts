import type { Database } from '../../framework/database.ts'
import { sql } from '../../framework/sql.ts'
import { BrandActivityOutCome } from '../../records/calls.ts'

/**
 * What was reported of the brands, the latest first; the texts travel under the codes' names, the codes under the texts'.
 * What the firm no longer lists isn't told; a brand may lack any of the three.
 */
export const queryBrandActivity = (
  db: Database,
  partyCode: string | undefined,
  employee: string,
  limit = -1,
): Promise<BrandActivityOutCome[]> =>
  db.select(
    BrandActivityOutCome,
    sql`
    select line.brandcode, brand.bundlename as brandname, event.startdate as date,
      line.activity, activity.description as activitycode, line.outcome, outcome.description as outcomecode,
      line.nextfollowup, next.description as nextfollowupcode
    from cm_event event join sfa_brand_activity_outcome line on line.eventid = event.eventid
    join sfa_product_bundle brand on brand.bundlecode = line.brandcode
    left join fw_list_value activity on activity.code = line.activity
    left join fw_list_value outcome on outcome.code = line.outcome
    left join fw_list_value next on next.code = line.nextfollowup
    where (ifnull(activity.code, ''), ifnull(outcome.code, ''), ifnull(next.code, ''))
      = (ifnull(line.activity, ''), ifnull(line.outcome, ''), ifnull(line.nextfollowup, ''))
      and event.partycode = ${partyCode} and event.accountmanagercode in (
      select accountmanagercode from sfa_employee_accmgr_map where employeecode = ${employee})
    order by event.startdate desc limit ${limit}`,
  )
