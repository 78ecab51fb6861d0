import { dayText, Sql } from '../src/framework/sql.ts'
import { columnsOf, type TableName, tables, words } from '../src/records/tables.ts'

// What the firm knows of its parties, and what it owes its people. Phones offer more of it than their users may change:
// such a change isn't taken, whatever came with it is, and the phone gets the firm's row back.

/** The territory that a party belongs to; of several, one of the writer's. */
const holder = (map: TableName, key: string, party: string): string => `(
  select map.accountmanagercode from ${map} map where map.${key} = ${party} and map.accountmanagercode is not null
  order by map.accountmanagercode not in (select code from writer) limit 1)`
const doctor = (code: string): string => holder('sfa_cust_acctmgr_map', 'customercode', code)
const chemist = (code: string): string => holder('sfa_dealer_customer_map', 'dealercode', code)

const ofDoctor = doctor('row.customercode')
const party = (code: string): string => `ifnull(${doctor(code)}, ${chemist(code)})`
const contact = party('row.addressownerid')

/** SQL about a "row"; nobody's yet where it is null. */
const owners: { [K in TableName]?: string } = {
  sfa_customer: ofDoctor,
  sfa_customer_anniversary: ofDoctor,
  sfa_customer_available_time: ofDoctor,
  sfa_customer_education: ofDoctor,
  sfa_cust_acctmgr_map: `ifnull(${ofDoctor}, row.accountmanagercode)`,
  sfa_dealer_detail: chemist('row.dealercode'),
  sfa_dealer_customer_map: 'row.accountmanagercode',
  cm_postal_address: contact,
  cm_phone: contact,
  cm_email_address: contact,
  // Everybody may add a photo.
  sfa_customer_image_map: `(select ${party('known.ownerid')} from sfa_customer_image_map known
    where known.id = row.id and ifnull(known.createdby, '') not in (select code from writer))`,
  hr_leave_balance: "'the firm'",
  sfa_mm_item_master_dispatch: 'row.employeeid',
}

/** What leaves move in a balance, and visits in a colleague's parcel. */
const moved: { [K in TableName]?: string[] } = {
  hr_leave_balance: ['leavetaken', 'balanceleave'],
  sfa_mm_item_master_dispatch: ['availablequantity', 'clientlastmodifiedon', 'createdon', 'lastmodifiedon'],
}

function masterTriggers([name, owner]: [string, string]): Sql[] {
  const table = tables[name as TableName]
  const isForeign = (row: string): string => `${owner.replaceAll('row.', `${row}.`)} not in (select code from writer)`
  const same = (row: string): string =>
    words(table.key)
      .map(key => `stored.${key} = ${row}.${key}`)
      .join(' and ')
  const columns = [...columnsOf(table).keys()].filter(column => !moved[name as TableName]?.includes(column))
  // Where nobody has told yet where a party is, whoever stands there may.
  const isPlaced = name !== 'cm_postal_address' && columns.includes('latitude')
  const others = columns.filter(column => !/^(latitude|longitude|lastmodified|verified)/.test(column))
  const of = (row: string): string => others.map(column => `${row}.${column}`).join()
  const places = isPlaced ? ` and not (old.latitude is null and (${of('old')}) is (${of('new')}))` : ''
  const place = isPlaced
    ? 'latitude = ifnull(latitude, new.latitude), longitude = ifnull(longitude, new.longitude), '
    : ''
  const actions = {
    insert: `${isForeign('new')} or exists (select 1 from ${name} stored where ${same('new')} and ${isForeign('stored')})`,
    [`update of ${columns}`]: isForeign('old') + places,
  }
  return Object.entries(actions).map(
    ([action, foreign], i) =>
      new Sql(`create temp trigger ${name}_master${i} before ${action} on ${name}
        when exists (select 1 from writer) and (${foreign}) begin
          update ${name} as stored set ${place}syncstamp = syncstamp where ${same(i ? 'old' : 'new')};
          select raise(ignore);
        end`),
  )
}

/**
 * A leave takes its days from the balance, and gives them back when it is cancelled or deleted. One that was applied for before
 * its year had a balance has taken none, and doesn't know its days without pay.
 */
function leaveTriggers(): Sql[] {
  const move = (leave: string, [taken, left]: readonly string[]): string => `
    update hr_leave_balance as balance set leavetaken = ifnull(leavetaken, 0) ${taken} leave.leaveperiod,
      balanceleave = ifnull(balanceleave, 0) ${left} leave.leaveperiod
    from hr_leave_transaction leave where leave.leavetxnid = ${leave}.leavetxnid and leave.status is not 'rts003'
      and leave.lopindays is not null
      and balance.employeecode = leave.employeecode and balance.leavetype = leave.leavetype
      and ${dayText('leave.enddate').text} between ${dayText('balance.startdate').text}
        and ifnull(${dayText('balance.enddate').text}, '9999');`
  const table = 'hr_leave_transaction'
  const changed = `update of ${[...columnsOf(tables[table]).keys()]}`
  const moves = {
    'before insert': move('new', '-+'.split('')),
    'after insert': move('new', '+-'.split('')),
    [`before ${changed}`]: move('old', '-+'.split('')),
    [`after ${changed}`]: move('new', '+-'.split('')),
    'before delete': move('old', '-+'.split('')),
  }
  return Object.entries(moves).map(
    ([when, statement], i) =>
      new Sql(`create temp trigger leave_balance${i} ${when} on ${table} when exists (select 1 from writer)
        begin ${statement} end`),
  )
}

export const masterRights = (): Sql[] => [...Object.entries(owners).flatMap(masterTriggers), ...leaveTriggers()]
