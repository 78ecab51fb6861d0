// The parts of the chart library that the client draws with. Asked for when the first chart is filled.
import * as library from 'chart.js'

export { merge } from 'chart.js/helpers'
export { valueLabels } from './chart-labels.ts'

export const Chart = library.Chart
Chart.register(
  library.ArcElement,
  library.BarController,
  library.BarElement,
  library.CategoryScale,
  library.DoughnutController,
  library.Legend,
  library.LinearScale,
  library.LineController,
  library.LineElement,
  library.PieController,
  library.PointElement,
  library.Title,
  library.Tooltip,
)
Object.assign(Chart.defaults, { color: '#14232e', borderColor: '#c8d3d9' })
Object.assign(Chart.defaults.font, { family: 'system-ui, Roboto, "Noto Sans", sans-serif', size: 13 })
