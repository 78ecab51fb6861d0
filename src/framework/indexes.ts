import type { Database } from './database.ts'
import { Sql, sql } from './sql.ts'

/** What the services search by, besides the keys of the tables. Each one costs at every save and download. */
const searched = [
  'cm_email_address(addressownerid)',
  'cm_event(partycode,startdate)',
  'cm_event(startdate)',
  'cm_event_attendees(eventid,attendeecode)',
  'cm_phone(addressownerid)',
  'cm_postal_address(addressownerid)',
  'fw_list_value(code)',
  'sfa_base_price(productcode)',
  'sfa_call_attendance(partycode)',
  'sfa_call_target(customercode)',
  'sfa_cust_acctmgr_map(accountmanagercode)',
  'sfa_cust_acctmgr_map(customercode)',
  'sfa_customer_grouping_map(customercode)',
  'sfa_customer_grouping_map(groupid)',
  'sfa_customer_image_map(ownerid)',
  'sfa_dealer_customer_map(customercode)',
  'sfa_detailing_calllog(eventid)',
  'sfa_mm_item_transaction(eventid)',
  'sfa_purchase_order_item(orderid)',
]

const nameOf = (place: string): string => `searched_${place.replace(/\W+/g, '_')}`

/**
 * Makes the indexes that neither the firm's scripts nor an earlier download have made, drops those that only earlier versions
 * searched by, and lets the database look at how much its tables hold now.
 */
export async function tuneSearch(db: Database): Promise<void> {
  const known = await db.rows(sql`
    select lower(made.name) || '(' || ifnull(group_concat(ifnull(lower(part.name), '?')) || ',', '') as place
    from sqlite_master made left join pragma_index_list(made.name) known on not known.partial
    left join pragma_index_info(known.name) part where made.type = 'table' group by made.name, known.name`)
  const exists = (start: string): boolean => known.some(({ place }) => String(place).startsWith(start))
  const missing = searched.filter(place => exists(place.replace(/[^(]*$/, '')) && !exists(place.replace(')', ',')))
  const indexes = missing.map(place => `create index ${nameOf(place)} on ${place}`)
  const names = new Set<unknown>(searched.map(nameOf))
  const made = await db.rows(sql`select name from sqlite_master where type = 'index' and name glob 'searched_*'`)
  const outdated = made.flatMap(({ name }) => (names.has(name) ? [] : `drop index ${name}`))
  // All tables, in a bounded time.
  for (const text of [...outdated, ...indexes, 'pragma optimize = 0x10012'])
    try {
      await db.write([new Sql(text)])
    } catch (error) {
      // On a full phone everything works without, if slowly.
      console.error(error)
    }
}
