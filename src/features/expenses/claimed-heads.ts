import { Decimal } from '../../framework/decimal.ts'
import { DailyExpenseItemData, type ExpenseCostDetails } from '../../records/expenses.ts'
import { isDailyAllowance, isTickets, isTravelAllowance } from './head-limits.ts'

export interface ClaimedHead {
  head: ExpenseCostDetails
  amount: Decimal
  /** A choice from the head's list. */
  remark?: string | undefined
}

/** What counts of an amount that the user has typed, and why it isn't the typed one. */
export function checkAmount(
  { expenseShortName, limitAmount = Decimal.zero.round(2), limitAmountOld: most }: ExpenseCostDetails,
  typed: Decimal | undefined,
): { amount: Decimal; why: string } {
  if (!typed) return { amount: limitAmount, why: '' }
  if (typed.sign < 0) return { amount: limitAmount, why: `Please enter proper value for ${expenseShortName}` }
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
    return new DailyExpenseItemData().with({
      expenseCode: head.expenseCode,
      expenseShortName: head.expenseShortName,
      expenseAmount: amount.plus(expenseActuals ?? 0).round(places, 'half-even'),
      expenseActuals,
      remarks: remark,
    })
  })
}
