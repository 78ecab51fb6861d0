import { Decimal } from '../../../framework/decimal.ts'
import { CompetitorBrand } from '../../../records/brands.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { CompetitorProductRow, ProductPriceInfoPanel, ProductUnitsRow } from '../product-rows.ts'

function prescriptions() {
  const brands = ['Corilane', 'Norvale'].map(name =>
    new CompetitorBrand().with({ competitorbrandcode: name, competitorbrandname: name }),
  )
  const stored = new CompetitorBrand().with({
    competitorbrandcode: 'Corilane',
    quantity: 4,
    value: Decimal.from('120.5'),
  })
  return new Panel().add(
    new CompetitorProductRow(brands, stored),
    new CompetitorProductRow(brands),
    new ProductUnitsRow([]),
  )
}

function price() {
  const panel = new ProductPriceInfoPanel()
  panel.setProductPriceName('Corvelin 40')
  panel.setProductPriceValues('112.00', '89.60')
  panel.setProductPriceValidity('01-Jan-2025 - 31-Dec-2025')
  return panel
}

export default () => ({ 'Prescription rows': prescriptions(), 'Price line': price() })
