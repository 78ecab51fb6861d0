import { Decimal } from '../../../framework/decimal.ts'
import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { CollapsiblePanelForSales } from '../screens/invoice-panel.ts'

function invoice() {
  const line = (productName: string) =>
    new StockistSalesData().with({
      productName,
      productQty: 10,
      unitPrice: Decimal.from('90.00'),
      salesValue: Decimal.from('900.00'),
    })
  const record = line('').with({ billDoc: 'INV-204', date: new Date(2025, 2, 12), transitTime: 3 })
  const panel = new CollapsiblePanelForSales(record, [line('Corvelin 40'), line('Gastamir 3.125')])
  panel.setSectionTitle('INV-204, 12-03-2025, 900.00')
  panel.openSection()
  return panel
}

export default () => ({ Invoice: invoice() })
