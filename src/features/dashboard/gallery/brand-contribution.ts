import { Decimal } from '../../../framework/decimal.ts'
import { ChartViewData } from '../../../records/reports.ts'
import { BrandContributionPanel } from '../screens/brand-contribution.ts'

const rows = (...brands: [string, number][]) =>
  brands.map(([severity, sum]) => new ChartViewData().with({ severity, sum: Decimal.from(sum) }))

export default () => ({
  'Two kinds of sales': new BrandContributionPanel(
    {
      Primary: rows(['Cardio', 42], ['Gastro', 27.5], ['Neuro', 18], ['Derma', 9]),
      Secondary: rows(['Cardio', 31], ['Gastro', 30], ['Neuro', 22]),
    },
    { name: 'Asha', select: () => {} },
  ),
  'Without rows': new BrandContributionPanel({ Primary: [], Secondary: [] }),
})
