import { plantRows } from '../demo-server/data.ts'
import { prepareTables } from '../demo-server/schema.ts'
import { columnsOf, type TableName, tables } from '../demo-server/tables.ts'
import type { Database } from '../src/framework/database.ts'
import { tuneSearch } from '../src/framework/indexes.ts'
import { Sql } from '../src/framework/sql.ts'

/** So often the demo firm's own people, parties and visits stand in the large territory. */
const copies = 36
/** What each copy did, it did so many days before the last one. */
const daysBetween = 20

const words = (list: string): string[] => list.split(/\s+/)

const people = `hr_employee hr_employee_role hr_employee_division sfa_account_manager sfa_account_manager_relation
  sfa_employee_accmgr_map`
const parties = `cm_postal_address cm_phone cm_email_address sfa_customer sfa_customer_anniversary sfa_customer_contact
  sfa_customer_hospital_map sfa_customer_image_map sfa_cust_acctmgr_map sfa_call_target sfa_hospital_bed_details
  sfa_hospital_master sfa_dealer_detail sfa_dealer_customer_map sfa_dealer_sub_dealer_map
  sfa_dealer_contact_person_details sfa_dealer_favourite_product_details sfa_dealer_stockist_map
  sfa_customer_grouping_map sfa_customer_wise_potential sfa_customer_brand_mapping_data sfa_preferred_customer_margin
  sfa_cqm_details`
const products = `sfa_product sfa_product_description sfa_product_group_map sfa_product_price_mapping
  sfa_product_tax_group_map sfa_base_price`
const work = `cm_event cm_event_attendees sfa_call_attendance sfa_detailing_calllog sfa_content_feedback sfa_content_trp
  sfa_brand_activity_outcome sfa_followup_details sfa_pob_details sfa_rcpa sfa_rcpa_detail sfa_rcpa_competitor_details
  sfa_purchase_order_master sfa_purchase_order_item sfa_mm_item_transaction sfa_survey_jccinput`

/** The columns that name what is copied, besides the tables' own keys. */
const partyCodes = `addressownerid customercode dealercode eventid hospitalcode orderid ownerid partycode productcode
  providercode providerid rcpaid requestorid subdealercode`
const days = 'calldate date enddate issuedate jccinputdate orderdate rcpadate startdate'

/** The demo firm's rows once more for each copy, with codes and days of their own. */
function multiply(list: string, codes: string, moved = ''): Sql[] {
  const renamed = new Set(words(codes))
  const shifted = new Set(words(moved))
  return words(list).map(name => {
    const table = tables[name as TableName]
    const values = [...columnsOf(table).keys()].map(column => {
      if (shifted.has(column)) return `${column} - n * ${daysBetween * 86_400_000}`
      if (column !== table.key && !renamed.has(column)) return column
      // Numbers stay numbers.
      return `${column} || iif(${column} glob '*[^0-9]*', '~', '') || substr('0' || n, -2)`
    })
    return new Sql(`with recursive copy(n) as (select 1 union all select n + 1 from copy where n < ${copies - 1})
      insert into ${name}(${[...columnsOf(table).keys()]}) select ${values} from ${name} cross join copy`)
  })
}

/** What makes the demo firm a large one: 2,000 doctors, 1,700 chemists and retailers, 58,000 visits, a team of 140. */
export const enlarge: readonly Sql[] = [
  ...multiply(people, 'accountmanagercode employeecode employeeid'),
  ...multiply(parties, partyCodes),
  ...multiply(products, 'productcode'),
  ...multiply(work, partyCodes, days),
]

/** What a phone holds after two years of work in a large territory. */
export async function fillTerritory(db: Database): Promise<void> {
  await db.write([new Sql('pragma cache_size = -200000')])
  await prepareTables(db)
  await plantRows(db, new Date())
  // Only the server's tables count their changes.
  const triggers = await db.rows(new Sql("select name from sqlite_master where type = 'trigger'"))
  await db.write([...triggers.map(({ name }) => new Sql(`drop trigger ${name}`)), ...enlarge])
  await tuneSearch(db)
  await db.write([new Sql('pragma cache_size = -32768')])
}
