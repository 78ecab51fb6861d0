// biome-ignore-all format: one class, a few lines
import { bigInteger, day, decimal, fieldOnly, integer, record, rpcOnly, text } from '../framework/record.ts'

export class WholesellerMaster extends record('zentro.sfa.crm.data.WholesellerMaster', {
  acmcode: text, addedAmount: rpcOnly(bigInteger), addedPoint: bigInteger, address: text, beanName: text,
  cityCode: text, cityName: text, closingAmount: rpcOnly(bigInteger), closingPoint: bigInteger, contactpersonname: text,
  countryCode: text, countryName: text, couponCategory: text, couponCode: text, couponName: text,
  couponPointsDetailid: text, doa: day, dob: day, empCode: text, employeeCode: text, employeeName: text,
  enddate: day, fileName: text, firmImagePath: text, firmname: text, hqName: text, imagePath: text, imageTo: text,
  localFilePath: text, month: text, ownerType: text, paidAmount: decimal, paidPoint: bigInteger, personImagePath: text,
  phoneNumber: text, points: integer, postalCode: text, receivedDate: day, redeemedAmount: rpcOnly(bigInteger),
  redemptionPoint: bigInteger, startPoint: bigInteger, startdate: day, startingAmount: rpcOnly(bigInteger),
  stateCode: text, stateName: text, status: text, statusInfo: text, statusText: text, stockistName: text,
  transactionDate: day, wholesalerId: text, wholesellerId: text, year: text,
}) {}

/** A wholesaler or retailer with the ids of its pictures, address and phone. */
export class WholesellerMasterExt extends record('zentro.sfa.crm.data.WholesellerMasterExt', {
  cancelChequeimgpath: text, cancelchequeimgid: bigInteger, cmpostaladdressid: bigInteger, contractimgid: bigInteger,
  contractimgpath: text, dealercustomerid: text, frontviewimgid: bigInteger, frontviewimgpath: text,
  imageMapFirmId: text, imageMapPersonId: text, invoicecount: bigInteger, localVersionNo: integer,
  phoneNumberId: bigInteger, postalAddressId: text, windowimgid: bigInteger, windowimgpath: text,
  imageMapOtherId: { ...text, rpc: 'x' },
}, {
  unstored: 'addedPoint beanName closingPoint couponCategory couponCode couponName couponPointsDetailid empCode '
    + 'fileName hqName month paidAmount paidPoint points receivedDate redemptionPoint startPoint status '
    + 'statusInfo stockistName transactionDate wholesalerId year',
}, WholesellerMaster) {}

export class WholesellerStockistMap extends record('zentro.sfa.crm.data.WholesellerStockistMap', {
  id: bigInteger, wholesellerId: text, stockistid: text, acmcode: text, startdate: day, enddate: day,
}) {}

export class WholeSalerInvoiceDetails extends record('zentro.sfa.crm.data.WholeSalerInvoiceDetails', {
  approvedAmount: decimal, approvedCommaAmount: text, approvedDate: day, bonusPoint: integer, employeeCode: text,
  employeeName: text, endDate: day, fileName: text, filePath: text, id: text, imgId: bigInteger,
  invoiceCommaValue: text, invoiceDate: day, invoiceNumber: text, invoiceValue: decimal, invoicerType: text,
  noOfInvoiceAttached: integer, remarks: text, startDate: day, status: text, stockistCode: text, stockistName: text,
  totalAmount: decimal, userText: text, wholeSalerCode: text, wholeSalerName: text,
}, {
  unstored: 'approvedCommaAmount employeeCode employeeName endDate imgId invoiceCommaValue invoiceValue '
    + 'noOfInvoiceAttached startDate stockistName userText wholeSalerName',
}) {
  // Rows sent to the server carry its words for their states.
  constructor() {
    super()
    this.setPropertyValue('Approved', 'Waiting for Approval')
    this.setPropertyValue('Reject', 'Dis Approval')
    this.setPropertyValue('Pending', 'Pending')
  }
}

export class AcmCouponMap extends record('zentro.sfa.crm.data.AcmCouponMap', {
  couponCode: text, acmCode: text, employeeCode: text, startDate: day, endDate: day, dispatchDate: day,
}) {}

export class AcmCouponDispatch extends record('zentro.sfa.crm.data.data.AcmCouponMap', {
  id: text, couponCode: text, acmCode: text, employeeCode: text, startDate: day, endDate: day, dispatchDate: day,
}, { dates: 'text' }) {}

export class CouponMaster extends record('zentro.sfa.crm.data.CouponMaster', {
  couponCode: text, couponCategory: text, points: bigInteger, status: text, startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class WholesalerCouponMaster extends record('zentro.sfa.crm.data.WholesalerCouponMaster', {
  couponCode: text, couponName: text, couponCategory: text, points: integer, status: text, startDate: day,
  endDate: day,
}) {}

export class WholesalerCouponDetail extends record('zentro.sfa.crm.data.WholesalerCouponDetail', {
  id: text, wholesalerId: text, couponCode: text, status: text, empCode: text, receivedDate: day,
}) {}

export class WholesalerProviderPointDetails extends record('zentro.sfa.crm.data.WholesalerProviderPointDetails', {
  id: text, status: text, amountFrom: decimal, amountTo: decimal, points: integer, startDate: day, endDate: day,
}) {}

export class WholesalerBonusMaster extends record('zentro.sfa.crm.data.WholesalerBonusMaster', {
  bonusId: text, limitPoint: bigInteger, bonusPoint: bigInteger, remarks: text, startDate: day, endDate: day,
}) {}

export class WholesalerCouponPointsDetail extends record('zentro.sfa.crm.data.WholesalerCouponPointsDetail', {
  id: text, wholesalerId: text, startPoint: bigInteger, addedPoint: bigInteger, redemptionPoint: bigInteger,
  closingPoint: bigInteger, addedAmount: bigInteger, redeemedAmount: bigInteger, closingAmount: bigInteger,
  startingAmount: bigInteger, month: integer, year: integer, bonusPoints: bigInteger, monthlyAddedPoint: bigInteger,
  limitPoint: bigInteger, transactionDate: day,
}) {}

export class WholesalerMonthlyBonusDetail extends record('zentro.sfa.crm.data.WholesalerMonthlyBonusDetail', {
  id: text, month: integer, monthlyAddedPoints: bigInteger, bonusPoints: bigInteger, wholesalerId: text, year: integer,
  transactionDate: day, status: text,
}) {}

export class WholeSalerInvoiceReedemPoint extends record('zentro.sfa.crm.data.WholeSalerInvoiceReedemPoint', {
  id: text, wholeSalerCode: text, bonusPoint: fieldOnly(integer), month: integer, invoiceAmount: decimal,
  point: integer, status: text, year: integer, reedemPoint: integer, wholeSalerName: text,
}) {}

export class WholeSalerReedemDetails extends record('zentro.sfa.crm.data.WholeSalerReedemDetails', {
  id: text, reedemId: text, reedemPoint: integer, year: text, wholeSalerCode: text, wholeSalerName: text, month: text,
  reedemAmount: decimal,
}) {}
