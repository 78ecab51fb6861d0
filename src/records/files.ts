// biome-ignore-all format: one class, a few lines
import { B, boolean, C, date, day, double, integer, record, recordOf, rpcOnly, text } from '../framework/record.ts'

export class OfflineTableStructureData extends record('zentro.sfa.common.data.OfflineTableStructureData', {
  id: text, tableName: text, conditionstartquery: text, conditionendquery: text, noofdays: integer, tableType: text,
  masterquerytoappend: text, mastertableprimarykey: text, childtablekey: text, dataDescription: text, beanObjects: text,
}, { dates: 'text' }) {}

export class MasterDataDetails extends record('zentro.sfa.common.data.MasterDataDetails', {
  id: text, tableName: { ...text, key: 'tableName ' }, className: text, idField: text, sequenceGenerator: text,
  name: text, requiredColumns: text, lookUpColumn: text, $: B, parentIdField: text, parentSequence: text,
}, { dates: 'text' }) {}

export class MasterUploadData extends record('zentro.sfa.common.data.MasterUploadData', {
  id: text, type: text, label: text, filePath: text, fileName: text, objectNames: text, $: B, fileFormat: text,
  primaryData: text, funcUploadType: boolean,
}, { dates: 'text' }) {}

export class DownloadHistory extends record('zentro.sfa.common.data.DownloadHistory', {
  id: text, userId: text, fileName: text, downloadTime: date,
}) {}

export class ExcelDownloadHistory extends record('zentro.sfa.common.data.ExcelDownloadHistory', {
  id: text, employeeCode: text, filePath: text, fileName: text, lastDownloadedTime: date, $: C, screenId: text,
  date: day,
}) {}

export class FileDetails extends record('zentro.sfa.common.data.FileDetails', {
  fileId: text, fileName: text, fileType: text, filePath: text, description: text,
}) {}

export class SimpleAppDatas extends record('zentro.sfa.common.data.SimpleAppDatas', {
  id: text, customercode: text, prescribres: integer, prescriptions: integer, secondarysales: integer, date: day, $: B,
  callDates: text, eventDate: day, accountManagerCode: text,
}, { dates: 'text' }) {}

export class OCRTemplateProductMap extends record('zentro.sfa.common.data.OCRTemplateProductMap', {
  productCode: text, productName: text, scannedName: text, templateId: text, id: text, startdate: day, endDate: day,
  $: 'entityID versionNo createdOn verifiedBy createdBy verifiedOn lastModifiedOn lastModifiedBy',
}) {}

export class OcrTemplateData extends record('zentro.sfa.common.data.OcrTemplateData', {
  id: text, templateId: text, templateName: text, startDate: day, endDate: day, $: C, fileType: text, fileName: text,
  filePath: text, checkbox: boolean, skipLine: integer, noOfHeaders: integer,
}) {}

export class OcrTemplateDetails extends record('zentro.sfa.common.data.OcrTemplateDetails', {
  id: text, templateId: text, alliasName: text, allignment: text, spaces: double, spacesInNextColumn: double,
  typeOfName: text, allignmentComboField: text, tempId: text, tempName: text, startDate: day, endDate: day, $: C,
  allignmentCode: text, skipLine: integer, primaryConsider: boolean, quantityEditable: boolean, listValue: text,
  noOfHeaders: integer,
}) {}

const number = rpcOnly(integer)
const words = rpcOnly(text)
const object = rpcOnly(recordOf())

/** Only its field order is known; the client passes it on as it came. */
export class RectDetails extends record('zentro.sfa.common.data.RectDetails', {
  field01: number, field02: number, field03: number, field04: object, field05: object, field06: number, field07: words,
  field08: number, field09: object, field10: number, field11: object, field12: number, field13: words, field14: number,
  field15: words, field16: number, field17: number,
}, { enhanced: false }) {}
