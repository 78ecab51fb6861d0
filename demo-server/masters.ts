import { dayText, Sql } from '../src/framework/sql.ts'
import { columnsOf, type TableName, tables, words } from './tables.ts'

// What the firm knows of its parties, and what it owes its people. Phones offer more of it than their users may change:
// such a change isn't taken, whatever came with it is, and the phone gets the firm's row back.

/** The territory that a party belongs to; of several, one of the writer's. */
const holder = (map: TableName, key: string, party: string): string => `(
  select map.accountmanagercode from ${map} map where map.${key} = ${party} and map.accountmanagercode is not null
  order by map.accountmanagercode not in (select code from writer) limit 1)`
const ofDoctor = (code: string): string => holder('sfa_cust_acctmgr_map', 'customercode', code)
const ofChemist = (code: string): string => holder('sfa_dealer_customer_map', 'dealercode', code)
const ofParty = (code: string): string => `coalesce(${ofDoctor(code)}, ${ofChemist(code)},
  (select acmcode from sfa_wholeseller_master where wholesellerid = ${code}))`

const doctor = ofDoctor('row.customercode')
const contact = ofParty('row.addressownerid')

/** Whose a "row" is, as SQL; nobody's yet where it is null. */
const owners: { [K in TableName]?: string } = {
  sfa_customer: doctor,
  sfa_customer_anniversary: doctor,
  sfa_customer_available_time: doctor,
  sfa_customer_education: doctor,
  sfa_cust_acctmgr_map: `ifnull(${doctor}, row.accountmanagercode)`,
  sfa_dealer_detail: ofChemist('row.dealercode'),
  sfa_dealer_customer_map: 'row.accountmanagercode',
  sfa_wholeseller_master: 'row.acmcode',
  sfa_wholeseller_stockist_map: 'row.acmcode',
  sfa_whole_saler_invoice_details: ofParty('row.wholesalercode'),
  cm_postal_address: contact,
  cm_phone: contact,
  cm_email_address: contact,
  // Everybody may add a photo. Those of invoices are their wholesaler's.
  sfa_customer_image_map: `(select ${ofParty('ifnull(invoice.wholesalercode, known.ownerid)')}
    from sfa_customer_image_map known left join sfa_whole_saler_invoice_details invoice on invoice.id = known.ownerid
    where known.id = row.id and ifnull(known.createdby, '') not in (select code from writer))`,
  hr_leave_balance: "'the firm'",
  sfa_mm_item_master_dispatch: 'row.employeeid',
  sfa_mm_item_master_cycle_transactiion_details: 'row.employeeid',
  sfa_cqm_details: 'row.empcode',
  sfa_customer_grouping_map: '(select accountmanagercode from sfa_customer_grouping where groupid = row.groupid)',
}

/** What others may change: where a party is, what leaves take from a balance, and what visits take from a parcel. */
const free: { [K in TableName]?: string[] } = {
  sfa_customer: ['latitude', 'longitude'],
  sfa_dealer_detail: ['latitude', 'longitude'],
  hr_leave_balance: ['leavetaken', 'balanceleave'],
  sfa_mm_item_master_dispatch: ['availablequantity', 'clientlastmodifiedon', 'createdon', 'lastmodifiedon'],
}

function masterTriggers([name, owner]: [string, string]): Sql[] {
  const table = tables[name as TableName]
  const others = free[name as TableName] ?? []
  const columns = [...columnsOf(table).keys()].filter(column => !others.includes(column))
  const isForeign = (row: string): string => `${owner.replaceAll('row.', `${row}.`)} not in (select code from writer)`
  const isSame = (row: string): string =>
    words(table.key)
      .map(key => `stored.${key} = ${row}.${key}`)
      .join(' and ')
  // Whoever stands at a party may say where it is, if nobody has.
  const place = others.includes('latitude')
    ? 'latitude = ifnull(latitude, new.latitude), longitude = ifnull(longitude, new.longitude),'
    : ''
  /** The row stays as it is, but for its place, and the phone gets it again. */
  const keep = (action: string, row: 'new' | 'old', when: string, set = place): Sql =>
    new Sql(`create temp trigger ${name}_kept_at_${action.slice(0, 6)} before ${action} on ${name}
      when exists (select 1 from writer) and (${when}) begin
        update ${name} as stored set ${set} syncstamp = syncstamp where ${isSame(row)};
        select raise(ignore);
      end`)
  const isTaken = `exists (select 1 from ${name} stored where ${isSame('new')} and ${isForeign('stored')})`
  return [
    keep('insert', 'new', `${isForeign('new')} or ${isTaken}`),
    keep(`update of ${columns}`, 'old', isForeign('old')),
    keep('delete', 'old', isForeign('old'), ''),
  ]
}

/**
 * A leave takes its days from the balance, and gives them back when it is cancelled or deleted. One that was applied for before
 * its year had a balance has taken none, and doesn't know its days without pay.
 */
function leaveTriggers(): Sql[] {
  const table = 'hr_leave_transaction'
  const take = (row: 'new' | 'old', times: 1 | -1): string => `
    update hr_leave_balance as balance set leavetaken = ifnull(leavetaken, 0) + ${times} * leave.leaveperiod,
      balanceleave = ifnull(balanceleave, 0) - ${times} * leave.leaveperiod
    from hr_leave_transaction leave where leave.leavetxnid = ${row}.leavetxnid and leave.status is not 'rts003'
      and leave.lopindays is not null
      and balance.employeecode = leave.employeecode and balance.leavetype = leave.leavetype
      and ${dayText('leave.enddate').text} between ${dayText('balance.startdate').text}
        and ifnull(${dayText('balance.enddate').text}, '9999');`
  const changed = `update of ${[...columnsOf(tables[table]).keys()]}`
  const moves = {
    // The row that the new one replaces.
    'before insert': take('new', -1),
    'after insert': take('new', 1),
    [`before ${changed}`]: take('old', -1),
    [`after ${changed}`]: take('new', 1),
    'before delete': take('old', -1),
  }
  return Object.entries(moves).map(
    ([when, statement], i) =>
      new Sql(`create temp trigger leave_balance${i} ${when} on ${table} when exists (select 1 from writer)
        begin ${statement} end`),
  )
}

export const masterRights = (): Sql[] => [...Object.entries(owners).flatMap(masterTriggers), ...leaveTriggers()]
