import { figureList } from '../../../business/figures/figure-list.ts'
import type { StockistSalesData } from '../../../records/stockist-sales.ts'
import { CollapsiblePanel } from '../../../shell/widgets/collapsible-panel.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { askRemark } from '../../../shell/widgets/questions.ts'
import { MobileCheckBox } from '../../../toolkit/check-box.ts'
import { ColumnPanel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

/** A primary invoice of the sales statement: ticked when it has arrived, with its details below. Tells of ticks and remarks. */
export class CollapsiblePanelForSales extends CollapsiblePanel {
  readonly checkBox = new MobileCheckBox()
  readonly invoice: StockistSalesData

  constructor(invoice: StockistSalesData, items: readonly StockistSalesData[]) {
    super()
    this.invoice = invoice
    this.header.el.classList.add('collapsible-header-sales')
    this.checkBox.on('value', selected => this.#toggled(selected))
    this.checkBox.el.querySelector('input')?.setAttribute('aria-label', invoice.billDoc ?? '')
    this.setSectionHeaderCheckBox(this.checkBox)
    this.setSectionContent(() => this.#details(items))
  }

  setInvoiceSelected(selected: boolean): void {
    this.checkBox.setCheckBoxValue(selected)
  }

  async #toggled(selected: boolean): Promise<void> {
    this.invoice.select = selected
    this.fire('value', undefined)
    const remark = await askRemark('Remarks', { button: 'Ok' })
    if (!remark) return
    this.invoice.remarks = remark.text
    this.fire('value', undefined)
  }

  #details(items: readonly StockistSalesData[]): ColumnPanel {
    const { billDoc, date, transitTime, salesValue } = this.invoice
    const about = facts({
      'Invoice No.': billDoc,
      'Invoice Dt.': formatWidgetDate(date),
      'Transit Time.': transitTime,
      'Total Value': salesValue,
    })
    const products = figureList(items, {
      head: 'Product Name',
      lines: ({ productName }) => [productName],
      figures: [
        { head: 'Quantity', of: ({ productQty }) => productQty },
        { head: 'Price', of: ({ unitPrice }) => unitPrice, width: 5.5 },
        { head: 'Order Value', of: ({ salesValue }) => salesValue, width: 7 },
      ],
    })
    return new ColumnPanel().add(about, products)
  }
}
