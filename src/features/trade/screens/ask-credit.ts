import type { Decimal } from '../../../framework/decimal.ts'
import type { InvoiceMaster } from '../../../records/invoices.ts'
import { showAlert } from '../../../shell/alert.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { type CreditRule, exceedsCredit } from '../credit.ts'

/** Whether an order of this value may go on; the user has been told, or asked. */
export async function passesCredit(
  rule: CreditRule | undefined,
  credit: InvoiceMaster | undefined,
  total?: Decimal,
): Promise<boolean> {
  if (!rule || !exceedsCredit(credit, total)) return true
  if (rule === 'CONFIRMATION') return !!(await ask('Creditlimit exceeded do you want to continue?'))
  showAlert('Creditlimit exceeded for the customer')
  return false
}
