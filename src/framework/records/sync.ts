import { B, boolean, C, date, integer, map, record, text } from '../record.ts'

const wire = (name: string): string => `zentro.framework.mobile.data.${name}`

/** One synchronised table. */
// biome-ignore format: one class, a few lines
export class SyncDetails extends record(wire('SyncDetails'), {
  id: integer, name: text, serviceId: text, hashmapKey: text, className: text, tableName: text, syncType: text, uniqueColumn: text,
  lastSyncTime: date, lastServerSyncTime: date, $: C, executeUserService: boolean, newSyncServiceId: text,
}) {}

/** One deletion that the other side has to repeat. */
// biome-ignore format: one class, a few lines
export class SyncDeleteLog extends record(wire('SyncDeleteLog'), {
  id: text, tablename: text, uniqueIdColumn: text, uniqueIdValue: text, status: text, userId: text, $: C,
}) {}

// biome-ignore format: one class, a few lines
export class MobileSetupScript extends record(wire('MobileSetupScript'), {
  id: text, script: text, scriptType: text, execOrder: integer, status: text, $: C,
}) {}

/** What kind of download it is, and which tables keep rows that the phone already has. */
export class CommonSyncData extends record(wire('CommonSyncData'), {
  syncType: text,
  ignoreUpdateTables: { ...map, key: 'IGNORE_UPDATE_TABLES' },
  /** Changes after this moment wait for the next run, so that all tables show one state. */
  upTo: date,
  /** Rows that are still to come in further exchanges. */
  remaining: integer,
}) {}

// biome-ignore format: one class, a few lines
export class SyncDownloadData extends record(wire('SyncDownloadData'), {
  id: text, orderByValue: integer, limitValue: integer, className: text, limitValidationField: text, query: text, fieldValidation: text,
  hashMapKey: text, syncTime: date, $: B, tablename: text, serviceId: text, withoutLastServerSyncTime: boolean, needToDownload: boolean,
  whereInCreteria: text, whereInCreteriaQuery: text, whereLimitValidationField: text, whereLimitValue: integer,
}) {}

// biome-ignore format: one class, a few lines
export class UserSyncExceptionHistory extends record(wire('UserSyncExceptionHistory'), {
  id: text, userId: text, date: date, serviceId: text, massage: text, printTrace: text, syncType: text, type: text, $: C,
}) {}

// biome-ignore format: one class, a few lines
export class UserSyncLog extends record(wire('UserSyncLog'), {
  id: text, userId: text, employeeCode: text, lastServerSyncTime: date, lastSyncTime: date, $: C,
}) {}
