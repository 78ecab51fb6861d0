// biome-ignore-all format: one class, a few lines
import { B, boolean, C, decimal, integer, record, text, unstored } from '../framework/record.ts'

const unread = { ...integer, text: 'write' } as const

/** An employee's month. No screen knows the totals by name; their numbers keep the server's field order. */
export class ProcessDataAndEmployeeDetails extends record('zentro.sfa.common.data.ProcessDataAndEmployeeDetails', {
  id: text, accountManagerCode: text,
  total11: integer, total15: integer, total12: integer, total13: integer, total14: integer,
  total17: integer, total21: integer, total18: integer, total19: integer, total20: integer,
  total23: integer, total27: integer, total24: integer, total25: integer, total26: integer,
  total29: integer, total33: integer, total30: integer, total31: integer, total32: integer,
  total01: integer, total04: integer, total05: integer,
  noofmeetingdays: integer, nooffieldworkingdays: integer, total07: unread, total08: unread, noofdaysinmonth: unread,
  noofsatandsundays: unread, noofholidays: unread, noofdaysonleave: unread, month: text, year: integer,
  total16: decimal, total10: decimal, total09: decimal, callaverage: decimal,
  total06: integer, total02: integer, total03: integer,
  noofadminwork: integer, jccCall: integer, jccdays: integer, jccuniquedocmet: integer,
  secqty: unstored(integer), secvalue: unstored(integer), targetqty: unstored(integer), targetvalue: unstored(decimal),
  total22: unstored(decimal), total28: unstored(decimal),
}, { dates: 'text' }) {}

export class ProcessStatusData extends record('zentro.sfa.common.data.ProcessStatusData', {
  id: text, processCompletedDate: text, salesCompletedDate: text,
}, { dates: 'text' }) {}

export class ReportDataColumnDetails extends record('zentro.sfa.common.data.ReportDataColumnDetails', {
  id: text, serviceId: text, checkBox: boolean, columnNames: text, valueProvider: text, queryPramType: text,
  queryName: text, isgroupByReq: boolean, groupByQueryName: text, conditionType: text, isrequred: boolean,
  employeerelatedColumn: text, fromPlaceHolder: text, toPlaceHolder: text, isDefault: boolean, valueFrom: text,
  ValueTO: text, isMultiSearch: boolean, $: C, screenId: unstored(text),
}) {}

export class LandingScreenDetails extends record('zentro.sfa.common.data.LandingScreenDetails', {
  id: text, type: text, rowCount: integer, columnCount: integer, width: text, height: text, roleCode: text, $: B,
  screenId: text,
}, { dates: 'text' }) {}
