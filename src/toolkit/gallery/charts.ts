import { BusinessData } from '../../framework/record.ts'
import { type BaseChart, ColumnSeriesChart, GroupedSeriesChart, TypedSeriesChart } from '../chart.ts'
import { tell } from '../message-box.ts'

const rows = (columns: string, ...values: (string | number)[][]) =>
  values.map(row => {
    const record = new BusinessData()
    for (const [index, key] of columns.split(' ').entries()) record.setPropertyValue(key, row[index])
    return record
  })

const sales = rows(
  'category severity sum',
  ['Jan', 'Target', 40],
  ['Jan', 'Primary', 34],
  ['Feb', 'Target', 42],
  ['Feb', 'Primary', 45],
  ['Mar', 'Target', 44],
  ['Mar', 'Primary', 31],
)
const brands = rows('severity sum', ['Cardio', 42], ['Gastro', 27], ['Neuro', 18], ['Derma', 9])
const visits = rows('category missed met', ['1', 4, 18], ['2', 9, 25], ['3', 6, 12])
const coverage = rows('status metCount', ['Met', 64], ['Not met', 23])

function chart<C extends BaseChart>(widget: C, title: string, records: BusinessData[], looks: Partial<BaseChart> = {}) {
  Object.assign(widget, { title, ...looks })
  widget.fillChartSeries(records)
  widget.addChartClickHandler(({ series, category, value }) => tell(`${series}, ${category}: ${value}`))
  return widget
}

export default () => ({
  'Groups side by side': chart(new GroupedSeriesChart('category', 'severity', 'sum'), 'Target vs Primary', sales, {
    labelOf: point => String(point.value),
  }),
  Pie: chart(new ColumnSeriesChart('severity', ['sum']), 'Brand Contribution', brands, {
    kind: 'pie',
    labelOf: point => `${point.value} L`,
  }),
  'Half ring with given colours': chart(new ColumnSeriesChart('status', ['metCount']), 'Total Doctors - 87', coverage, {
    kind: 'doughnut',
    colorOf: (_, status) => (status === 'Met' ? '#4EB547' : '#E44039'),
    options: { rotation: -90, circumference: 180, cutout: '80%' } as BaseChart['options'],
  }),
  'Stacked, with sums': chart(new TypedSeriesChart('bar', ['missed', 'met']), 'Coverage Analysis', visits, {
    stacked: true,
    labelOf: point => String(point.value),
  }),
  'Without records': chart(new GroupedSeriesChart('category', 'severity', 'sum'), '', []),
})
