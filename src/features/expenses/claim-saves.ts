import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { toStartOfDay } from '../../framework/dates.ts'
import { getClaimBatchId, getMonthYearText, within } from '../../framework/days.ts'
import { Decimal } from '../../framework/decimal.ts'
import { newBigIntegerRecordId, newPrefixedRecordId } from '../../framework/ids.ts'
import type { Services } from '../../framework/services.ts'
import { insert, type Sql, sql } from '../../framework/sql.ts'
import { CustomerImageMap } from '../../records/customers.ts'
import {
  DailyExpenseDocumentsData,
  DailyExpenseItemData,
  DailyExpenseMasterData,
  ExpenseDailyClaimTADetails,
} from '../../records/expenses.ts'

type Stamps = Pick<DailyExpenseMasterData, 'createdBy' | 'createdOn'>

/** Heads come as items, or as the rules whose limit carries the amount. */
function itemsOf(context: FrameworkContext, claim: DailyExpenseMasterData, stamps: Stamps): Sql[] {
  const { claimID, claimBatchID } = claim
  return ['DAILY_EXPENSE_LIST', 'MONTHLY_EXPENSE_LIST'].flatMap(list =>
    context.inputList(DailyExpenseItemData, list).map(head => {
      const { expenseCode, expenseShortName, expenseActuals } = head
      const amount = Decimal.from(String(head.expenseAmount ?? head.getPropertyValue('limitAmount') ?? 0))
      const item = new DailyExpenseItemData().with({
        ...stamps,
        itemID: newPrefixedRecordId('CLIT'),
        claimID,
        claimBatchID,
        expenseCode,
        expenseShortName,
        expenseActuals,
        expenseAmount: amount.round(2, 'half-even'),
        remarks: head.remarks ?? (head.getPropertyValue('roleName') as string | undefined),
        clientCreatedOn: new Date(),
      })
      return insert('sfa_expense_dailyclaimsitem_detail', item)
    }),
  )
}

const legsOf = (
  context: FrameworkContext,
  { claimID, travelMode, travelStation }: DailyExpenseMasterData,
  by: Stamps,
) =>
  ['ROUND_TRIP_LIST_DATA', 'ROUND_TRIP_TA_DETAILS']
    .flatMap(list => context.inputList(ExpenseDailyClaimTADetails, list))
    .map(leg =>
      insert(
        'sfa_expense_dailyclaims_ta_detail',
        leg.with({ travelMode, travelStation, ...by, id: newBigIntegerRecordId(), claimId: claimID }),
      ),
    )

/** The rows name the files as they will stand on the server; until they are there, the pictures wait to be sent. */
function documentsOf(context: FrameworkContext, { claimID, claimDate }: DailyExpenseMasterData, by: Stamps): Sql[] {
  const { employeeCode, entityId } = context.session
  return context.inputList(DailyExpenseDocumentsData, 'DOCUMENT_DETAILS').flatMap(({ filePath, remarks }) => {
    const ownerid = newPrefixedRecordId('')
    const document = new DailyExpenseDocumentsData().with({
      ...by,
      id: newPrefixedRecordId(''),
      claimid: claimID,
      claimDate,
      employeeCode,
      remarks,
      fileName: `Expense${ownerid}.jpg`,
      filePath: `${entityId}/CustomerImages/`,
      uploadeddate: by.createdOn,
    })
    const picture = new CustomerImageMap().with({
      ...by,
      id: newBigIntegerRecordId(),
      imageTo: 'Expense',
      ownerid,
      localFilePath: filePath,
      startDate: claimDate,
    })
    return [insert('sfa_expense_dailyclaimsmaster_document', document), insert('sfa_customer_image_map', picture)]
  })
}

/** Stores a day's claim as a whole, unless the day has one. */
async function saveDailyClaim(context: FrameworkContext, db: Database): Promise<void> {
  const claim = context.input(DailyExpenseMasterData, 'EXPENSE_MASTER')
  if (!claim?.claimDate) return context.refuse('Please select Date')
  const { employeeCode } = context.session
  const claimDate = toStartOfDay(claim.claimDate)
  const existing = await db.value(sql`select 1 from sfa_expense_dailyclaimsmaster_detail
    where employeecode = ${employeeCode} and ${within('claimdate', claimDate)}`)
  if (existing) return context.refuse('Expense already claim for the day')
  const now = new Date()
  const stamps = { createdBy: employeeCode, createdOn: now }
  claim.with({
    ...stamps,
    claimID: newPrefixedRecordId('CLAIM'),
    claimDate,
    claimMonth: getMonthYearText(claimDate),
    claimBatchID: getClaimBatchId(claimDate, employeeCode),
    employeeCode,
    clientCreatedOn: now,
  })
  await db.write([
    insert('sfa_expense_dailyclaimsmaster_detail', claim),
    ...itemsOf(context, claim, stamps),
    ...legsOf(context, claim, stamps),
    ...documentsOf(context, claim, stamps),
  ])
}

export const claimSaves: Services = {
  EXPENSE_SAVE_ACTION: saveDailyClaim,
  EXPENSE_CLAIMS_DAILY_EXPENSE_SAVE: saveDailyClaim,
}
