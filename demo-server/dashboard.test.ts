import { expect, test } from 'vitest'
import { addDays, getFirstDateOfMonth, getToday } from '../src/framework/days.ts'
import { stepMonth } from '../src/framework/month-grid.ts'
import { sql } from '../src/framework/sql.ts'
import { ReportData } from '../src/records/reports.ts'
import { CallCoverageData, SpecialityCoverageData } from '../src/records/reports-coverage.ts'
import { SecondarySales } from '../src/records/secondary-sales.ts'
import { operations } from './operations/dashboard.ts'
import { ask, openFirm, store, visit } from './test-firm.ts'

const effort = await operations.EFFORT_AND_PERFORMANCE?.()
const sales = await operations.SECONDARY_SALES?.()
const before = stepMonth(getToday(), -1)

async function openCalls() {
  const db = await openFirm()
  const calls: [party: string, day: Date, type?: string, status?: string][] = [
    ['D1', before],
    ['D1', addDays(before, 1)],
    ['D2', addDays(before, 1)],
    ['C1', addDays(before, 2), 'Chemist'],
    ['D3', addDays(before, 3), 'Customer', 'draft'],
    ['D3', getFirstDateOfMonth(getToday())],
  ]
  for (const [i, [party, startDate, type = 'Customer', status = 'met']] of calls.entries())
    await store(db, visit(`EV${i}`, type, party, { E1: status }, { startDate }))
  // For another territory that the same employee holds.
  const elsewhere = visit('EV9', 'Customer', 'D4', { E1: 'met' }, { startDate: before })
  for (const seat of elsewhere.cm_event_attendees ?? []) seat.accountManagerCode = 'AM9'
  await store(db, elsewhere)
  return db
}

test('a month counts its own calls, and doctors who have ended only if they were met; of nobody there is no percentage', async () => {
  const db = await openCalls()
  await db.write([sql`update sfa_customer set enddate = ${addDays(before, 3)} where customercode in ('D2', 'D3')`])
  const filter = new ReportData().with({ startDate: before, month: 'Monthly' })
  const above = new CallCoverageData().with({ userAccMgr: 'AM3' })
  const answer = await ask(db, effort?.GET_ALL_DETAILS, { FILTER_DETAILS: filter, SELETED_EMP_DETAILS: above }, 3)
  const rows = answer
    .list(CallCoverageData, 'GET_EMPLOYEEES_EFFORT_LIST')
    .map(row =>
      [
        row.empCode,
        row.totalDoctorCount,
        row.actualMet,
        row.actualCallsCount,
        row.daysWorked,
        row.callAvg,
        row.actualCoverage,
      ].join(),
    )
  expect(rows.sort()).toEqual(['E1,3,2,4,3,1.3,66.7', 'E2,0,0,0,0,,'])

  const asked = new CallCoverageData().with({ userAccMgr: 'AM1' })
  const details = await ask(db, effort?.GET_POPUP_DETAILS, { FILTER_DETAILS: filter, SELETED_EMP_DETAILS: asked }, 3)
  const counts = details.list(SpecialityCoverageData, 'SPECIALITY_DETAILS')
  expect(counts.map(row => `${row.speciality} ${row.status} ${row.totalCount}`)).toEqual([
    'Cardiology Met 2',
    'Cardiology Not Met 1',
  ])
})

test('nobody sees the figures of another team', async () => {
  const db = await openCalls()
  const manager = { SELECTED_DATA: new SecondarySales().with({ accountManagerCode: 'AM3' }) }
  const answer = await ask(db, sales?.GET_TORS_SELECTED_EMPLOYEE_DETAILS_SALES, manager)
  expect([answer.ok, answer.list(SecondarySales, 'HIERARCHY_SALES_LIST')]).toEqual([false, []])
})
