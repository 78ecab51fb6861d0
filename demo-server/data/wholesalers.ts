import { addDays, getFirstDateOfMonth } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { address } from './places.ts'

/** That of the trade representative, Kiran. */
const territory = 'AM4'

const wholesalers = table(
  'code area name firm suppliers',
  `
  WS01  KSP1  Girish Hegde    Hegde and Sons       SK01,SK03
  WS02  KSP2  Salma Sheikh    Sheikh Wholesale     SK02
  WS03  NLG2  Peter Fernandes  Clock Tower Traders  SK05`,
)

const retailers = table(
  'code area name',
  `
  RTL01  KSP4  Mill Colony Provisions
  RTL02  NLG1  River Side Mart`,
)

const papers = ['ContractForm', 'CancelCheque', 'WindowImage', 'FrontView']
const photo = (ownerType: string, ownerid: string, imageTo: string) => ({
  ownerType,
  ownerid,
  imageTo,
  imagePath: `umbrix/PartyImages/${imageTo}${ownerid}.jpg`,
})
const phone = (addressOwnerType: string, addressOwnerID: string, phoneNo: string) => ({
  addressOwnerType,
  addressOwnerID,
  addressType: 'Present',
  phoneNo,
})

export const rows: Area = today => ({
  sfa_wholeseller_master: wholesalers.map(({ code, name, firm }, n) => ({
    wholesellerId: code,
    contactpersonname: name,
    firmname: firm,
    acmcode: territory,
    // The firm has verified the first one.
    versionNo: n ? undefined : 1,
  })),
  sfa_wholeseller_stockist_map: wholesalers.flatMap(({ code, suppliers = '' }) =>
    suppliers.split(',').map(stockistid => ({ wholesellerId: code, stockistid, acmcode: territory })),
  ),
  sfa_dealer_detail: retailers.map(({ code, name }, n) => ({
    dealerCode: code,
    dealerName: name,
    dealerType: 'Retailer',
    brnNumber: `900000070${n}`,
    status: 'Approved',
    versionNo: n ? undefined : 1,
  })),
  sfa_dealer_customer_map: retailers.map(({ code }) => ({ dealerCode: code, accountmanagerCode: territory })),
  cm_postal_address: [
    ...wholesalers.map(({ code, area }) => address('Wholesaler', code, area, 21)),
    ...retailers.map(({ code, area }) => address('Retailer', code, area, 22)),
  ],
  cm_phone: [
    ...wholesalers.map(({ code }, n) => phone('Wholesaler', code, `900000060${n}`)),
    ...retailers.map(({ code }, n) => phone('Retailer', code, `900000070${n}`)),
  ],
  sfa_customer_image_map: [
    ...wholesalers.flatMap(({ code }) => ['Person', 'Firm'].map(imageTo => photo('Wholesaler', code, imageTo))),
    ...retailers.flatMap(({ code }) => papers.map(imageTo => photo('Retailer', code, imageTo))),
    photo('Wholesaler', 'INV-1', 'Invoice'),
    photo('Wholesaler', 'INV-2', 'Invoice'),
  ],
  sfa_whole_saler_invoice_details: [
    { status: 'Approved', totalAmount: '18250.00', approvedAmount: '18250.00', stockistCode: 'SK01' },
    { status: 'Pending', totalAmount: '7420.50', stockistCode: 'SK03' },
  ].map((invoice, n) => ({
    id: `INV-${n + 1}`,
    wholeSalerCode: 'WS01',
    invoiceNumber: `HS/${410 + n * 7}`,
    invoiceDate: addDays(getFirstDateOfMonth(today), n * 3 - 12),
    invoicerType: 'Wholesaler',
    ...invoice,
  })),
})
