import { Decimal } from '../../framework/decimal.ts'
import { newPrefixedRecordId } from '../../framework/ids.ts'
import { DailyExpenseItemData, ExpenseCostDetails } from '../../records/expenses.ts'
import { editable, entered, isDailyAllowance, isTickets, isTravelAllowance, type NamedHead } from './head-limits.ts'

/** A head that the user can claim for the day. */
export interface OfferedHead extends NamedHead {
  proposed: Decimal
  /** The most that is paid; without one the amount is free. */
  most: Decimal | undefined
  isEditable: boolean
  /** The user enters what was spent. */
  isCost: boolean
}

/** The calculation answers the amounts as limits. */
export const offeredHead = (head: ExpenseCostDetails): OfferedHead => ({
  expenseCode: head.expenseCode,
  expenseShortName: head.expenseShortName,
  proposed: head.limitAmount ?? Decimal.zero.round(2),
  most: head.limitAmountOld,
  isEditable: head.editAllowed === editable,
  isCost: head.calcType === entered,
})

export interface ClaimedHead {
  head: OfferedHead
  amount: Decimal
  /** A choice from the head's list. */
  remark?: string | undefined
}

/** What counts of an amount that the user has typed, and why it isn't the typed one. */
export function checkAmount(
  { expenseShortName, proposed, most }: OfferedHead,
  typed: Decimal | undefined,
): { amount: Decimal; why: string } {
  if (!typed) return { amount: proposed, why: '' }
  if (typed.sign < 0) return { amount: proposed, why: `Please enter proper value for ${expenseShortName}` }
  if (most && typed.compare(most) > 0)
    return { amount: most, why: `${expenseShortName} should not be greater than ${most}` }
  return { amount: typed.round(2, 'half-even'), why: '' }
}

/** Allowances belong to a day even when they come to nothing. */
export const isClaimed = ({ head, amount }: ClaimedHead): boolean =>
  amount.sign !== 0 || isTravelAllowance(head) || isDailyAllowance(head)

/** What is saved of the heads. Tickets are paid with the travel allowance. */
export function claimedItems(claimed: readonly ClaimedHead[], places = 2): DailyExpenseItemData[] {
  const tickets = claimed.find(({ head }) => isTickets(head))?.amount
  return claimed.flatMap(({ head, amount, remark }) => {
    if (isTickets(head)) return []
    const expenseActuals = isTravelAllowance(head) ? tickets : undefined
    const item = new DailyExpenseItemData().with({
      itemID: newPrefixedRecordId('CLIT'),
      expenseCode: head.expenseCode,
      expenseShortName: head.expenseShortName,
      expenseAmount: amount.plus(expenseActuals ?? 0).round(places, 'half-even'),
      expenseActuals,
      remarks: remark,
    })
    return item.setPropertyValue('getLimitAmountOld', head.most)
  })
}

/** The same as heads of the firm's: their limit carries the amount, their role name the remark. */
export const claimedHeads = (items: readonly DailyExpenseItemData[]): ExpenseCostDetails[] =>
  items.map(({ expenseCode, expenseShortName, expenseAmount, remarks }) =>
    new ExpenseCostDetails().with({ expenseCode, expenseShortName, limitAmount: expenseAmount, roleName: remarks }),
  )
