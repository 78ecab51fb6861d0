import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { ColumnSeriesChart } from '../../../toolkit/chart.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { CameraChooserWidget } from '../camera-chooser.ts'
import { ResizableChartPanel } from '../chart-panel.ts'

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
  Camera: camera(),
  Charts: charts(),
})
