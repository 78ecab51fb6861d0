// biome-ignore-all format: one table to a line
import { record, text } from '../src/framework/record.ts'
import * as r from '../src/records/all.ts'
import { type Table as PhoneTable, tables as phoneTables } from '../src/records/tables.ts'

export { columnsOf, makeTable, words } from '../src/records/tables.ts'

/** A table of the phones, with what the server does beside storing its rows, or one of the server's own. */
export interface Table extends PhoneTable {
  /** The column that holds the user id, where everyone only gets rows of their own. */
  owner?: string
  /** The columns that the firm's answer fills, first its day or number. Phones that haven't heard of it don't take it back. */
  answer?: string
  /** A count that the server moves itself, whatever phones send: it grows with the column `by`. */
  moved?: { count: string; by: string }
  /** The column with the server's path of a file, and the one that names the file: with another name goes another path. */
  place?: { path: string; file: string }
  /** For what phones ask of the server each time; they don't get the table. */
  serverOnly?: true
}

/** One record of a doctor's profile, as text. */
class ProfileRecord extends record('ProfileRecord', { customerCode: text, part: text, name: text, entry: text }) {}

const serverOnly = true
const serverTables = {
  // First, as it takes the scripts that make the others.
  fw_mobile_setup_script: { rows: r.MobileSetupScript, key: 'id', serverOnly },
  server_activity: { rows: r.EventActivity, key: 'caseid', serverOnly },
  server_activity_follower: { rows: r.EventActivityFollowers, key: 'id', serverOnly },
  server_activity_message: { rows: r.ActivityChatMessage, key: 'id', serverOnly },
  server_profile_record: { rows: ProfileRecord, key: 'customercode part name', serverOnly },
  server_payment: { rows: r.InvoicePayment, key: 'paymentid invoicenumber', serverOnly },
  server_deleted_event: { rows: r.Event, key: 'eventid', serverOnly },
  server_deleted_attendee: { rows: r.EventAttendees, key: 'attendeeid', serverOnly },
  server_invitation: { rows: r.EventAttendees, key: 'attendeeid', serverOnly },
} as const

export type TableName = keyof typeof phoneTables | keyof typeof serverTables

/** Every table of the server, in the order of a download. A new one of the phones is a line in `src/records/tables.ts`. */
export const tables: Record<TableName, Table> = {
  ...serverTables,
  ...phoneTables,
  fw_user_sync_exception_history: { ...phoneTables.fw_user_sync_exception_history, owner: 'userid' },
  fw_user_device: { ...phoneTables.fw_user_device, owner: 'userid' },
  sec_user_security: { ...phoneTables.sec_user_security, owner: 'userid' },
  sfa_dealer_detail: { ...phoneTables.sfa_dealer_detail, answer: 'versionno' },
  sfa_wholeseller_master: { ...phoneTables.sfa_wholeseller_master, answer: 'versionno' },
  hr_leave_transaction: { ...phoneTables.hr_leave_transaction, answer: 'approvedon approvedby previousapprovestatus status remarks' },
  sfa_customer_image_map: { ...phoneTables.sfa_customer_image_map, place: { path: 'imagepath', file: 'localfilepath' } },
  sfa_mm_item_master_dispatch: { ...phoneTables.sfa_mm_item_master_dispatch, moved: { count: 'availablequantity', by: 'receivedquantity' } },
}
