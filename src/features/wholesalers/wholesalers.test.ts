import { beforeEach, expect, test } from 'vitest'
import { ask, openFirm, store } from '../../../demo-server/test-firm.ts'
import { listRetailerPlaces } from '../../business/parties/party-locations.ts'
import { FrameworkContext, nobody } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { getFirstDateOfMonth } from '../../framework/days.ts'
import { Decimal } from '../../framework/decimal.ts'
import type { BusinessData } from '../../framework/record.ts'
import { entryOf } from '../../framework/services.ts'
import { Sql } from '../../framework/sql.ts'
import { PostalAddress } from '../../records/contact.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { StockistMasterDataExt } from '../../records/stockists.ts'
import { WholeSalerInvoiceDetails, WholesellerMasterExt } from '../../records/wholesalers.ts'
import { feature } from './index.ts'
import { amountFault, invoiceRequest } from './invoice-request.ts'
import { isMobileNumber, WholesalerEntry } from './registration-checks.ts'
import { retailerRequest, type SaveRequest, wholesalerRequest } from './registration-requests.ts'

let db: Database

beforeEach(async () => {
  db = await openFirm({
    osp_city: [{ cityCode: 'KSP', cityName: 'Kesarpur', stateCode: 'SUV', countryCode: 'IN' }],
    sfa_stockist_master_data: ['S1', 'S2', 'S3'].map(stockistCode => ({ stockistCode, stockistName: stockistCode })),
    sfa_dealer_stockist_map: ['S1', 'S2'].map(stockistCode => ({ stockistCode, accountManagerCode: 'AM1' })),
  })
})

async function run(
  module: string,
  service: string,
  data: Record<string, unknown> = {},
  lists: Record<string, readonly BusinessData[]> = {},
): Promise<FrameworkContext> {
  const context = new FrameworkContext({ module, serviceId: service })
  context.session = { ...nobody, employeeCode: 'E1' }
  for (const [key, value] of Object.entries(data)) if (value) context.addInputData(key, value)
  for (const [key, list] of Object.entries(lists)) context.addInputListData(key, [...list])
  const services = await feature.services?.[`${module}*`]?.()
  await entryOf(services ?? {}, service)?.(context, db)
  expect(context.message).toBe('')
  return context
}
const send = (module: string, { service, data, lists }: SaveRequest) => run(module, service, data, lists)
const rows = (text: string) => db.rows(new Sql(text)).then(all => all.map(row => Object.values(row).join()))

const registered = async (module: string, service: string) =>
  (await run(module, service)).list(WholesellerMasterExt, 'QUERY_DATA_LIST')
const wholesalers = () => registered('WHOLE_SELLER', 'WHOLESELLER_DETAILS_LIST_RETRIEVE_SERVICE')
const retailers = () => registered('RETAILER', 'RETAILER_MODIFY_ONLOAD_SCREEN_DATA')

const entered = new WholesalerEntry().with({
  firmname: 'LOTUS',
  contactpersonname: 'ANU',
  phoneNumber: '9876543210',
  address: '4 New Road',
  cityName: 'TALGAON',
  postalCode: '585109',
  dob: new Date(1980, 1, 1),
  personImagePath: 'pictures/anu.jpg',
})
const home = new PostalAddress().with({ state: 'SUV', country: 'IN' })
const stockist = (stockistCode: string) => new StockistMasterDataExt().with({ stockistCode })

test.each([
  ['9876543210', true],
  ['(987) 654-3210', true],
  ['987-654 3210', true],
  ['919876543210', true],
  ['98765', false],
  ['98765432101', false],
  ['abcdefghij', false],
])('a mobile number %s: %s', (number, valid) => expect(isMobileNumber(number)).toBe(valid))

test('a wholesaler is registered and changed as a whole', async () => {
  await send(
    'WHOLE_SELLER',
    wholesalerRequest({
      entered: entered.with({ distributors: [stockist('S1'), stockist('S2')] }),
      territory: 'AM1',
      address: home,
    }),
  )
  const [party] = await wholesalers()
  expect(party).toMatchObject({ firmname: 'LOTUS', cityName: 'TALGAON', stateCode: 'SUV', phoneNumber: '9876543210' })
  expect(party?.personImagePath).toBe('pictures/anu.jpg')
  await db.write([new Sql("update sfa_customer_image_map set imagepath = 'sent/anu.jpg', versionno = 1")])

  // Another phone has named the same distributor.
  await store(db, { sfa_wholeseller_stockist_map: [{ id: 1, wholesellerId: party?.wholesellerId, stockistid: 'S1' }] })
  const load = await run('WHOLE_SELLER', 'SELECTED_STOCKIEST_RETRIEVE_MODIFY_SERVICE', {
    EDIT_WS_MASTER_DETAILS: party,
  })
  const earlier = load.list(StockistMasterDataExt, 'SELECTED_STOCKIEST_LIST_FOR_MODIFY')
  expect(load.list(StockistMasterDataExt, 'ACM_STOCKIST_LIST').map(one => one.stockistCode)).toEqual(['S1', 'S2'])
  expect(earlier.map(one => one.stockistCode)).toEqual(['S1', 'S2'])
  const distributors = [stockist('S2'), stockist('S3')]
  const change = (values: Partial<WholesalerEntry>) =>
    wholesalerRequest({
      entered: new WholesalerEntry().with({ ...entered.fields, distributors, ...values }),
      party,
      territory: 'AM1',
      earlier,
    })
  const { wholesellerId } = party ?? {}
  expect(change({})).toMatchObject({
    data: { WHOLESELLER_INSERT_DATA: { wholesellerId } },
    lists: { WHOLESALER_STOCKIEST_MAP_LIST_TO_INSERT: [{ wholesellerId, stockistid: 'S3' }] },
  })
  await send('WHOLE_SELLER', change({ cityName: 'kesarpur', dob: undefined }))

  const [changed, ...others] = await wholesalers()
  expect(others).toEqual([])
  expect([changed?.cityCode, changed?.dob, changed?.startdate]).toEqual(['KSP', undefined, party?.startdate])
  expect(await rows('select addressownerid from cm_phone union all select cityname from osp_city order by 1')).toEqual([
    'Kesarpur',
    'TALGAON',
    party?.wholesellerId,
  ])
  const ended = getFirstDateOfMonth(new Date()).getTime() - 1
  expect(
    await rows(`select stockistid, enddate = ${ended} from sfa_wholeseller_stockist_map order by stockistid`),
  ).toEqual(['S1,1', 'S1,1', 'S2,0', 'S3,0'])
  // The server's copy of a photo counts until another one is taken.
  const photos = () => rows('select localfilepath, imagepath from sfa_customer_image_map')
  expect(await photos()).toEqual(['pictures/anu.jpg,sent/anu.jpg'])
  const lastChange = () => rows('select lastmodifiedon from sfa_wholeseller_master')
  const before = await lastChange()
  await send('WHOLE_SELLER', change({ personImagePath: 'pictures/new.jpg' }))
  expect(await lastChange()).toEqual(before)
  expect(await photos()).toEqual(['pictures/new.jpg,'])
  // Whoever had the form open meanwhile takes no other change back.
  expect(await rows('select citycode, dob from sfa_wholeseller_master')).toEqual(['KSP,'])
})

test('a retailer can be placed at once and keeps its rows when it is changed', async () => {
  const shop = new WholesellerMasterExt().with({
    employeeName: 'CORNER',
    address: '1 Lane',
    cityCode: 'KSP',
    postalCode: '585101',
    phoneNumber: '9876543210',
    contractimgpath: 'a.jpg',
    cancelChequeimgpath: 'b.jpg',
    windowimgpath: 'c.jpg',
    frontviewimgpath: 'd.jpg',
  })
  await send('RETAILER', retailerRequest(shop))
  const [party] = await retailers()
  const places = await ask(db, listRetailerPlaces)
  expect(places.list(DealerDetail, 'QUERY_DATA_LIST').map(({ dealerName }) => dealerName)).toContain('CORNER')
  await send('RETAILER', retailerRequest(shop.with({ address: '2 Lane', windowimgpath: 'e.jpg' }), party))
  // What a colleague has changed last stands with the party's numbers alone.
  await db.write([new Sql("update cm_phone set phoneno = '9000000001'")])
  expect(await retailers()).toMatchObject([
    {
      phoneNumber: '9000000001',
      employeeName: 'CORNER',
      address: '2 Lane',
      cityName: 'Kesarpur',
      contractimgpath: 'a.jpg',
      windowimgpath: 'e.jpg',
    },
  ])
  const owned = `addressownerid = '${party?.employeeCode}'`
  expect(await rows(`select (select count(*) from cm_postal_address where ${owned}), count(*) from cm_phone`)).toEqual([
    '1,1',
  ])
  expect(await rows('select count(*) from sfa_customer_image_map')).toEqual(['4'])
})

test.each([
  ['-5', 'Please enter invoice amount'],
  ['0', 'Please enter invoice amount'],
  ['0.99', 'The Invoice amount should not accept zero'],
  ['0.991', undefined],
  ['1', undefined],
])('an invoice of %s: %s', (amount, fault) => {
  expect(amountFault(Decimal.from(amount), 'Invoice')).toBe(fault)
})

test('only changed invoices are handed in again, and a removed one goes from the server too', async () => {
  await store(db, {
    sfa_wholeseller_master: [{ wholesellerId: 'WS1', contactpersonname: 'ANU', acmcode: 'AM1' }],
    sfa_whole_saler_invoice_details: ['INV-1', 'INV-2', 'INV-3'].map((id, n) => ({
      id,
      wholeSalerCode: 'WS1',
      invoiceNumber: `N${n}`,
      totalAmount: '100.00',
      filePath: 'old.jpg',
      status: 'Approved',
      invoiceDate: new Date(2026, 0, 3 - n),
      createdOn: new Date(2026, 0, 4),
    })),
  })
  const [party = new WholesellerMasterExt()] = await wholesalers()
  expect(party.invoicecount).toBe(3n)
  const view = { WHOLESALER_INVOICE_VIEW_INPUT_DATA: party }
  const answer = await run('WHOLE_SELLER', 'WHOLE_SELLER_INVOICE_VIEW_DETAILS_SERVICE', view)
  const [first, second, third] = answer.list(WholeSalerInvoiceDetails, 'SELECTED_WHOLESALER_INVOICE_LIST_FOR_MODIFY')
  const like = (invoice: WholeSalerInvoiceDetails | undefined, values: Partial<WholeSalerInvoiceDetails>) =>
    new WholeSalerInvoiceDetails().with({ ...invoice?.fields, ...values })
  const lists = invoiceRequest(
    [
      // What the amount's field makes of 100.00.
      { entered: like(first, { totalAmount: Decimal.from('100') }), stored: first },
      { entered: like(second, { invoiceNumber: 'N9', filePath: 'new.jpg' }), stored: second },
      { entered: like(undefined, { invoiceNumber: 'N4', totalAmount: Decimal.from('12.301'), filePath: 'four.jpg' }) },
    ],
    party,
    'Wholesaler',
    third ? [third] : [],
  )
  await run('WHOLE_SELLER', 'WHOLESALER_INVOICE_SAVE_SERVICE', {}, lists)
  expect(
    await rows(`select invoicenumber, totalamount, status, photo.localfilepath,
        iif(invoice.createdon = ${new Date(2026, 0, 4).getTime()}, 'then', 'now') from sfa_whole_saler_invoice_details invoice
      left join sfa_customer_image_map photo on photo.ownerid = invoice.id order by invoicenumber`),
  ).toEqual(['N0,100.00,Approved,,then', 'N4,12.31,Pending,four.jpg,now', 'N9,100.00,Pending,new.jpg,now'])
  expect(await rows("select distinct uniqueidvalue from fw_sync_delete_log where tablename like '%invoice%'")).toEqual([
    'INV-3',
  ])
})
