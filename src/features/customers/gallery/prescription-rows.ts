import { Decimal } from '../../../framework/decimal.ts'
import { CompetitorBrand } from '../../../records/brands.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { CompetitorProductRow, ProductUnitsRow } from '../screens/prescription-rows.ts'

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

export default () => ({ 'Prescription rows': prescriptions() })
