import { picturePath } from '../../../business/pictures/picture-path.ts'
import { changeRow, insertRow } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import type { Services } from '../../../framework/services.ts'
import { Sql, sql, validOn } from '../../../framework/sql.ts'
import { deleteRows } from '../../../framework/sync.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import { WholeSalerInvoiceDetails, WholesellerMasterExt } from '../../../records/wholesalers.ts'
import type { PartyType } from '../party-photos.ts'
import { storePhoto } from './party-rows.ts'

const invoiceTable = 'sfa_whole_saler_invoice_details'

/** Who may have issued a wholesaler's invoices: earlier distributors too. */
async function listDistributors(context: FrameworkContext, db: Database): Promise<void> {
  const party = context.input(WholesellerMasterExt, 'WHOLE_SALAR_INPUT_DETAILS')
  const distributors = await db.select(
    WholeSalerInvoiceDetails,
    sql`
    select distinct map.stockistid as stockistcode, stockist.stockistname
    from sfa_wholeseller_stockist_map map
    join sfa_stockist_master_data stockist on stockist.stockistcode = map.stockistid and ${validOn('stockist', new Date())}
    where map.wholesellerid = ${party?.wholesellerId} order by stockist.stockistname collate nocase`,
  )
  context.addOutputListData('WHOLESALER_STOCKIST_LIST', distributors)
}

/** The party's invoices, the latest first, with the id and the path of their photos. */
async function listInvoices(context: FrameworkContext, db: Database): Promise<void> {
  const party = context.input(WholesellerMasterExt, 'WHOLESALER_INVOICE_VIEW_INPUT_DATA')
  const invoices = await db.select(
    WholeSalerInvoiceDetails,
    sql`
    select invoice.*, stockist.stockistname, photo.id as imgid,
      ifnull(${picturePath('photo')}, invoice.filepath) as filepath
    from sfa_whole_saler_invoice_details invoice
    left join sfa_stockist_master_data stockist on stockist.stockistcode = invoice.stockistcode
    left join sfa_customer_image_map photo on photo.id = (
      select image.id from sfa_customer_image_map image
      where image.ownerid = invoice.id and image.imageto = 'Invoice' order by image.startdate desc limit 1)
    where invoice.wholesalercode = ${party?.wholesellerId} order by invoice.invoicedate desc, invoice.id desc`,
  )
  context.addOutputListData('SELECTED_WHOLESALER_INVOICE_LIST_FOR_MODIFY', invoices)
}

/** New, changed and removed invoices of one party, together or not at all. */
async function saveInvoices(context: FrameworkContext, db: Database): Promise<void> {
  const invoices = (list: string) => context.inputList(WholeSalerInvoiceDetails, list)
  const photos = [
    ...context.inputList(CustomerImageMap, 'WHOLESALER_CUSTOMER_IMAGE_LIST_DATA'),
    ...context.inputList(CustomerImageMap, 'UPDATE_CUSTOMER_IMG_INVOICE_DETAILS_LIST'),
  ]
  const { employeeCode } = context.session
  await db.write([
    ...invoices('WHOLESALER_INVOICE_SAVE_FILE_PATH_LIST_DATA').flatMap(row => [
      insertRow(invoiceTable, row, context),
      // An earlier try, whose answer the phone hasn't heard, has brought the photo, too.
      sql`delete from sfa_customer_image_map where ownerid = ${row.id} and imageto = 'Invoice'`,
    ]),
    ...invoices('WHOLESALER_INVOICE_UPDATE_FILE_PATH_LIST_DATA').flatMap(row => [
      // A changed invoice is handed in anew.
      sql`update ${new Sql(invoiceTable)} set createdon = ${new Date()} where id = ${row.id}`,
      changeRow(invoiceTable, row.with({ createdBy: employeeCode }), 'id'),
    ]),
    ...photos.flatMap(row => storePhoto(row, row.ownerType as PartyType, row.ownerid ?? '', context)),
    ...invoices('WHOLE_SALER_REMOVE_INVOCIE_DETAILS').flatMap(({ id, imgId }) => [
      ...deleteRows(employeeCode, invoiceTable, 'id', String(id)),
      ...(imgId ? deleteRows(employeeCode, 'sfa_customer_image_map', 'id', String(imgId)) : []),
    ]),
  ])
}

export const invoiceServices: Services = {
  'LOAD_STOCKIST_LIST*': listDistributors,
  'WHOLE_SELLER_INVOICE_VIEW_DETAILS_SERVICE*': listInvoices,
  'RETAILER_INVOICE_VIEW_DETAILS_SERVICE*': listInvoices,
  'WHOLESALER_INVOICE_SAVE_SERVICE*': saveInvoices,
}

/** Nothing in this client asks for it. */
export const invoicesForOtherCallers: Services = { 'WHOLESALER_INVOICE_DELETE_SERVICE*': saveInvoices }
