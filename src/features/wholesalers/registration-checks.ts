import { date, listOf, record, text } from '../../framework/record.ts'
import type { StockistMasterDataExt } from '../../records/stockists.ts'
import type { WholesellerMasterExt } from '../../records/wholesalers.ts'
import { type FieldCheck, missing } from '../../shell/widgets/field-checks.ts'

/** What stands in a wholesaler's form. */
export class WholesalerEntry extends record('wholesaler-entry', {
  firmname: text,
  contactpersonname: text,
  phoneNumber: text,
  address: text,
  cityName: text,
  postalCode: text,
  dob: date,
  doa: date,
  distributors: listOf<StockistMasterDataExt>(),
  personImagePath: text,
  firmImagePath: text,
}) {}

/** Ten digits, which may be grouped like "(987) 654-3210", or twelve with the country's code. */
export const isMobileNumber = (number: string): boolean => /^(\(?\d{3}\)?[- ]?\d{3}[- ]?\d{4}|\d{12})$/.test(number)

/** Told while the number is typed. */
export const numberFault = (number: string): string | undefined =>
  isMobileNumber(number) ? undefined : 'Please enter 10 digit mobile number'

const wrongPin = ({ postalCode }: { postalCode: string | undefined }): boolean => postalCode?.length !== 6

const noWholesaler = missing<WholesalerEntry>

export const wholesalerChecks: FieldCheck<WholesalerEntry>[] = [
  noWholesaler('firmname', 'Please enter name of the Firm !!!'),
  noWholesaler('contactpersonname', 'Please enter name of the Wholesaler !!!'),
  ['phoneNumber', ({ phoneNumber = '' }) => !isMobileNumber(phoneNumber), 'Please Enter valid mobile number!!!'],
  noWholesaler('address', 'Please enter Address!!!'),
  noWholesaler('cityName', 'Please enter City/Town!!!'),
  ['postalCode', wrongPin, 'Please enter valid postal code!!!'],
  noWholesaler('distributors', 'Please select Distributor !!!'),
]

const noRetailer = missing<WholesellerMasterExt>

export const retailerChecks: FieldCheck<WholesellerMasterExt>[] = [
  noRetailer('employeeName', 'Please enter retailer name'),
  noRetailer('address', 'Please enter address'),
  noRetailer('cityCode', 'Please select city'),
  ['postalCode', wrongPin, 'Please enter pincode'],
  noRetailer('phoneNumber', 'Please Enter the mobile number!!!'),
  ['phoneNumber', ({ phoneNumber = '' }) => !isMobileNumber(phoneNumber), 'Please enter 10 digit mobile number'],
  noRetailer('contractimgpath', 'Please capture retailer contract form'),
  noRetailer('cancelChequeimgpath', 'Please capture Cancelled cheque of retailer'),
  noRetailer('windowimgpath', 'Please capture display retailer window picture'),
  noRetailer('frontviewimgpath', 'Please capture retailer front view outlet'),
]
