import { Decimal } from '../../../framework/decimal.ts'
import type { InvoiceGenerationData } from '../../../records/sales-orders.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { DialogPanel } from '../../../toolkit/dialog.ts'
import { unitPrice } from '../order-lines.ts'

/** Not rounded: the division adds two places, which go again when they say nothing. */
const exactPercent = (amount: Decimal, rate: Decimal): string =>
  String(amount.times(rate).times(Decimal.from('0.01'))).replace(/\.?00$/, '')

/** Where the product belongs, its taxes and its prices. */
export function showProductInfo(row: InvoiceGenerationData): void {
  const { orderId, partyName, deliveryStatus, taxDetails, taxValue, mrp } = row
  const dialog = new DialogPanel()
  dialog.el.classList.add('order-dialog')
  dialog.setPopupCaption('Product Info')
  const close = new MobileButton('Close')
  close.on('click', () => dialog.hidePopup())
  dialog.add(
    facts([
      ['Brand  ', orderId],
      ['Product Category ', partyName],
      ['Product SubCategory ', deliveryStatus],
      ['Tax Details', taxDetails],
      ['Tax Percentage', taxValue],
      ['Tax Amount', mrp && taxValue && exactPercent(mrp, taxValue)],
      ['Mrp ', mrp],
      ['Retailer Price ', unitPrice(row)],
    ]),
    close,
  )
  dialog.centerPopup()
}
