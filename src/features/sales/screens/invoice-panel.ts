import './invoice-panel.css'
import type { StockistSalesData } from '../../../records/stockist-sales.ts'
import { CollapsiblePanel } from '../../../shell/widgets/collapsible-panel.ts'
import { askRemark } from '../../../shell/widgets/questions.ts'
import { MobileCheckBox } from '../../../toolkit/check-box.ts'
import { ColumnPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { TableWidget } from '../../../toolkit/table.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

function table(rows: readonly (readonly unknown[])[], className: string): TableWidget {
  const panel = new TableWidget(className)
  for (const [row, texts] of rows.entries())
    for (const [column, text] of texts.entries()) panel.setCell(row, column, new WidgetLabel(String(text ?? '')))
  return panel
}

/** A primary invoice of the sales statement: ticked when it has arrived, with its details below. */
export class CollapsiblePanelForSales extends CollapsiblePanel {
  readonly checkBox = new MobileCheckBox()
  readonly invoice: StockistSalesData

  constructor(invoice: StockistSalesData, items: readonly StockistSalesData[]) {
    super()
    this.invoice = invoice
    this.header.el.classList.add('collapsible-header-sales')
    this.checkBox.on('value', selected => this.#toggled(selected))
    this.setSectionHeaderCheckBox(this.checkBox)
    this.setSectionContent(() => this.#details(items))
  }

  setInvoiceSelected(selected: boolean): void {
    this.checkBox.setCheckBoxValue(selected)
  }

  async #toggled(selected: boolean): Promise<void> {
    this.invoice.select = selected
    const remark = await askRemark('Remarks', { button: 'Ok' })
    if (remark) this.invoice.remarks = remark.text
  }

  #details(items: readonly StockistSalesData[]): ColumnPanel {
    const { billDoc, date, transitTime, salesValue } = this.invoice
    const facts = [
      ['Invoice No.', billDoc],
      ['Invoice Dt.', formatWidgetDate(date)],
      ['Transit Time.', transitTime],
      ['Total Value', salesValue],
    ]
    const lines = items.map(item => [item.productName, item.productQty, item.unitPrice, item.salesValue])
    const heading = ['Product Name', 'Quantity', 'Price', 'Order Value']
    return new ColumnPanel().add(table(facts, 'invoice-facts'), table([heading, ...lines], 'invoice-items'))
  }
}
