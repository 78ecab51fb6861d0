import { Decimal } from '../../framework/decimal.ts'
import type { InvoiceMaster } from '../../records/invoices.ts'
import type { SystemParameters } from '../../shell/parameters.ts'

/** What becomes of an order that exceeds the party's credit: it is refused, or the user decides. */
export type CreditRule = 'VALIDATION' | 'CONFIRMATION'

export const creditRule = (parameters: SystemParameters): CreditRule | undefined =>
  (['VALIDATION', 'CONFIRMATION'] as const).find(key => parameters.isOn('CALL_MANAGER', 'CUSTOMER_CREDIT_LIMIT', key))

/** Whole units count: what is left has to be at least one. Nobody exceeds a credit that isn't known. */
export function exceedsCredit(credit: InvoiceMaster | undefined, total = Decimal.zero): boolean {
  const open = credit?.saleOrderValue
  return !!open && open.minus(total).round(0, 'down').sign <= 0
}
