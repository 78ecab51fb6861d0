import { picturePath } from '../../../business/pictures/picture-path.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import type { Services } from '../../../framework/services.ts'
import { join, Sql, sql, validOn } from '../../../framework/sql.ts'
import { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { ownTerritories } from '../../../shell/team.ts'
import type { PartyType } from '../party-photos.ts'

/** Joins the latest of the rows that a party has in the table. */
const latest = (table: string, alias: string, condition: Sql): Sql => sql`
  left join ${new Sql(table)} ${new Sql(alias)} on ${new Sql(alias)}.id = (
    select row.id from ${new Sql(table)} row where ${condition} order by row.startdate desc limit 1)`

/** The party's address with its city, its phone, and its photos: `<alias>.id` and `<alias>.path`. */
const belongings = (type: PartyType, code: Sql, photos: Record<string, string>): Sql => {
  const owned = sql`row.addressownerid = ${code} and row.addressownertype = ${type}`
  const joined = Object.entries(photos).map(([alias, imageTo]) =>
    latest(
      'sfa_customer_image_map',
      alias,
      sql`row.ownerid = ${code} and row.ownertype = ${type} and row.imageto = ${imageTo}`,
    ),
  )
  return sql`
    ${latest('cm_postal_address', 'address', owned)} left join osp_city city on city.citycode = address.city
    ${latest('cm_phone', 'phone', owned)} ${join(joined, ' ')}`
}

const where = new Sql(`address.address1 as address, address.postalcode, address.city as citycode, city.cityname,
  address.state as statecode, address.country as countrycode`)

const invoices = (code: Sql): Sql =>
  sql`(select count(*) from sfa_whole_saler_invoice_details invoice where invoice.wholesalercode = ${code}) as invoicecount`

/** The wholesalers of the employee's territories, by name. */
const listWholesalers = (context: FrameworkContext, db: Database): Promise<WholesellerMasterExt[]> =>
  db.select(
    WholesellerMasterExt,
    sql`
    select master.wholesellerid, master.contactpersonname, master.firmname, master.startdate, master.enddate, master.dob,
      master.doa, master.acmcode, master.versionno as localversionno, ${where}, address.id as postaladdressid,
      phone.phoneno as phonenumber, phone.id as phonenumberid,
      person.id as imagemappersonid, ${picturePath('person')} as personimagepath,
      firm.id as imagemapfirmid, ${picturePath('firm')} as firmimagepath, ${invoices(new Sql('master.wholesellerid'))}
    from sfa_wholeseller_master master
    ${belongings('Wholesaler', new Sql('master.wholesellerid'), { person: 'Person', firm: 'Firm' })}
    where master.acmcode in (${ownTerritories(context)}) and ${validOn('master', new Date())}
    order by master.contactpersonname collate nocase`,
  )

/** The retailers of the employee's territories, by name; the shop's name stands for the person and the firm. */
const listRetailers = (context: FrameworkContext, db: Database): Promise<WholesellerMasterExt[]> =>
  db.select(
    WholesellerMasterExt,
    sql`
    select dealer.dealercode as wholesellerid, dealer.dealercode as employeecode, dealer.dealername as employeename,
      dealer.dealername as contactpersonname, ifnull(phone.phoneno, dealer.brnnumber) as phonenumber, dealer.startdate,
      dealer.versionno, ${where},
      address.id as cmpostaladdressid, phone.id as phonenumberid, map.id as dealercustomerid,
      contract.id as contractimgid, ${picturePath('contract')} as contractimgpath,
      cheque.id as cancelchequeimgid, ${picturePath('cheque')} as cancelchequeimgpath,
      display.id as windowimgid, ${picturePath('display')} as windowimgpath,
      front.id as frontviewimgid, ${picturePath('front')} as frontviewimgpath, ${invoices(new Sql('dealer.dealercode'))}
    from sfa_dealer_detail dealer
    join sfa_dealer_customer_map map on map.id = (
      select tie.id from sfa_dealer_customer_map tie
      where tie.dealercode = dealer.dealercode and tie.accountmanagercode in (${ownTerritories(context)})
        and ${validOn('tie', new Date())} limit 1)
    ${belongings('Retailer', new Sql('dealer.dealercode'), {
      contract: 'ContractForm',
      cheque: 'CancelCheque',
      display: 'WindowImage',
      front: 'FrontView',
    })}
    where dealer.dealertype = 'Retailer' and ${validOn('dealer', new Date())} order by dealer.dealername collate nocase`,
  )

const answer =
  (list: typeof listWholesalers) =>
  async (context: FrameworkContext, db: Database): Promise<void> => {
    context.addOutputListData('QUERY_DATA_LIST', await list(context, db))
  }

export const partyLists: Services = {
  'WHOLESELLER_DETAILS_LIST_RETRIEVE_SERVICE*': answer(listWholesalers),
  'RETAILER_DETAILS_LIST_RETRIEVE_SERVICE*': answer(listRetailers),
}

export const retailerLists: Services = { 'RETAILER_MODIFY_ONLOAD_SCREEN_DATA*': answer(listRetailers) }
