import type { FrameworkContext } from '../../src/framework/context.ts'
import type { Database } from '../../src/framework/database.ts'
import { formatDate } from '../../src/framework/dates.ts'
import { addMonths, getFirstDateOfMonth, getToday } from '../../src/framework/days.ts'
import { newPrefixedRecordId } from '../../src/framework/ids.ts'
import type { BusinessData } from '../../src/framework/record.ts'
import type { Service, ServiceAreas } from '../../src/framework/services.ts'
import { dayText, type Sql, since, sql, validOn } from '../../src/framework/sql.ts'
import { CompetitorBrand } from '../../src/records/brands.ts'
import { Phone } from '../../src/records/contact.ts'
import { Customer } from '../../src/records/customers.ts'
import { DealerDetail } from '../../src/records/dealers.ts'
import {
  ChemistDetailsFGData,
  ChemistTypesData,
  CompetitorsPrescribedMonth,
  CurrentProductSupportData,
  CustomerOpdFeeData,
  CustomerPotentialMonth,
  OlviMasterData,
  RegularKolData,
} from '../../src/records/doctor-profiles.ts'
import { Product } from '../../src/records/products.ts'
import { listValues } from '../../src/shell/parameters.ts'
import { queryEmployeeTeam, teamOf } from '../../src/shell/team.ts'

// Profiles are the server's alone: the records of each doctor's as texts, under the keys by which they come.
const tables = [
  sql`create table if not exists server_profile(customercode text primary key, olviid text, startdate integer)`,
  sql`create table if not exists server_profile_record(customercode text, part text, entry text)`,
]

const single = {
  DATA_ONE: OlviMasterData,
  DATA_TWO: CustomerOpdFeeData,
  DATA_SIX: RegularKolData,
  DATA_SEVEN: ChemistTypesData,
  DATA_EIGHT: CustomerPotentialMonth,
}
const several = {
  DATA_THREE: CompetitorsPrescribedMonth,
  DATA_FOUR: CurrentProductSupportData,
  DATA_FIVE: ChemistDetailsFGData,
}

async function read<R extends BusinessData>(db: Database, code: string, part: string, Row: new () => R): Promise<R[]> {
  const rows = await db.rows(
    sql`select entry from server_profile_record where customercode = ${code} and part = ${part}`,
  )
  return rows.map(({ entry }) => {
    const row = new Row()
    row.setKeyValue(String(entry))
    return row
  })
}

/** The customers of who asks and of the team. */
async function covered(context: FrameworkContext, db: Database): Promise<Sql> {
  const territories = (await teamOf(context, db)).map(({ accountManagerCode }) => accountManagerCode)
  return sql`select map.customercode from sfa_cust_acctmgr_map map
    where map.accountmanagercode in (${territories}) and ${validOn('map', new Date())}`
}

/** The doctor that is asked for, unless it is somebody else's. */
async function doctorOf(
  context: FrameworkContext,
  db: Database,
  code: string | undefined,
): Promise<string | undefined> {
  const isCovered = await db.value(sql`select 1 where ${code} in (${await covered(context, db)})`)
  if (code && isCovered !== null) return code
  context.refuse('This doctor is not in your territory.')
  return undefined
}

/** The territory's doctors with the ids of their profiles. */
const doctors =
  (list: string, which = sql`true`): Service =>
  async (context, db) => {
    await db.write(tables)
    const found = await db.select(
      Customer,
      sql`
      select customer.customercode, customer.customername, customer.speciality, area.areaname as location,
        profile.olviid, ifnull(profile.startdate, customer.startdate) as startdate
      from sfa_customer customer
      left join osp_location area on area.areacode = customer.location
      left join server_profile profile on profile.customercode = customer.customercode
      where ${which} and customer.customercode in (${await covered(context, db)})
      order by customer.customername collate nocase`,
    )
    context.addOutputListData(list, found)
  }

/** Who covers the doctor, each with the doctor's figures. */
async function coveredBy(db: Database, code: string): Promise<Customer[]> {
  const today = getToday()
  const territories = await db.rows(
    sql`select accountmanagercode as code from sfa_cust_acctmgr_map where customercode = ${code}`,
  )
  const people = await queryEmployeeTeam(
    db,
    today,
    territories.map(row => String(row.code)),
  )
  const [[opd], [regular], [type], [potential]] = await Promise.all([
    read(db, code, 'DATA_TWO', CustomerOpdFeeData),
    read(db, code, 'DATA_SIX', RegularKolData),
    read(db, code, 'DATA_SEVEN', ChemistTypesData),
    read(db, code, 'DATA_EIGHT', CustomerPotentialMonth),
  ])
  const types = await listValues(db, 'CHEMIST_TYPE')
  const doctor = sql`
    select customer.*, address.address1 as address, city.cityname as city, address.postalcode as postel,
      phone.phoneno as phone, email.emailid as email, anniversary.anniversarydate, profile.olviid
    from sfa_customer customer
    left join cm_postal_address address on address.addressownerid = customer.customercode
    left join osp_city city on city.citycode = address.city
    left join cm_phone phone on phone.addressownerid = customer.customercode
    left join cm_email_address email on email.addressownerid = customer.customercode
    left join sfa_customer_anniversary anniversary on anniversary.customercode = customer.customercode
    left join server_profile profile on profile.customercode = customer.customercode
    where customer.customercode = ${code} limit 1`
  return Promise.all(
    people.map(async person => {
      const { accountManagerCode, parentAccountManagerCode: above } = person
      const [leader] = above ? await queryEmployeeTeam(db, today, [above]) : []
      const entry = (await db.first(Customer, doctor)) ?? new Customer()
      return entry.with({
        accountManagerCode,
        division: person.divisionName,
        // The phones take it for the division's code.
        country: person.divisionID,
        empCode: person.employeeCode,
        empName: person.employeeName,
        hq: person.hqName,
        lplusOneName: leader?.employeeName,
        tinNumber: leader?.hqName,
        opd: opd?.opd,
        consulationFee: opd?.consulationFee,
        regular: regular?.regular,
        kol: regular?.kol,
        association: type?.chemistType,
        customerType: types.find(value => value.code === type?.chemistType)?.description,
        potentialMonth: potential?.potentialMonth,
      })
    }),
  )
}

async function addProducts(context: FrameworkContext, db: Database, code: string): Promise<void> {
  const [competitors, products, shares] = await Promise.all([
    read(db, code, 'DATA_THREE', CompetitorsPrescribedMonth),
    read(db, code, 'DATA_FOUR', CurrentProductSupportData),
    read(db, code, 'DATA_FIVE', ChemistDetailsFGData),
  ])
  const brands = await db.select(CompetitorBrand, sql`select * from sfa_competitor_brand order by competitorbrandname`)
  const chemists = await db.select(
    DealerDetail,
    sql`
    select distinct dealer.dealercode, dealer.dealername, dealer.rowid as id, person.contactpersonmobile as phone
    from sfa_dealer_customer_map map join sfa_dealer_detail dealer on dealer.dealercode = map.dealercode
    left join sfa_dealer_contact_person_details person on person.dealercode = dealer.dealercode
    where map.customercode = ${code} and ${validOn('map', new Date())}`,
  )
  const begin = getFirstDateOfMonth(addMonths(-3, getToday()))
  const visits = await db.rows(sql`select distinct ${dayText('startdate')} as day from cm_event
    where partycode = ${code} and partytype = 'Customer' and reminder = 'met' and ${since('startdate', begin)}
    order by day`)
  const months = new Map<string, string[]>()
  for (const { day: text } of visits) {
    const day = new Date(`${text}T00:00`)
    const month = formatDate(day, 'MMM-yyyy')
    months.set(month, [...(months.get(month) ?? []), formatDate(day, 'dd')])
  }
  context
    .addOutputListData('ALL_COMETITOR_BRAND_LIST', brands)
    .addOutputListData(
      'MODIFY_COMETITOR_BRAND_LIST',
      competitors.flatMap(({ cometitorsBrandCode, quantity, value }) => {
        const brand = brands.find(({ competitorbrandcode }) => competitorbrandcode === cometitorsBrandCode)
        return brand ? [new CompetitorBrand().with({ ...brand.fields, quantity, value })] : []
      }),
    )
    .addOutputListData('ALL_PROUCT_LIST', await db.select(Product, sql`select * from sfa_product order by productname`))
    .addOutputListData(
      'MODIFY_PROUCT_LIST',
      products.map(({ productCode, quantity, value }) =>
        new Product().with({ productCode, quantity, value, status: 'Active' }),
      ),
    )
    .addOutputListData(
      'LAST_FOUR_MONTH_LIST',
      [...months].map(([productCode, days]) => new Product().with({ productCode, productName: days.join(', ') })),
    )
    .addOutputListData(
      'DEALER_CUSTOMER_MAP_LIST',
      chemists.map(chemist => chemist.with({ fg: shares.find(({ id }) => id === String(chemist.id))?.fg })),
    )
}

/** The profile as it was sent; what a doctor's chemists honour is kept where nothing new is told. */
async function save(context: FrameworkContext, db: Database): Promise<void> {
  const customerCode = await doctorOf(context, db, context.input(OlviMasterData, 'DATA_ONE')?.customerCode)
  if (!customerCode) return
  await db.write(tables)
  const sent = [
    ...Object.entries(single).map(([part, Row]) => [part, [context.input<BusinessData>(Row, part)]] as const),
    ...Object.entries(several).map(([part, Row]) => [part, context.inputList<BusinessData>(Row, part)] as const),
  ]
  const shares = context.inputList(ChemistDetailsFGData, 'DATA_FIVE').map(({ id }) => `%id=${id};%`)
  const { phoneNo } = context.input(Phone, 'PHONE_DETAILS') ?? {}
  await db.write([
    sql`insert into server_profile values(${customerCode}, ${newPrefixedRecordId('OLV')}, ${new Date()})
      on conflict do nothing`,
    sql`delete from server_profile_record where customercode = ${customerCode} and part <> 'DATA_FIVE'`,
    ...shares.map(
      share => sql`delete from server_profile_record where customercode = ${customerCode} and entry like ${share}`,
    ),
    ...sent.flatMap(([part, rows]) =>
      rows.flatMap(row =>
        row ? [sql`insert into server_profile_record values(${customerCode}, ${part}, ${row.getKeyValue()})`] : [],
      ),
    ),
    ...(phoneNo ? [sql`update cm_phone set phoneno = ${phoneNo} where addressownerid = ${customerCode}`] : []),
  ])
}

export const operations: ServiceAreas = {
  CUSTOMER_PROFILE: async () => ({
    GET_CUSTOMER_LIST: doctors('ONLOAD_DATA'),
    GET_PROFILED_CUSTOMER_LIST: doctors('ONLOAD_CUSTOMER_DATA', sql`profile.olviid is not null`),
    async GET_ONLOAD_DATA_DETAILS(context, db) {
      await db.write(tables)
      const customerCode = await doctorOf(context, db, context.input(Customer, 'CUSTOMER_DETAILS')?.customerCode)
      if (!customerCode) return
      context
        .addOutputListData('CHEMIST_TYPE', await listValues(db, 'CHEMIST_TYPE'))
        .addOutputListData('EMPLOYEE_CUSTOMER_DETAILS', await coveredBy(db, customerCode))
      await addProducts(context, db, customerCode)
    },
    GET_ALL_DATA_DETAILS: save,
    GET_UPDATE_DATA_DETAILS: save,
  }),
}
