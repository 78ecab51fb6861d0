import type { Saving } from '../../../business/rows/stamped-rows.ts'
import { insertRows } from '../../../business/visits/save-visit.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { Sql, sql } from '../../../framework/sql.ts'
import { PersonalOrderBookingData, ShortExpireData } from '../../../records/call-products.ts'
import { BrandActivityOutCome, type CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { ContentFeedback } from '../../../records/detailing.ts'
import { FollowUpData } from '../../../records/follow-ups.ts'
import { ItemTransaction } from '../../../records/inventory.ts'
import { JCCInput, SurveyDoctorAnswer } from '../../../records/surveys.ts'

/** One list of a request and the table that takes its rows. */
interface SaveStep {
  list: string
  rows: new () => BusinessData
  table: string
  /** How the rows' ids begin. */
  prefix: string | ((eventId: string) => string)
  change?: (row: BusinessData) => void
}

/** Stores the lists of a request as new rows of the event. */
export const saveLists = (
  context: FrameworkContext,
  eventId: string,
  steps: readonly SaveStep[],
  saving?: Saving,
): Sql[] =>
  steps.flatMap(({ list, rows, table, prefix, change }) => {
    const records = context.inputList(rows, list)
    if (change) records.forEach(change)
    return insertRows(table, records, eventId, typeof prefix === 'string' ? prefix : prefix(eventId), saving)
  })

// What the tabs of a call enter: each list of its request, and the table that takes the rows. A tab's new table is one
// line here, and is then saved, exchanged when a draft is saved again, deleted with it, and completed with its day.

export const outcomes: SaveStep = {
  list: 'BRANDS_DETAILS_DATA_LIST',
  rows: BrandActivityOutCome,
  table: 'sfa_brand_activity_outcome',
  prefix: 'OUT',
}

/** Samples and inputs move the stock, too: drafts leave them to it. */
export const items: SaveStep = {
  list: 'TRANSACTION_LIST',
  rows: ItemTransaction,
  table: 'sfa_mm_item_transaction',
  prefix: 'ITM',
  change(row) {
    const item = row as ItemTransaction
    item.issuequantity ??= item.plannedquantity
    item.with({ plannedquantity: 0, itemName: undefined, itemTypeCode: undefined, status: 'Pending' })
  },
}

export const doctorLists: readonly SaveStep[] = [
  {
    list: 'BRAND_PROMOATION_DATA',
    rows: DetailingCalllog,
    table: 'sfa_detailing_calllog',
    prefix: eventId => `${eventId}DET`,
  },
  { list: 'CONTENT_FEEDBACK_DATA', rows: ContentFeedback, table: 'sfa_content_feedback', prefix: 'CFB' },
  { list: 'FOLLOW_UP_LIST', rows: FollowUpData, table: 'sfa_followup_details', prefix: 'FOL' },
  outcomes,
  { list: 'PERSONAL_ORDER_BOOKING_DATA', rows: PersonalOrderBookingData, table: 'sfa_pob_details', prefix: 'POB' },
  { list: 'SURVEY_DOCTOR_ANSWER_DATA', rows: SurveyDoctorAnswer, table: 'sfa_survey_doctor_answer', prefix: 'SUR' },
  items,
]

export const chemistLists: readonly SaveStep[] = [
  { list: 'SHORT_EXPIRY_DATA', rows: ShortExpireData, table: 'sfa_short_expiry', prefix: 'SHE' },
  { list: 'POB_DATA', rows: PersonalOrderBookingData, table: 'sfa_pob_details', prefix: 'POB' },
]

export const jointLists: readonly SaveStep[] = [
  { list: 'SURVEY_JCC_ANSWER_DATA', rows: JCCInput, table: 'sfa_survey_jccinput', prefix: 'JCCIN' },
]

/** A chemist's audit. Its lines are found by it, not by the event, so that it comes last. */
export const audit = {
  lines: 'sfa_rcpa_detail',
  competitors: 'sfa_rcpa_competitor_details',
  own: 'sfa_rcpa_own_competitor_details',
  head: 'sfa_rcpa',
}

/** What a call has beside its event, its attendees and its entries. */
export const visitTables: readonly string[] = ['sfa_call_attendance', 'sfa_unlisted_customer_and_chemist']

/** Every table of the entries; an audit's lines go before it. */
export const entryTables: readonly string[] = [
  ...new Set([...doctorLists, ...chemistLists, ...jointLists].map(({ table }) => table)),
  ...Object.values(audit),
]

/** Whether the call's page showed a list of its request. What it didn't show isn't touched. */
export const isShown = (call: CallManagerData, list: string): boolean =>
  String(call.getPropertyValue('SHOWN_LISTS')).split(',').includes(list)

/** The tables of the entries that the call's page showed. */
export const tablesOf = (call: CallManagerData): string[] => [
  ...[...doctorLists, ...chemistLists].flatMap(({ list, table }) => (isShown(call, list) ? table : [])),
  ...(isShown(call, 'RCPA_DETAILS_DATA') ? Object.values(audit) : []),
]

/** The rows that a table has of visits; an audit's lines are found by their head. */
export const rowsOf = (table: string, events: Sql): Sql =>
  table === audit.lines
    ? sql`rcpaid in (select rcpaid from ${new Sql(audit.head)} where eventid in (${events}))`
    : sql`eventid in (${events})`
