// The chart library with what the client draws. Asked for when the first chart is filled.
import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  DoughnutController,
  Legend,
  LinearScale,
  LineController,
  LineElement,
  PieController,
  PointElement,
  Title,
  Tooltip,
} from 'chart.js'

export { merge } from 'chart.js/helpers'
export { valueLabels } from './chart-labels.ts'
export { Chart }

Chart.register(
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  DoughnutController,
  Legend,
  LinearScale,
  LineController,
  LineElement,
  PieController,
  PointElement,
  Title,
  Tooltip,
)
Object.assign(Chart.defaults, { color: '#14232e', borderColor: '#c8d3d9' })
Object.assign(Chart.defaults.font, { family: 'system-ui, Roboto, "Noto Sans", sans-serif', size: 13 })
