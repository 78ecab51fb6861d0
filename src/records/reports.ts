// biome-ignore-all format: one class, a few lines
import { B, boolean, C, day, decimal, integer, record, rpcOnly, text } from '../framework/record.ts'

/** What a report is asked for. */
export class ReportData extends record('zentro.sfa.report.data.ReportData', {
  selectedDate: day, formattedDate: text, startDate: day, endDate: day, $: C, remotePagination: boolean,
  pageSize: integer, action: text, module: text, screenId: text, screenName: text, onLoadAction: text, userType: text,
  year: text, month: text, excelDownload: boolean, generateExcelRequired: boolean,
}, { enhanced: false }) {}

/** One entry of the report menu. */
export class MobilityReports extends record('zentro.sfa.report.data.MobilityReports', {
  reportId: text, appId: text, roleCode: text, reportName: text, serviceId: text, iconPath: text, iconName: text,
  pageId: text,
}) {}

export class HeaderListData extends record('zentro.sfa.report.data.HeaderListData', {
  headerName: text, headerCode: text, $: C,
}) {}

export class ExcelExportRoleDetails extends record('zentro.sfa.report.data.ExcelExportRoleDetails', {
  serviceid: text, roleid: text, isexportrequired: boolean, $: B, id: rpcOnly(text),
}, { baseDates: 'text' }) {}

/** A column or condition of a report that the server defines. */
export class ColumnDetails extends record('zentro.sfa.report.data.ColumnDetails', {
  checkBox: boolean, columnCode: text, columnNames: text, conditionType: text, conditionValue: text,
  conditionValueTo: text, defaultConditionValue: text, defaultConditionValueTo: text, employeeRelatedColumn: text,
  groupByQueryName: text, innerCondition: text, isConditionRequired: boolean, isDefault: boolean,
  isEitherOrColumn: { ...boolean, key: 'IsEitherOrColumn', textKey: 'isEitherOrColumn' },
  isEmployeeRelatedCondition: boolean, isGroupByRequired: boolean, isMandatory: boolean, isMultiSearch: boolean,
  isRequired: boolean, label: text, orderBy: text, pageLimit: integer, pageOffset: integer, placeHolder: text,
  queryName: text, queryParamType: text, recordsCount: integer, relatedColumnDetails: text,
  remotePaginationUniqueColumn: boolean, scalarMap: text, serviceId: text, toPlaceHolder: text, width: integer,
}, { enhanced: false }) {}

/** One point of a chart. */
export class ChartViewData extends record('zentro.sfa.report.data.ChartViewData', {
  category: text, severity: text, count: integer, sum: decimal, average: decimal, $: '',
}) {}
