import { Decimal } from '../../../framework/decimal.ts'
import { CompetitorBrand } from '../../../records/brands.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { ColumnSeriesChart } from '../../../toolkit/chart.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { CameraChooserWidget } from '../camera-chooser.ts'
import { ResizableChartPanel } from '../chart-panel.ts'
import { PartySearchBox } from '../party-search-box.ts'
import { CompetitorProductRow, ProductPriceInfoPanel, ProductUnitsRow } from '../product-rows.ts'
import { showToast } from '../toast.ts'

function search() {
  const box = new PartySearchBox({ key: 'partyName', taps: { start: () => showToast('Start', 1200) } })
  box.parties = ['Customer', 'Hospital', 'Chemist'].map((partyType, i) =>
    new CallManagerData().with({
      partyType,
      partyName: ['Dr. Meera Nair', 'Temple Street Clinic', 'Lakshmi Medicals'][i],
      speciality: 'Cardiologist',
      locationName: 'Adyar',
      eventStatus: ['met', 'draft', 'not met'][i],
      noOfVisitPerMonth: 3,
      customerCount: 12n,
      versionNo: i + 1,
    }),
  )
  return new Panel().add(box, box.results)
}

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

function camera() {
  const picture = new Panel()
  return new Panel().add(new CameraChooserWidget('HORIZONTAL', picture), picture)
}

function charts() {
  const panel = new ResizableChartPanel('SIDE_BY_SIDE')
  for (const key of ['quantity', 'shown']) {
    const chart = new ColumnSeriesChart('productName', [key])
    const values = ['Corvelin', 'Gastamir'].map((productName, i) =>
      new StockistSalesData().with({ productName }).setPropertyValue(key, 4 + 3 * i),
    )
    chart.fillChartSeries(values)
    panel.addChartToPanel(chart)
  }
  return panel
}

export default () => ({
  'Party search': search(),
  'Prescription rows': prescriptions(),
  'Price line': price(),
  Camera: camera(),
  Charts: charts(),
})
