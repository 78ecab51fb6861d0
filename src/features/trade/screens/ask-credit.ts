import type { Decimal } from '../../../framework/decimal.ts'
import type { InvoiceMaster } from '../../../records/invoices.ts'
import { showAlert } from '../../../shell/alert.ts'
import { parameters } from '../../../shell/parameters.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { exceedsCredit } from '../trade-lines.ts'

const isOn = (key: string): boolean => parameters.isOn('CALL_MANAGER', 'CUSTOMER_CREDIT_LIMIT', key)

/** Whether an order of this value may go on. One that exceeds the party's credit is refused, or the user decides. */
export async function passesCredit(credit: InvoiceMaster | undefined, total?: Decimal): Promise<boolean> {
  if (!exceedsCredit(credit, total)) return true
  if (!isOn('VALIDATION'))
    return !isOn('CONFIRMATION') || !!(await ask('Creditlimit exceeded do you want to continue?'))
  showAlert('Creditlimit exceeded for the customer')
  return false
}
