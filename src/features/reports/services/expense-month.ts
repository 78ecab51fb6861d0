import { getFirstDateOfMonth, getLastDateOfMonth, getToday, within } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { DailyExpenseItemData, DailyExpenseMasterData } from '../../../records/expenses.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { HeaderListData, ReportData } from '../../../records/reports.ts'
import { reportedEmployee } from '../../../shell/team.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { monthOf } from '../choices.ts'

/** The columns before those of the expense heads, and the one after them. */
const first = { ClaimDate: 'Date', fromaddress: 'From', toaddress: 'To', distance: 'Km' }
const last = { total: 'Total' }

export const expenseMonth: Services = {
  /** The claims of an employee's month: a row for each day with what was claimed under each head, and their columns. */
  async MONTHLY_EXPENSE_REPORT(context, db) {
    const asked = context.input(EmployeeDetail, 'EMPLOYEE_DETAILS')
    const employee = await reportedEmployee(context, db, asked?.employeeCode)
    const month = monthOf(asked?.startDateString) ?? getFirstDateOfMonth(getToday())
    const claims = await db.select(
      DailyExpenseMasterData,
      sql`select * from sfa_expense_dailyclaimsmaster_detail
        where employeecode = ${employee} and ${within('claimdate', month, getLastDateOfMonth(month))} order by claimdate`,
    )
    const items = await db.select(
      DailyExpenseItemData,
      sql`select * from sfa_expense_dailyclaimsitem_detail where claimid in (${claims.map(({ claimID }) => claimID)})`,
    )
    const heads = new Set(items.map(({ expenseShortName = '' }) => expenseShortName))
    const columns = { ...first, ...Object.fromEntries([...heads].sort().map(head => [head, head])), ...last }
    const rows = claims.map(({ claimID, claimDate, fromAddress, toAddress, totalDistance }) => {
      const row = new ReportData()
      row.setPropertyValue('ClaimDate', formatWidgetDate(claimDate))
      row.setPropertyValue('fromaddress', fromAddress)
      row.setPropertyValue('toaddress', toAddress)
      row.setPropertyValue('distance', totalDistance?.toString())
      const amounts = new Map<string, Decimal>()
      for (const { claimID: id, expenseShortName = '', expenseAmount = Decimal.zero } of items)
        if (id === claimID)
          for (const key of [expenseShortName, 'total'])
            amounts.set(key, (amounts.get(key) ?? Decimal.zero).plus(expenseAmount))
      for (const [key, amount] of amounts) row.setPropertyValue(key, amount.toString())
      return row
    })
    context.addOutputListData('EXPENSE_CLAIM', rows)
    context.addOutputListData(
      'HEADER',
      Object.entries(columns).map(([headerCode, headerName]) => new HeaderListData().with({ headerCode, headerName })),
    )
  },
}
