import './chart-panel.css'
import type { BaseChart } from '../../toolkit/chart.ts'
import { Panel } from '../../toolkit/panel.ts'

/** Charts below each other, or two in a line. They follow the window's size. */
export class ResizableChartPanel extends Panel {
  constructor(type: 'SINGLE' | 'SIDE_BY_SIDE' = 'SINGLE') {
    super(`chart-panel ${type.toLowerCase()}`)
  }

  addChartToPanel(chart: BaseChart): void {
    this.add(chart)
  }
}
