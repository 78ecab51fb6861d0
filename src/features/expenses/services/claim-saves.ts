import { getClaimBatchId } from '../../../business/claims/claim-batch.ts'
import { insertAll, insertNew, insertRow } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { getMonthYearText } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Services } from '../../../framework/services.ts'
import type { Sql } from '../../../framework/sql.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import {
  DailyExpenseDocumentsData,
  DailyExpenseItemData,
  DailyExpenseMasterData,
  ExpenseDailyClaimTADetails,
} from '../../../records/expenses.ts'
import { receiptEnding } from '../receipt-ending.ts'
import { isMonthClaimed, refuseDay } from './claimed.ts'
import { claimantOf } from './day-places.ts'

/** Heads come as items, or as the rules whose limit carries the amount. */
function itemsOf(context: FrameworkContext, claim: DailyExpenseMasterData, lists: readonly string[]): Sql[] {
  const { claimID, claimBatchID } = claim
  return lists.flatMap(list =>
    context.inputList(DailyExpenseItemData, list).map(head => {
      const { expenseCode, expenseShortName, expenseActuals } = head
      const amount = Decimal.from(String(head.expenseAmount ?? head.getPropertyValue('limitAmount') ?? 0))
      const item = new DailyExpenseItemData().with({
        itemID: newPrefixedRecordId('CLIT'),
        claimID,
        claimBatchID,
        expenseCode,
        expenseShortName,
        expenseActuals,
        expenseAmount: amount.round(2, 'half-even'),
        remarks: head.remarks ?? (head.getPropertyValue('roleName') as string | undefined),
      })
      return insertRow('sfa_expense_dailyclaimsitem_detail', item, context)
    }),
  )
}

const legsOf = (context: FrameworkContext, { claimID, travelMode, travelStation }: DailyExpenseMasterData) =>
  ['ROUND_TRIP_LIST_DATA', 'ROUND_TRIP_TA_DETAILS']
    .flatMap(list => context.inputList(ExpenseDailyClaimTADetails, list))
    .map(leg =>
      insertNew(
        'sfa_expense_dailyclaims_ta_detail',
        leg.with({ travelMode, travelStation, claimId: claimID }),
        context,
      ),
    )

/** The rows name the files as they stand on the server. Until they are there, the pictures wait to be sent. */
function documentsOf(context: FrameworkContext, { claimID, claimDate }: DailyExpenseMasterData): Sql[] {
  const { employeeCode, entityId } = context.session
  return context.inputList(DailyExpenseDocumentsData, 'DOCUMENT_DETAILS').flatMap(({ fileName, filePath, remarks }) => {
    const id = newPrefixedRecordId('')
    const ending = receiptEnding(filePath)
    const document = new DailyExpenseDocumentsData().with({
      claimid: claimID,
      claimDate,
      employeeCode,
      remarks,
      fileName: fileName ?? `Expense${id}${ending}`,
      filePath: `${entityId}/CustomerImages/`,
      uploadeddate: new Date(),
    })
    const picture = new CustomerImageMap().with({
      imageTo: 'Expense',
      // The picture is sent under the name that the claim says: as a ".jpg" unless another ending stands here.
      ownerid: ending === '.jpg' ? id : id + ending,
      localFilePath: filePath,
      startDate: claimDate,
    })
    return insertAll(context, {
      sfa_expense_dailyclaimsmaster_document: [document],
      sfa_customer_image_map: fileName ? [] : [picture],
    })
  })
}

/** Stores a day's claim as a whole, with what was spent by these lists, unless the day has one. */
async function saveDailyClaim(context: FrameworkContext, db: Database, ...lists: string[]): Promise<void> {
  const claim = context.input(DailyExpenseMasterData, 'EXPENSE_MASTER')
  if (!claim?.claimDate) return context.refuse('Please select Date')
  const { employeeCode } = context.session
  const claimDate = toStartOfDay(claim.claimDate)
  const { roleCode } = await claimantOf(context, db, claimDate)
  const claimMonth = getMonthYearText(claimDate)
  claim.with({
    claimID: newPrefixedRecordId('CLAIM'),
    claimDate,
    claimMonth,
    claimBatchID: getClaimBatchId(claimDate, employeeCode),
    employeeCode,
  })
  const refusal = await refuseDay(db, claim)
  if (refusal) return context.refuse(refusal)
  if (context.inputListData.get('MONTHLY_EXPENSE_LIST')?.length && (await isMonthClaimed(db, claim, roleCode)))
    return context.refuse(`The monthly expenses of ${claimMonth} have been claimed already.`)
  await db.write([
    insertRow('sfa_expense_dailyclaimsmaster_detail', claim, context),
    ...itemsOf(context, claim, lists),
    ...legsOf(context, claim),
    ...documentsOf(context, claim),
  ])
}

export const claimSaves: Services = {
  EXPENSE_SAVE_ACTION: (context, db) => saveDailyClaim(context, db, 'DAILY_EXPENSE_LIST', 'MONTHLY_EXPENSE_LIST'),
  /** Here the month's heads stand among the day's, too. */
  EXPENSE_CLAIMS_DAILY_EXPENSE_SAVE: (context, db) => saveDailyClaim(context, db, 'DAILY_EXPENSE_LIST'),
}
