// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, decimal, integer, record, text } from '../framework/record.ts'

const salesLine = {
  billCategory: text, billCategoryDesc: text, billDoc: text, billItem: text, billType: text, billTypeDesc: text,
  brandCode: text, brandCount: integer, brandName: text, date: day, discount: decimal, divisionCode: text,
  divisionName: text, employeeCode: text, fromDate: day, hqCode: text, hqName: text, hqStockType: text, id: text,
  month: text, monthName: text, orderMonth: text, percentageCount: decimal, primaryCount: decimal, productCode: text,
  productCount: integer, productName: text, productQty: integer, productStockType: text, remarks: text,
  salesCount: decimal, salesValue: decimal, select: boolean, soldPartyCode: text, soldPartyDesc: text, stateCode: text,
  stateName: text, stockistCode: text, stockistName: text, targetCount: decimal, territoryCode: text,
  territoryDesc: text, toDate: day, transitTime: integer, unitPrice: decimal, year: integer,
}

/** What is shown beside a line and stands in no table of lines. */
const shown =
  'brandCode brandCount brandName employeeCode fromDate hqStockType monthName orderMonth percentageCount primaryCount' +
  ' productCount productStockType salesCount targetCount territoryCode territoryDesc toDate transitTime year'

export class StockistSalesData extends record('zentro.erp.sales.data.StockistSalesData', {
  ...salesLine, freeQty: integer, oldSelect: boolean,
}, { unstored: `${shown} oldSelect` }) {}

export class StockistSalesDataUpload extends record('zentro.erp.sales.data.StockistSalesDataUpload', {
  ...salesLine, fileId: text, uploadFlag: boolean,
}, { unstored: `${shown} id select fileId uploadFlag` }) {}

export class StockistStockReview extends record('zentro.erp.sales.data.StockistStockReview', {
  id: text, stockistCode: text, openingStock: bigInteger, currentSales: bigInteger, closeStock: bigInteger,
  totalStock: decimal, stockistName: text, orderDate: day, $: C,
}) {}

export class StockistWiseProduct extends record('zentro.erp.sales.data.StockistWiseProduct', {
  stockistName: text, stockistCode: text, productName: text, productCode: text, expiryDate: day, quantity: integer,
  id: text,
}, { baseDates: 'text' }) {}

const subStockistSales = {
  id: text, productCode: text, stockistCode: text, subStockistCode: text, receiptsValue: integer, month: text,
  year: text, assignedBy: text, $: B, status: text,
}

export class StockistSubstockistSales
  extends record('zentro.erp.sales.data.StockistSubstockistSales', subStockistSales, { dates: 'text' }) {}

export class StockistSubstockistWeeklySales extends record('zentro.erp.sales.data.StockistSubstockistWeeklySales', {
  ...subStockistSales, week: integer,
}, { dates: 'text' }) {}

export class StockistSubstockistSalesFileDetails
  extends record('zentro.erp.sales.data.StockistSubstockistSalesFileDetails', {
  id: text, stockistCode: text, filePath: text, fileName: text, month: text, year: text,
}, { dates: 'text' }) {}

export class UploadFileDetails extends record('zentro.erp.sales.data.UploadFileDetails', {
  id: text, fileId: text, filePath: text, fileName: text, userId: text, validateStatus: boolean, $: C, uploadType: text,
  beanName: text, tableName: text,
}) {}
