// biome-ignore-all format: one class, a few lines
import { B, boolean, C, date, integer, map, record, text } from '../record.ts'

/** One synchronised table. */
export class SyncDetails extends record('zentro.framework.mobile.data.SyncDetails', {
  id: integer, name: text, serviceId: text, hashmapKey: text, className: text, tableName: text, syncType: text,
  uniqueColumn: text, lastSyncTime: date, lastServerSyncTime: date, $: C, executeUserService: boolean,
  newSyncServiceId: text,
}) {}

/** One deletion that the other side has to repeat. */
export class SyncDeleteLog extends record('zentro.framework.mobile.data.SyncDeleteLog', {
  id: text, tablename: text, uniqueIdColumn: text, uniqueIdValue: text, status: text, userId: text, $: C,
}) {}

export class MobileSetupScript extends record('zentro.framework.mobile.data.MobileSetupScript', {
  id: text, script: text, scriptType: text, execOrder: integer, status: text, $: C,
}) {}

/** What kind of download it is, and which tables keep rows that the phone already has. */
export class CommonSyncData extends record('zentro.framework.mobile.data.CommonSyncData', {
  syncType: text,
  ignoreUpdateTables: { ...map, key: 'IGNORE_UPDATE_TABLES' },
  /** Changes after this moment wait for the next run, so that all tables show one state. */
  upTo: date,
  /** Rows that are still to come in further exchanges. */
  remaining: integer,
}) {}

export class SyncDownloadData extends record('zentro.framework.mobile.data.SyncDownloadData', {
  id: text, orderByValue: integer, limitValue: integer, className: text, limitValidationField: text, query: text,
  fieldValidation: text, hashMapKey: text, syncTime: date, $: B, tablename: text, serviceId: text,
  withoutLastServerSyncTime: boolean, needToDownload: boolean, whereInCreteria: text, whereInCreteriaQuery: text,
  whereLimitValidationField: text, whereLimitValue: integer,
}) {}

export class UserSyncExceptionHistory extends record('zentro.framework.mobile.data.UserSyncExceptionHistory', {
  id: text, userId: text, date: date, serviceId: text, massage: text, printTrace: text, syncType: text, type: text,
  $: C,
}) {}

export class UserSyncLog extends record('zentro.framework.mobile.data.UserSyncLog', {
  id: text, userId: text, employeeCode: text, lastServerSyncTime: date, lastSyncTime: date, $: C,
}) {}
