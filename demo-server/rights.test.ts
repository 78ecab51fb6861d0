/*
 * Runs vitest cases against a server started anew for each test and checks who may read, change,
 * approve or delete which rows. Most cases go through `send`, which packs rows as a phone's
 * upload, and `answerTo`, which opens a session for a user, passes the request through the wire
 * format and reads the answer back. The outcome is judged by the returned message together with
 * the database itself, because an upload can be dropped in part while the message stays empty. The
 * fixtures tie asha to E1 and AM1, ravi to E2 and AM2, meera to E3 and AM3, and kiran to E4, and
 * the expected results rest on these pairs.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { leaveServices } from '../src/features/leave/services/leave.ts'
import { FrameworkContext } from '../src/framework/context.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import { Decimal } from '../src/framework/decimal.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { readAnswer, writeRequest } from '../src/framework/wire.ts'
import { loadRecords } from '../src/records/index.ts'
import { InvoiceMaster } from '../src/records/invoices.ts'
import { EventActivity } from '../src/records/meetings.ts'
import { AttendanceApproval, EmployeeAttendance, LeaveTransaction } from '../src/records/people.ts'
import { SecondarySales, SecondarySalesMaster } from '../src/records/secondary-sales.ts'
import { operations as secondarySales } from './operations/secondary-sales.ts'
import { writeFor } from './rights.ts'
import { type DemoServer, startServer } from './server.ts'
import { openSession } from './sessions.ts'
import { listOf } from './sync-entries.ts'
import { columnsOf, type TableName, tables } from './tables.ts'
import { ask, others, type Rows, recordOf, store } from './test-firm.ts'
import { openPhone } from './test-phone.ts'

/**
 * Taken once, so that fixtures, upload stamps and expected rows all count from the same day.
 */
const today = getToday()
const nextWeek = addDays(today, 7)
/**
 * The helpers `answerTo`, `send` and `firm` read this variable when they are called. A test that
 * assigns another server to it therefore redirects them, and has to do so before it uses them.
 */
let server: DemoServer

/** What somebody could change by a request of their own making. */
const entered: Rows = {
  // Meera has decided on these of Asha's. About the second campaign another manager has yet to decide.
  hr_leave_transaction: [
    { leaveTxnID: 'L3', employeeCode: 'E1', leaveType: 'lt001', startDate: today, endDate: today, approvedBy: 'E3' },
    {
      leaveTxnID: 'L0',
      employeeCode: 'E1',
      leaveType: 'lt001',
      startDate: nextWeek,
      endDate: nextWeek,
      leavePeriod: 1,
      status: 'rts002',
      approvedBy: 'E3',
      approvedOn: today,
    },
    {
      leaveTxnID: 'L5',
      employeeCode: 'E1',
      leaveType: 'lt001',
      startDate: addDays(today, 14),
      endDate: addDays(today, 15),
      status: 'rts002',
      approvedBy: 'E3',
      approvedOn: today,
    },
  ],
  sfa_camp_activity_details: [
    { id: 'CA', empCode: 'E1', campCode: 'C1', estimationCost: '4500', campApprovalStatus: 'APPROVED' },
    { id: 'CB', empCode: 'E1', campCode: 'C1', estimationCost: '4500', campApprovalStatus: 'PENDING' },
  ],
  sfa_camp_approval_status: [{ id: 'SB', campActId: 'CB', createrCode: 'E1', approverStatus: 'APPROVED' }],
  sfa_purchase_order_master: [
    { orderId: 'O1', accountManagerCode: 'AM1', totalQuantity: 5, orderStatus: 'ORDER_STATUS1' },
    { orderId: 'O2', accountManagerCode: 'AM2' },
    { orderId: 'O3', accountManagerCode: 'AM1', orderStatus: 'ORDER_STATUS0' },
  ],
  sfa_purchase_order_item: [
    { itemId: 'O1-1', orderId: 'O1', quantity: 5 },
    { itemId: 'O2-1', orderId: 'O2', quantity: 5 },
  ],
  // Ravi has entered these at his visit V2, in which Kiran takes part.
  sfa_brand_activity_outcome: [{ id: 'B2', eventId: 'V2', createdBy: 'E2', outCome: 'Likes it' }],
  sfa_call_attendance: [{ Id: 2, eventID: 'V2', employeeCode: 'E2', status: 'met' }],
  sfa_followup_details: [{ id: 'F2', eventid: 'V2', createdBy: 'E2' }],
  sfa_rcpa: [{ rcpaId: 'R2', eventId: 'V2', createdBy: 'E2' }],
  sfa_mm_item_transaction: [{ id: 'S2', eventid: 'V2', employeecode: 'E2', itemcode: 'IT1', issuequantity: 2 }],
  // E9, whose territory Asha covers, was to join Ravi at V3.
  cm_event: [{ eventID: 'V3', accountManagerCode: 'AM2', startDate: today }],
  cm_event_attendees: [{ attendeeID: 'V3-E9', eventID: 'V3', attendeeCode: 'E9', accountManagerCode: 'AM1' }],
  sfa_mm_item_master_dispatch: [
    { itemDispatchId: 'P2', employeeId: 'E2', itemCode: 'IT1', status: 'Received', availableQuantity: 8 },
  ],
  sfa_cust_acctmgr_map: [{ customerCode: 'D1', accountManagerCode: 'AM2' }],
  sfa_customer_image_map: [
    { id: 2, ownerid: 'O2', ownerType: 'Purchase Order', createdBy: 'E2' },
    { id: 3, ownerid: 'D1', ownerType: 'Customer', createdBy: 'E2' },
    { id: 4, ownerid: 'INV2', ownerType: 'Wholesaler', createdBy: 'E2' },
  ],
  sfa_cqm_details: [{ questionid: 'Q2', empcode: 'E2' }],
  sfa_wholeseller_master: [{ wholesellerId: 'W2', acmcode: 'AM2' }],
  sfa_whole_saler_invoice_details: [{ id: 'INV2', wholeSalerCode: 'W2', totalAmount: '500' }],
  // Both have claimed the month's telephone.
  sfa_expense_headers: [{ expenseCode: 'PHONE' }],
  sfa_expense_cost: [{ expenseCode: 'PHONE', roleCode: 'MR', frequency: 'freqmode001' }],
  sfa_expense_dailyclaimsmaster_detail: [
    { claimID: 'C1', employeeCode: 'E1', claimBatchID: 'M' },
    { claimID: 'C3', employeeCode: 'E1', claimBatchID: 'returned' },
  ],
  sfa_expense_dailyclaimsitem_detail: [
    { itemID: 'I3', claimID: 'C3', expenseCode: 'FOOD', expenseAmount: '90' },
    { itemID: 'I1', claimID: 'C1', expenseCode: 'PHONE' },
    { itemID: 'I2', claimID: 'C2', expenseCode: 'PHONE' },
  ],
  sfa_expense_approval_data: [
    { employeeCode: 'E1', claimBatchID: 'M', status: 'APPROVED' },
    { employeeCode: 'E1', claimBatchID: 'returned', status: 'RETURN', createdOn: addDays(today, -1) },
    { employeeCode: 'E1', claimBatchID: 'returned', status: 'APPROVED', createdOn: addDays(today, -2) },
  ],
}

beforeEach(async () => {
  // Loading 'people' alone keeps visits and customers down to what the tests enter. The deletion
  // test counts on that: one customer and one visit make its total of 2.
  server = await startServer(undefined, ['people'])
  // Fills two columns at once, so a statement that uses it must name its date column and then
  // createdon next to each other, in the place where the fragment stands.
  const stamps = sql`${today}, ${today}`
  await store(server.db, others)
  // One open item for each owner: L1 and the plan under review belong to Asha's side, V2, L2 and
  // C2 to Ravi's. Kiran (E4) attends V2 without owning it, which lets the cases tell taking part
  // from ownership.
  await server.db.write([
    sql`insert into cm_event(eventid, accountmanagercode, startdate, createdon) values('V2', 'AM2', ${stamps})`,
    sql`insert into cm_event_attendees(attendeeid, eventid, attendeecode, createdon) values
      ('V2-E2', 'V2', 'E2', ${today}), ('V2-E4', 'V2', 'E4', ${today})`,
    sql`insert into hr_leave_transaction(leavetxnid, employeecode, status, startdate, createdon) values
      ('L1', 'E1', 'rts001', ${stamps}), ('L2', 'E2', 'rts001', ${stamps})`,
    sql`insert into sfa_expense_dailyclaimsmaster_detail(claimid, employeecode, claimdate, createdon) values('C2', 'E2', ${stamps})`,
    sql`insert into sfa_expense_dailyclaimsitem_detail(itemid, claimid, createdon) values('I2', 'C2', ${today})`,
    sql`insert into sfa_callplanner_status(id, accountmanagercode, processstatus, createdon) values(1, 'AM1', 'REVIEW', ${today})`,
    sql`insert into sfa_customer(customercode, entityid, createdon) values('D1', 'umbrix', ${today})`,
  ])
})

/** The server's answer, whoever made the program that asks. */
async function answerTo(user: string, context: FrameworkContext): Promise<FrameworkContext> {
  // The session decides who is asking. The rows may name a different employee, and many cases
  // depend on exactly that difference.
  const session = await openSession(server.db, user)
  // What the server writes through console.error while it answers stays out of the test output;
  // the spy is taken off again right after the answer.
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { body } = await server.answer(writeRequest(context), 'execute', session)
  quiet.mockRestore()
  // A fresh context receives the answer, so a message found in it can't be a leftover of the
  // request.
  const answer = new FrameworkContext()
  readAnswer(body, answer, await loadRecords())
  return answer
}

/** "before" is what the changed columns held. */
type Sent = { [K in TableName]?: Record<string, unknown> | Record<string, unknown>[] }

/** What the server says to a phone that sends the rows. */
async function send(user: string, rows: Sent): Promise<string> {
  const context = new FrameworkContext({ module: 'SYNC', serviceId: 'SYNC_UPLOAD' })
  // These stamps are spread first, so a case can override them with its own. Without an override a
  // row counts as created today and modified tomorrow, later than the fixtures. The case with the
  // old copy sets createdon nine days back and lastmodifiedon to undefined.
  const stamps = { createdon: today, lastmodifiedon: addDays(today, 1) }
  for (const [name, sent] of Object.entries(rows) as [TableName, object | object[]][]) {
    // A table may be given one row or a list of them; flat() makes both a list. "before" is no
    // column: it is split off and travels as JSON in the SYNC_BEFORE property.
    const records = [sent].flat().map(values => {
      const { before, ...columns }: { before?: object } = values
      const row = recordOf(name, { ...stamps, ...columns })
      return before ? row.setPropertyValue('SYNC_BEFORE', JSON.stringify(before)) : row
    })
    context.addInputListData(listOf(name), records)
  }
  // Empty both when everything was taken and when rows were quietly dropped, so callers also have
  // to look at the database.
  return (await answerTo(user, context)).message
}

/** All that the firm knows, without what phones are told again. */
const firm = () =>
  Promise.all(
    (Object.keys(tables) as TableName[])
      .filter(name => name !== 'fw_sync_delete_log')
      .map(name => server.db.rows(new Sql(`select ${[...columnsOf(tables[name]).keys()]} from ${name}`))),
  )

/**
 * These two are fragments of longer messages, compared with toContain: the first for rows of
 * another owner, the second for what a superior has decided or has yet to decide.
 */
const foreign = 'belong to somebody else'
const judged = 'Somebody above you'
/** The phone isn't told, but gets the firm's rows back. */
const back = ''

/**
 * A deletion is uploaded as a row of the delete log that names table, column and value.
 * deletionOf('sfa_customer_image_map', 'id', '2') asks for photo 2 to go. `firm` leaves this log
 * out of its comparison, so logging alone doesn't count as a change.
 */
const deletionOf = (tablename: TableName, uniqueIdColumn: string, uniqueIdValue: string): Sent => ({
  fw_sync_delete_log: { id: 'X', tablename, uniqueIdColumn, uniqueIdValue, createdOn: addDays(today, 1) },
})
/**
 * The same row is sent by Asha, who is refused, and by Meera, who succeeds, so the sender alone
 * makes the difference. "before" matches the plan as beforeEach inserts it: under review and never
 * modified.
 */
const approvedPlan = {
  id: 1,
  accountmanagercode: 'AM1',
  processstatus: 'APPROVED',
  before: { processstatus: 'REVIEW', lastmodifiedon: null },
}
/**
 * Together with `granted` and the id L0 this equals the stored approved leave column for column. A
 * case then changes one thing, such as leaveperiod to 0, and the refusal can be put down to that.
 */
const leave = { employeecode: 'E1', leavetype: 'lt001', startdate: nextWeek, enddate: nextWeek, leaveperiod: 1 }
const granted = { approvedon: today, approvedby: 'E3', status: 'rts002' }
/**
 * The stored campaigns CA and CB are estimated at 4500, so sending this raises the sum. The case
 * that merely reports the actual cost has to put 4500 back.
 */
const campaign = { empcode: 'E1', campcode: 'C1', estimationcost: '99999' }
const approvedCampaign = { ...campaign, id: 'CA', campapprovalstatus: 'APPROVED' }
const order = { orderid: 'O1', accountmanagercode: 'AM1', orderstatus: 'ORDER_STATUS1' }
/**
 * The stored transaction S2 has a quantity of 2, so sending it with 9 is a real change. The row
 * keeps E2 as employee although Asha sends it.
 */
const sample = { eventid: 'V2', employeecode: 'E2', itemcode: 'IT1', issuequantity: 9 }

// Requests that must leave the firm's data as it was, with the fragment expected in the answer.
// Some build on others: "it" and "its" refer to the row above. The leave L0 runs for one day, 7
// days from today; the longer version ends 26 days from today, which makes 20 days counting both
// ends. Order O1 is approved, and O3 is still open, so moving line O1-1 to O3 would shrink an
// approved order.
test.each<[user: string, does: string, sent: Sent, answer: string]>([
  ['asha', "receives Ravi's parcel", { sfa_mm_item_master_dispatch: { itemdispatchid: 'P2', employeeid: 'E1' } }, back],
  ['asha', "marks Ravi's day", { hr_employee_attendance: { employeecode: 'E2', workdate: today } }, foreign],
  ['asha', "takes Ravi's leave", { hr_leave_transaction: { ...leave, leavetxnid: 'L2' } }, foreign],
  ['asha', 'approves her leave', { hr_leave_transaction: { ...leave, leavetxnid: 'L1', ...granted } }, judged],
  [
    'asha',
    'approves a leave as part of one that only names who approved it',
    {
      hr_leave_transaction: [
        { leavetxnid: 'L3' },
        { ...leave, leavetxnid: 'L9', startdate: today, enddate: today, ...granted },
      ],
    },
    judged,
  ],
  [
    'asha',
    "approves Ravi's leave as part of her own",
    {
      hr_leave_transaction: [
        { ...leave, ...granted, leavetxnid: 'L0' },
        { ...leave, leavetxnid: 'L9', employeecode: 'E2' },
      ],
    },
    foreign,
  ],
  [
    'asha',
    'makes an approved leave longer',
    { hr_leave_transaction: { ...leave, ...granted, leavetxnid: 'L0', enddate: addDays(today, 26), leaveperiod: 20 } },
    judged,
  ],
  [
    'asha',
    'takes fewer days for it from her balance',
    { hr_leave_transaction: { ...leave, ...granted, leavetxnid: 'L0', leaveperiod: 0 } },
    judged,
  ],
  ['asha', 'approves her plan', { sfa_callplanner_status: approvedPlan }, judged],
  ['asha', 'makes an approved campaign dearer', { sfa_camp_activity_details: approvedCampaign }, judged],
  [
    'asha',
    'makes one dearer that the first of two managers has approved',
    { sfa_camp_activity_details: { ...campaign, id: 'CB', campapprovalstatus: 'PENDING' } },
    judged,
  ],
  [
    'asha',
    'changes the sum of an approved order',
    { sfa_purchase_order_master: { ...order, totalquantity: 50 } },
    judged,
  ],
  ['asha', 'changes its lines', { sfa_purchase_order_item: { itemid: 'O1-1', orderid: 'O1', quantity: 50 } }, foreign],
  ['asha', 'adds a line to it', { sfa_purchase_order_item: { itemid: 'O1-2', orderid: 'O1', quantity: 50 } }, foreign],
  ['asha', 'takes a line out of it', { sfa_purchase_order_item: { itemid: 'O1-1', orderid: 'O3' } }, foreign],
  [
    'asha',
    "changes Ravi's order",
    { sfa_purchase_order_item: { itemid: 'O2-1', orderid: 'O2', quantity: 50 } },
    foreign,
  ],
  ['asha', 'takes its photo', { sfa_customer_image_map: { id: 2, ownerid: 'O1', createdby: 'E1' } }, foreign],
  ['asha', 'deletes its photo', deletionOf('sfa_customer_image_map', 'id', '2'), back],
  ['asha', "deletes a photo of Ravi's doctor", deletionOf('sfa_customer_image_map', 'id', '3'), back],
  [
    'asha',
    "deletes an invoice of Ravi's wholesaler",
    deletionOf('sfa_whole_saler_invoice_details', 'id', 'INV2'),
    back,
  ],
  ['asha', 'changes it', { sfa_whole_saler_invoice_details: { id: 'INV2', totalamount: '900' } }, back],
  ['asha', 'deletes its photo', deletionOf('sfa_customer_image_map', 'id', '4'), back],
  [
    'asha',
    'claims more than was approved',
    { sfa_expense_dailyclaimsitem_detail: { itemid: 'I1', claimid: 'C1', expensecode: 'PHONE', expenseamount: '900' } },
    judged,
  ],
  [
    'asha',
    'takes the claim out of the month that was approved',
    { sfa_expense_dailyclaimsmaster_detail: { claimid: 'C1', employeecode: 'E1', claimbatchid: 'N' } },
    judged,
  ],
  [
    'asha',
    'claims something else with it',
    { sfa_expense_dailyclaimsitem_detail: { itemid: 'I4', claimid: 'C1', expensecode: 'FOOD', expenseamount: '900' } },
    back,
  ],
  ['asha', "adds to Ravi's claim", { sfa_expense_dailyclaimsitem_detail: { itemid: 'I4', claimid: 'C2' } }, foreign],
  [
    'asha',
    'names it as hers, with what she has claimed already',
    {
      sfa_expense_dailyclaimsmaster_detail: { claimid: 'C2', employeecode: 'E1', claimbatchid: 'M', claimdate: today },
      sfa_expense_dailyclaimsitem_detail: { itemid: 'I4', claimid: 'C2', expensecode: 'PHONE' },
    },
    foreign,
  ],
  ['asha', "changes Ravi's visit", { cm_event: { eventid: 'V2', accountmanagercode: 'AM2' } }, foreign],
  [
    'asha',
    'invites herself to it',
    { cm_event_attendees: { attendeeid: 'V2-E1', eventid: 'V2', attendeecode: 'E1' } },
    foreign,
  ],
  ['asha', 'changes whom he has met', { sfa_call_attendance: { id: 2, eventid: 'V2', status: 'not met' } }, foreign],
  ['asha', 'changes his brands', { sfa_brand_activity_outcome: { id: 'B2', eventid: 'V2', createdby: 'E1' } }, foreign],
  ['kiran', 'does so', { sfa_brand_activity_outcome: { id: 'B2', eventid: 'V2', createdby: 'E4' } }, foreign],
  ['asha', 'deletes them', deletionOf('sfa_brand_activity_outcome', 'id', 'B2'), back],
  ['asha', 'takes his follow-up', { sfa_followup_details: { id: 'F2', createdby: 'E1' } }, foreign],
  ['asha', 'adds to his audit', { sfa_rcpa_detail: { id: 'RD3', rcpaid: 'R2', createdby: 'E1' } }, foreign],
  ['asha', 'gives more of his samples', { sfa_mm_item_transaction: { ...sample, id: 'S2' } }, foreign],
  ['asha', 'gives them elsewhere', { sfa_mm_item_transaction: { ...sample, id: 'S3', eventid: 'V1' } }, foreign],
  ['asha', 'deletes them', deletionOf('sfa_mm_item_transaction', 'eventid', 'V2'), back],
  [
    'asha',
    "has an old copy of Ravi's visit",
    { cm_event: { eventid: 'V2', createdon: addDays(today, -9), lastmodifiedon: undefined } },
    back,
  ],
])('%s %s, which changes nothing', async (user, _, sent, answer) => {
  // Stored here and not in beforeEach, because later tests count rows: with visit V3 the total of
  // 2 in the deletion test would be 3.
  await store(server.db, entered)
  const before = await firm()
  // An empty `back` is contained in any message, so for those cases the comparison of the tables
  // below carries the proof.
  expect(await send(user, sent)).toContain(answer)
  expect(await firm()).toEqual(before)
})

// The counterpart: requests close to the refused ones that have to go through. L5 was approved for
// two days, 14 and 15 days from today, and giving up the second is allowed where lengthening L0
// was not. Claim C3 may change because its month was approved two days ago but returned yesterday,
// and the later decision counts.
test.each<[user: string, does: string, sent: Sent]>([
  ['asha', 'marks her day', { hr_employee_attendance: { employeecode: 'E1', workdate: today } }],
  ['asha', 'shortens her leave', { hr_leave_transaction: { leavetxnid: 'L1', employeecode: 'E1', leaveperiod: 1 } }],
  [
    'asha',
    'works on the second day of an approved leave',
    {
      hr_leave_transaction: {
        ...leave,
        ...granted,
        leavetxnid: 'L5',
        startdate: addDays(today, 14),
        enddate: addDays(today, 14),
      },
    },
  ],
  [
    'asha',
    'changes and adds to a claim whose month has come back to her',
    {
      sfa_expense_dailyclaimsitem_detail: [
        { itemid: 'I3', claimid: 'C3', expensecode: 'FOOD', expenseamount: '80' },
        { itemid: 'I4', claimid: 'C3', expensecode: 'TEA', expenseamount: '10' },
      ],
    },
  ],
  [
    'asha',
    'reports what an approved campaign has cost',
    { sfa_camp_activity_details: { ...approvedCampaign, estimationcost: '4500', actualcost: '9000' } },
  ],
  ['ravi', "deletes his wholesaler's invoice", deletionOf('sfa_whole_saler_invoice_details', 'id', 'INV2')],
  ['meera', "approves Asha's plan", { sfa_callplanner_status: approvedPlan }],
  [
    'kiran',
    "reports Ravi's visit with him",
    { cm_event_attendees: { attendeeid: 'V2-E4', eventid: 'V2', attendeecode: 'E4' } },
  ],
  [
    'asha',
    'cancels for an absent colleague whose territory she covers',
    { cm_event_attendees: { attendeeid: 'V3-E9', eventid: 'V3', attendeecode: 'E9', eventstatus: 'not met' } },
  ],
  ['kiran', 'adds brands to it', { sfa_brand_activity_outcome: { id: 'B4', eventid: 'V2', createdby: 'E4' } }],
])('%s %s', async (user, _, sent) => {
  await store(server.db, entered)
  const before = await firm()
  // Exact equality here, since a contained fragment would let a refusal pass.
  expect(await send(user, sent)).toBe('')
  // Needed beside the empty message, which the server also gives when it ignores a row and sends
  // its own back.
  expect(await firm()).not.toEqual(before)
})

// Each service reads the employee from a different input key, so each needs its own entry to show
// that the check applies there too.
test.each([
  ['HR', 'GET_EMPLOYEE_LEAVE_DETAILS', 'SELECTED_DETAILS'],
  ['HR', 'LOAD_DCR_DAY_DATA', 'EMPLOYEE_ATTENDANCE_INPUT'],
  ['HR', 'LOAD_ATTENDANCE_STATUS', 'SELECTED_DATE'],
  ['CALL_MANAGER', 'CHECK_ATTENDANCE', 'SELECTED_DATE'],
])('%s %s tells nothing of a colleague', async (module, serviceId, key) => {
  // Hides the imported `ask` inside this test. It goes through `answerTo` as Asha, so the employee
  // code in the record is the one thing that varies: her own E1 gets an empty message, Ravi's E2 a
  // refusal.
  const ask = async (employeeCode: string) => {
    const asked = new EmployeeAttendance().with({ employeeCode, workDate: today })
    return (await answerTo('asha', new FrameworkContext({ module, serviceId }).addInputData(key, asked))).message
  }
  expect([await ask('E1'), await ask('E2')]).toEqual(['', expect.stringContaining('those of your team')])
})

test('a leave that was granted on the phone alone waits for the manager', async () => {
  // With this parameter at 'false' a phone may mark a leave as approved by itself. The upload
  // below claims rts002, and the server is expected to store it as rts001, still open for a
  // decision.
  await server.db.write([
    sql`insert into fw_system_parameter(id, key, value) values(1, 'LEAVE_APPLY_APPROVAL_IS_REQUIRE', 'false')`,
  ])
  // Hides the shared `leave` on purpose: this row names neither an approver nor a day of approval.
  const leave = { leavetxnid: 'L3', employeecode: 'E1', status: 'rts002' }
  expect(await send('asha', { hr_leave_transaction: leave })).toBe('')
  expect(await server.db.value(sql`select status from hr_leave_transaction where leavetxnid = 'L3'`)).toBe('rts001')
})

test("a phone changes no party of somebody else, and gets the firm's row back; what came with it is taken", async () => {
  // D1 belongs to Ravi's territory AM2 alone, while the chemist C1 is shared by AM1 and AM2. Asha
  // may therefore rename C1 but not D1.
  await server.db.write([
    sql`insert into sfa_cust_acctmgr_map(id, customercode, accountmanagercode) values(1, 'D1', 'AM2')`,
    sql`insert into sfa_dealer_detail(dealercode) values('C1')`,
    sql`insert into sfa_dealer_customer_map(id, dealercode, accountmanagercode) values(1, 'C1', 'AM1'), (2, 'C1', 'AM2')`,
  ])
  // A query kept for use before and after the upload. The stamp must grow although the row's
  // contents stay, since this is how the phone gets the firm's version again.
  const stamp = sql`select syncstamp from sfa_customer where customercode = 'D1'`
  const before = await server.db.value(stamp)
  // The second row would make D1 Asha's own customer and the third hangs a phone number on D1.
  // Both have to be dropped with the new name, or an upload could create the very right it needs.
  const parties = {
    sfa_customer: { customercode: 'D1', customername: 'Mine' },
    sfa_cust_acctmgr_map: { id: 7, customercode: 'D1', accountmanagercode: 'AM1' },
    cm_phone: { id: 8, addressownerid: 'D1', phoneno: '1' },
    sfa_dealer_detail: { dealercode: 'C1', dealername: 'Shared' },
  }
  const names = sql`select (select customername from sfa_customer where customercode = 'D1') as doctor,
    (select dealername from sfa_dealer_detail) as chemist, (select count(*) from cm_phone) as phones`
  // The message is empty although three of the four rows are dropped; the chemist's new name is
  // the one that arrives.
  expect(await send('asha', parties)).toBe('')
  expect(await server.db.rows(names)).toEqual([{ doctor: null, chemist: 'Shared', phones: 0 }])
  expect(await server.db.value(stamp)).toBeGreaterThan(Number(before))
  // She may tell where he is, as long as nobody has, and add photos beside those of others.
  const place = (latitude: string) => send('asha', { sfa_customer: { customercode: 'D1', latitude, longitude: '7' } })
  // Picks the creator to fit the sender, so what is tested is the clash of ids and not a false
  // name.
  const photo = (user: string, id: number, localfilepath: string) =>
    send(user, {
      sfa_customer_image_map: { id, ownerid: 'D1', createdby: user === 'asha' ? 'E1' : 'E3', localfilepath },
    })
  // Array elements are awaited in order, so 17 arrives before 18. Both get an empty answer, but
  // the place is known after the first, and the check below still finds 17.
  expect([await place('17'), await place('18')]).toEqual(['', ''])
  expect(await photo('meera', 1, 'hers.jpg')).toBe('')
  // Asha first uses id 1, which Meera's photo already holds, and then sends id 2 twice. In the end
  // there must be one photo of each: Meera's not replaced, Asha's not doubled.
  for (const id of [1, 2, 2]) expect(await photo('asha', id, 'mine.jpg')).toBe('')
  expect(
    await server.db.rows(sql`select customername, latitude, longitude, (select group_concat(localfilepath) from
      sfa_customer_image_map) as photos from sfa_customer`),
  ).toEqual([{ customername: null, latitude: '17', longitude: '7', photos: 'hers.jpg,mine.jpg' }])
  // The same rows as at first, now from the manager: the name and the phone number are taken as
  // well.
  expect(await send('meera', parties)).toBe('')
  expect(await server.db.rows(names)).toEqual([{ doctor: 'Mine', chemist: 'Shared', phones: 1 }])
})

test('a balance moves by the leaves alone, whatever the phones make of it', async () => {
  // The balance is valid from the first to the last day of the current year, so leaves dated today
  // fall within it.
  const year = sql`${new Date(today.getFullYear(), 0, 1)}, ${new Date(today.getFullYear(), 11, 31)}`
  await server.db.write([
    sql`insert into hr_leave_balance(id, employeecode, leavetype, leavetaken, balanceleave, startdate, enddate)
      values('B1', 'E1', 'lt001', 2, 10, ${year})`,
  ])
  const own = {
    leavetxnid: 'L3',
    employeecode: 'E1',
    leavetype: 'lt001',
    startdate: today,
    enddate: today,
    lopindays: 0,
  }
  // Uploads a leave together with a made-up balance of 0 taken and 99 left, then returns the
  // server's own figures as "taken left". If the uploaded balance were believed, each expectation
  // below would fail.
  const left = async (leave: object) => {
    const hr_leave_balance = { id: 'B1', employeecode: 'E1', leavetype: 'lt001', leavetaken: 0, balanceleave: 99 }
    expect(await send('asha', { hr_leave_transaction: { ...own, ...leave }, hr_leave_balance })).toBe('')
    return server.db.value(sql`select leavetaken || ' ' || balanceleave from hr_leave_balance where id = 'B1'`)
  }
  // Three days on top of 2 taken and 10 left give 5 and 7. The same upload again must change
  // nothing, as a phone may send a row more than once.
  expect(await left({ status: 'rts001', leaveperiod: 3 })).toBe('5 7')
  expect(await left({ status: 'rts001', leaveperiod: 3 })).toBe('5 7')
  // Only the difference is booked: the old 3 days go back and 1 is taken, so 5 becomes 3 and 7
  // becomes 9. The later lastmodifiedon marks the row as newer than the one before.
  expect(await left({ status: 'rts001', leaveperiod: 1, lastmodifiedon: addDays(today, 2) })).toBe('3 9')
  // With rts003 the remaining day returns too, and the balance is where it started, at 2 and 10.
  expect(await left({ status: 'rts003', leaveperiod: 1, lastmodifiedon: addDays(today, 3) })).toBe('2 10')
  // Applied for before the year had a balance.
  const early = { leavetxnid: 'L4', lopindays: undefined, leaveperiod: 2 }
  // Setting lopindays to undefined overrides the 0 in `own`. Such a leave takes nothing when it
  // arrives, so the rts003 that follows must give nothing back either; otherwise the balance would
  // rise to 0 taken and 12 left.
  expect(await left({ ...early, status: 'rts001' })).toBe('2 10')
  expect(await left({ ...early, status: 'rts003', lastmodifiedon: addDays(today, 3) })).toBe('2 10')
  // Online the server applies itself.
  const leave = new LeaveTransaction().with({ leaveType: 'lt001', leavePeriod: 2, startDate: today, endDate: today })
  // This call bypasses the session, so `writeFor` names E1 as the one who writes. The two days are
  // booked by the service itself.
  await writeFor('E1', () => ask(server.db, leaveServices.LEAVE_APPLY, { LEAVE_APPLY_DATA: leave }))
  // Another upload of L4 serves to read the balance: 2 + 2 taken and 10 - 2 left, with no second
  // booking for L4.
  expect(await left({ ...early, status: 'rts003' })).toBe('4 8')
})

test('a phone deletes only what can be deleted on phones, one by one', async () => {
  const log = { id: 'X', createdOn: addDays(today, 1) }
  // Ravi may do neither: customers aren't deleted from phones, and a visit must be named by its
  // own id. The column accountmanagercode could match many visits with one request, though here it
  // matches just V2.
  const columns = { sfa_customer: ['customercode', 'D1'], cm_event: ['accountmanagercode', 'AM2'] }
  for (const [tablename, [uniqueIdColumn, uniqueIdValue]] of Object.entries(columns))
    await send('ravi', { fw_sync_delete_log: { ...log, tablename, uniqueIdColumn, uniqueIdValue } })
  const visit = { ...log, tablename: 'cm_event', uniqueIdColumn: 'eventID', uniqueIdValue: 'V2' }
  // The others of the same upload arrive, and the phone gets the visit back.
  const phone = await openPhone(server)
  await phone.synchronise()
  // Empties the visits on the phone itself. They can return with the next synchronisation only if
  // the server sends V2 again after refusing the deletion.
  await phone.db.write([sql`delete from cm_event`])
  expect(
    await send('asha', {
      fw_sync_delete_log: visit,
      hr_leave_transaction: { leavetxnid: 'L1', employeecode: 'E1', status: 'rts001', remarks: 'sent' },
    }),
  ).toBe('')
  expect(await server.db.value(sql`select remarks from hr_leave_transaction where leavetxnid = 'L1'`)).toBe('sent')
  await phone.synchronise()
  expect(await phone.db.value(sql`select eventid from cm_event`)).toBe('V2')
  const left = sql`select (select count(*) from sfa_customer) + (select count(*) from cm_event)`
  // One customer and one visit: this also proves that Ravi's two attempts at the start removed
  // nothing.
  expect(await server.db.value(left)).toBe(2)
  // The very deletion that Asha was denied works for the visit's owner and leaves the customer
  // alone.
  await send('ravi', { fw_sync_delete_log: visit })
  expect(await server.db.value(left)).toBe(1)
})

test('a phone is not told what is right in a quiz', async () => {
  // An answer reaches its survey through its question, QA by way of QQ to the quiz Q. The type
  // must be looked up along that chain; the answer SA of the ordinary survey still goes to the
  // phone.
  await server.db.write([
    sql`insert into sfa_survey_detail(surveyid, surveytype) values('Q', 'Quiz'), ('S', 'Survey')`,
    sql`insert into sfa_survey_question(surveyquestionid, surveyid) values('QQ', 'Q'), ('SQ', 'S')`,
    sql`insert into sfa_survey_answer(surveyanswerid, surveyquestionid) values('QA', 'QQ'), ('SA', 'SQ')`,
  ])
  const phone = await openPhone(server)
  await phone.synchronise()
  expect(await phone.db.rows(sql`select surveyanswerid as id from sfa_survey_answer`)).toEqual([{ id: 'SA' }])
})

test("nobody sees or hands in the month of another territory's stockist", async () => {
  // A local server with its full data, which hides the helper `firm`. The test asks it directly
  // and leaves the shared `server` alone.
  const firm = await startServer()
  const services = (await secondarySales.SECONDARY_SALE?.()) ?? {}
  // max() skips nulls, so iif() works as a filter: `own` is a stockist mapped to AM1, `other` one
  // that AM1 isn't mapped to at all. A stockist who serves both territories must not turn up as
  // `other`.
  const [served] = await firm.db.rows(sql`select max(iif(accountmanagercode = 'AM1', stockistcode, null)) as own,
    max(iif(stockistcode in (select stockistcode from sfa_dealer_stockist_map where accountmanagercode = 'AM1'), null,
      stockistcode)) as other from sfa_dealer_stockist_map`)
  const query = async (code: unknown) => {
    const month = { accountManagerCode: 'AM1', divisionCode: 'DIV1', partyCode: String(code), endDate: today }
    const master = new SecondarySalesMaster().with(month)
    return (await ask(firm.db, services.QUERY_SERVICE, { SELECTED_MONTH_AND_EMP: master })).message
  }
  expect([await query(served?.own), await query(served?.other)]).toEqual([
    '',
    'This stockist does not serve the territory.',
  ])
})

test("a payment or a month's statement takes the place of nobody else's", async () => {
  // Assigned to the shared variable, because `pay` goes through `answerTo`.
  server = await startServer()
  await server.db.write([
    sql`insert into server_payment(paymentid, invoicenumber, paidamount, createdby) values('P2', 'SI-2', '5.00', 'E2')`,
  ])
  // An invoice number is 'SI-' followed by the order's id. The update further down matches the
  // order by the same rule, so both have to stay alike.
  const invoiceNumber = String(
    await server.db.value(
      sql`select 'SI-' || max(orderid) from sfa_purchase_order_master where accountmanagercode = 'AM1'`,
    ),
  )
  const invoice = new InvoiceMaster().with({ invoiceNumber, discountValue: Decimal.from('50') })
  // One invoice record is used for all payments and just its paymentId is overwritten, so the
  // calls have to be awaited one after another.
  const pay = async (paymentId: string) => {
    const context = new FrameworkContext({ module: 'PAYMENT_TRACKING', serviceId: 'PAYMENT_TRACKING_SAVE_SERVICE' })
    context.addInputListData('SAVE_DATA', [invoice.setPropertyValue('paymentId', paymentId)])
    return (await answerTo('asha', context)).message
  }
  // P2 exists and was made by E2, so Asha can't write over it; the unused id P1 is accepted for
  // the same invoice.
  expect([await pay('P2'), await pay('P1')]).toEqual([expect.stringContaining(foreign), ''])
  // The request names no creator. E1 beside P1 comes from the session, and P2 still belongs to E2.
  expect(await server.db.rows(sql`select paymentid || createdby as row from server_payment order by 1`)).toEqual([
    { row: 'P1E1' },
    { row: 'P2E2' },
  ])
  // An order that goes back has no invoice to be paid.
  await server.db.write([
    sql`update sfa_purchase_order_master set orderstatus = 'ORDER_STATUS2' where 'SI-' || orderid = ${invoiceNumber}`,
  ])
  expect(await pay('P3')).toContain("can't take this amount")

  const services = (await secondarySales.SECONDARY_SALE?.()) ?? {}
  // Builds the territory from the employee's number, 2 giving AM2, and looks up a stockist who
  // serves it. The statement is thus valid in itself, and a refusal can come from the id alone.
  const handIn = async (employee: number, id: string) => {
    const territory = `AM${employee}`
    const serves = sql`select stockistcode from sfa_dealer_stockist_map where accountmanagercode = ${territory}`
    const partyCode = String(await server.db.value(serves))
    const month = { accountManagerCode: territory, divisionCode: 'DIV1', partyCode, endDate: today }
    const data = {
      SECONDARY_SALES_MASTER_DATA: new SecondarySalesMaster().with({ id, ...month }),
      SECONDARY_SALES_ITEM_DATA: [new SecondarySales().with({ productCode: 'P' })],
    }
    return (await ask(server.db, services.SECONDARY_SALES_SAVE_MOBILE, data, employee)).message
  }
  // The owner may hand in X again, the other employee may not use that id. The text says "belongs
  // to", which `foreign` with its "belong to" wouldn't match.
  expect([await handIn(2, 'X'), await handIn(2, 'X'), await handIn(1, 'X')]).toEqual([
    '',
    '',
    expect.stringContaining('belongs to somebody else'),
  ])
})

test('of the missed days that somebody asks for, only those that have a date are opened', async () => {
  // The second record has no dates, just a ticked weekend. If it were opened as well, the query
  // below would return two rows.
  const days = [
    new AttendanceApproval().with({ fromDate: today, toDate: today, totalDays: 1 }),
    new AttendanceApproval().setPropertyValue('Weekend1', 'true'),
  ]
  const context = new FrameworkContext({ module: 'HR', action: 'HR_ATTENDANCE_LOCK_REQUEST_ACTION' })
  await answerTo('asha', context.addInputListData('ATTENDANCE_LOCK_REQUEST_DATA_LIST', days))
  // The unary plus turns the date into milliseconds, the form in which the database returns it.
  expect(await server.db.rows(sql`select fromdate from sfa_attendance_lock_approval`)).toEqual([{ fromdate: +today }])
})

test("nobody raises an activity in somebody else's name", async () => {
  // Assigning the activity to E2 is left as it is, but the sender claims that E3 raised it. The
  // server has to put in E1, the employee of the session.
  const activity = new EventActivity().with({ activitytitle: 'Count', assignto: 'E2', raisedby: 'E3' })
  const context = new FrameworkContext({ module: 'MOM', serviceId: 'ActivityInsertService' })
  await answerTo('asha', context.addInputListData('ACTIVITY_SAVE_DATA_INPUT_LIST', [activity]))
  expect(await server.db.rows(sql`select raisedby from server_activity`)).toEqual([{ raisedby: 'E1' }])
})

test('leaves, claims and what was decided on them reach only the employee and the people above, also those who come later', async () => {
  // Three further kinds of Ravi's private data, so the lists below can show that they follow the
  // same rule as leaves and claims.
  await store(server.db, {
    sfa_attendance_lock_approval: [{ requestorCode: 'E2' }],
    sfa_expense_dailyclaimsmaster_document: [{ employeeCode: 'E2' }],
    sfa_customer_image_map: [{ imageTo: 'Expense', createdBy: 'E2' }],
  })
  // Synchronises and sums up what the phone now holds in one line. The union drops duplicates, so
  // several balances of one employee show once, and sorting makes the line comparable.
  const held = async (phone: Awaited<ReturnType<typeof openPhone>>) => {
    expect((await phone.synchronise()).code).toBe('00000')
    const rows = await phone.db.rows(sql`select leavetxnid as id from hr_leave_transaction
      union select claimid from sfa_expense_dailyclaimsmaster_detail
      union select itemid from sfa_expense_dailyclaimsitem_detail
      union select 'password ' || userid from sec_user_security
      union select 'unlocked ' || requestorcode from sfa_attendance_lock_approval
      union select 'receipt ' || employeecode from sfa_expense_dailyclaimsmaster_document
      union select 'picture ' || createdby from sfa_customer_image_map
      union select 'balance ' || employeecode from hr_leave_balance
      union select 'month ' || employeecode from sfa_expense_approval_data order by 1`)
    return rows.map(({ id }) => id).join(' ')
  }
  // Sets who stands above Ravi's territory AM2; null means nobody, so at first Meera must not
  // receive his rows.
  const team = (parent: string | null) =>
    server.db.write([
      sql`update sfa_account_manager_relation set parentacmcode = ${parent} where accountmanagercode = 'AM2'`,
    ])
  await team(null)
  const meera = await openPhone(server, 'meera')
  const colleagues = ['asha', 'ravi', 'kiran'].map(async user => held(await openPhone(server, user)))
  // Before the change Meera holds Asha's rows but none of Ravi's, and each phone has just its own
  // user's password entry. Kiran has nothing beyond that.
  expect([await held(meera), ...(await Promise.all(colleagues))]).toEqual([
    'L1 balance E1 month E1 password meera',
    'L1 balance E1 month E1 password asha',
    'C2 I2 L2 balance E2 month E2 password ravi picture E2 receipt E2 unlocked E2',
    'password kiran',
  ])
  // The same phone synchronises a second time. Ravi's rows are older than its last synchronisation
  // and unchanged since, yet they must arrive now that Meera stands above him.
  await team('AM3')
  expect(await held(meera)).toBe(
    'C2 I2 L1 L2 balance E1 balance E2 month E1 month E2 password meera picture E2 receipt E2 unlocked E2',
  )
})

test('of two decisions on one leave that come at once, the first counts', async () => {
  // The new server doesn't have the rows of beforeEach, so L1 is entered again below.
  server = await startServer()
  await server.db.write([
    sql`insert into hr_leave_transaction(leavetxnid, employeecode, status) values('L1', 'E1', 'rts001')`,
  ])
  const decide = async (status: string) => {
    const context = new FrameworkContext({ module: 'HR', serviceId: 'LEAVE_APPROVAL_ACTION' })
    context.addInputData('LEAVE_TRANSACTION', new LeaveTransaction().with({ leaveTxnID: 'L1', status }))
    return (await answerTo('meera', context)).message
  }
  // Both requests start before either is answered. The first must win and the second be told so;
  // two approving messages would mean that the check and the write can be torn apart.
  expect(await Promise.all([decide('rts002'), decide('rts003')])).toEqual([
    'The leave is approved.',
    'This leave has been decided already.',
  ])
})

// Plan 1 belongs to AM1. In the first case Meera holds AM1 besides her own territory and may still
// decide. In the second Asha held AM3 from 40 to 20 days ago; a period that has ended gives her no
// say over her own plan.
test.each([
  ['who holds a territory and the one above it decides there', 'E3', 'AM1', {}, 'APPROVED'],
  [
    'who has covered the manager is judged again',
    'E1',
    'AM3',
    { startDate: addDays(today, -40), endDate: addDays(today, -20) },
    'REVIEW',
  ],
])('%s', async (_, employeeCode, accountManagerCode, period, status) => {
  await store(server.db, { sfa_employee_accmgr_map: [{ id: 9100, employeeCode, accountManagerCode, ...period }] })
  const approve = sql`update sfa_callplanner_status set processstatus = 'APPROVED' where id = 1`
  // The catch checks the reason of a refusal and lets the test go on. It doesn't run when the
  // write succeeds, so the status read afterwards is what settles both cases.
  await writeFor(employeeCode, () => server.db.write([approve])).catch(error => expect(String(error)).toContain(judged))
  expect(await server.db.value(sql`select processstatus from sfa_callplanner_status where id = 1`)).toBe(status)
})
