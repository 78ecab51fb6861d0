import { Decimal } from '../../../framework/decimal.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { DialogPanel } from '../../../toolkit/dialog.ts'
import { unitPrice } from '../order-lines.ts'
import type { OrderProduct } from '../order-product.ts'

/** Not rounded: the division adds two places, which go again when they say nothing. */
const exactPercent = (amount: Decimal, rate: Decimal): string =>
  String(amount.times(rate).times(Decimal.from('0.01'))).replace(/\.?00$/, '')

/** Where the product belongs, its taxes and its prices. */
export function showProductInfo(product: OrderProduct): void {
  const { therapyName, moleculeName, brandName, taxDetails, taxRate, mrp } = product
  const dialog = new DialogPanel()
  dialog.el.classList.add('order-dialog')
  dialog.setPopupCaption('Product Info')
  const close = new MobileButton('Close', () => dialog.hidePopup())
  dialog.add(
    facts([
      ['Brand  ', therapyName],
      ['Product Category ', moleculeName],
      ['Product SubCategory ', brandName],
      ['Tax Details', taxDetails],
      ['Tax Percentage', taxRate],
      ['Tax Amount', mrp && taxRate && exactPercent(mrp, taxRate)],
      ['Mrp ', mrp],
      ['Retailer Price ', unitPrice(product)],
    ]),
    close,
  )
  dialog.centerPopup()
}
