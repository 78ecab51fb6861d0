import type { Plugin } from 'chart.js'
import type { BaseChart } from './chart.ts'

/** Writes the values into slices and over bars; over stacked bars their sum. */
export const valueLabels = (owner: BaseChart): Plugin => ({
  id: 'valueLabels',
  afterDatasetsDraw(chart) {
    const { labelOf } = owner
    if (!labelOf) return
    const { ctx, data, scales, options } = chart
    const round = !scales.y
    const stacked = options.scales?.y && 'stacked' in options.scales.y && options.scales.y.stacked
    const shown = chart.getSortedVisibleDatasetMetas()
    ctx.save()
    ctx.font = '600 13px system-ui, Roboto, sans-serif'
    ctx.textAlign = 'center'
    ctx.textBaseline = round ? 'middle' : 'bottom'
    // White on an outline reads on every colour.
    ctx.strokeStyle = '#14232e'
    ctx.lineWidth = 3
    ctx.lineJoin = 'round'
    ctx.fillStyle = round ? '#fff' : '#14232e'
    for (const set of stacked ? shown.slice(-1) : shown) {
      for (const [index, point] of set.data.entries()) {
        const parts = (stacked ? shown : [set]).map(one => Number(data.datasets[one.index]?.data[index]))
        const value = parts.reduce((sum, part) => sum + part, 0)
        if (!value || !chart.getDataVisibility(index)) continue
        const { x, y } = point.tooltipPosition(false)
        const text = labelOf({ series: set.label, category: String(data.labels?.[index]), value })
        const at = [x ?? 0, (y ?? 0) - (round ? 0 : 3)] as const
        if (round) ctx.strokeText(text, ...at)
        ctx.fillText(text, ...at)
      }
    }
    ctx.restore()
  },
})
