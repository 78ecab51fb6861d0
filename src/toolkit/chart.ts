import './chart.css'
import type { Chart, ChartDataset, ChartOptions } from 'chart.js'
import type { BusinessData } from '../framework/record.ts'
import { type ChartData, chartSeries, type SeriesRule } from './chart-series.ts'
import { element, Widget } from './widget.ts'

type ChartKind = 'bar' | 'line' | 'pie' | 'doughnut'

export interface ChartPoint {
  series: string
  category: string
  value: number
}

const palette = ['#0b5a73', '#f2a100', '#2f9a68', '#b5452f', '#6a5aa8', '#5fb0cd', '#7b8d98', '#a8b820']

/**
 * A chart of records. How it looks is set by its properties; `redraw` shows what is changed after filling.
 * The library behind it is loaded when the first chart is filled.
 */
export class BaseChart extends Widget {
  kind: ChartKind = 'bar'
  title = ''
  stacked = false
  /** The colour of a series or of single points; others take the next of the chart's own. */
  colorOf: (series: string, category: string) => string | undefined = () => undefined
  /** The text written at each point, and over a stack for its sum. */
  labelOf: ((point: ChartPoint) => string) | undefined
  /** Whatever else the library offers; it goes before the chart's own. */
  options: ChartOptions = {}
  readonly #rule: SeriesRule
  readonly #canvas = element('canvas')
  readonly #colors = new Map<string, string>()
  readonly #clicked: ((point: ChartPoint) => void)[] = []
  #data: ChartData = { categories: [], series: new Map() }
  #titleOf = (title: string): string => title
  #tooltipOf: ((point: ChartPoint) => string) | undefined
  #chart: Chart | undefined
  #due = false

  constructor(rule: SeriesRule) {
    super(element('div', 'chart'))
    this.#rule = rule
    this.#canvas.role = 'img'
    this.el.append(this.#canvas)
    this.own(() => this.#chart?.destroy())
  }

  get categories(): readonly string[] {
    return this.#data.categories
  }

  /** The numbers shown, by the name of their series. */
  get series(): ReadonlyMap<string, readonly number[]> {
    return this.#data.series
  }

  fillChartSeries(records: readonly BusinessData[]): void {
    this.#data = chartSeries(records, this.#rule)
    this.redraw()
  }

  removeAllChartSeries(): void {
    this.#data = { categories: this.#data.categories, series: new Map() }
    this.#colors.clear()
    this.redraw()
  }

  /** Hears which point was tapped. */
  addChartClickHandler(run: (point: ChartPoint) => void): void {
    this.#clicked.push(run)
  }

  setChartTitleFormatter(format: (title: string) => string): void {
    this.#titleOf = format
  }

  setChartTooltipFormatter(format: (point: ChartPoint) => string): void {
    this.#tooltipOf = format
  }

  /** Draws once for all that changes in one go. */
  async redraw(): Promise<void> {
    if (this.#due) return
    this.#due = true
    const { Chart, merge, valueLabels } = await import('./chart-library.ts').finally(() => {
      this.#due = false
    })
    const data = { labels: [...this.categories], datasets: this.#datasets() }
    const options = merge(this.#options(), this.options)
    this.el.classList.toggle('empty', !this.categories.length || !this.series.size)
    this.#canvas.ariaLabel = this.#inWords()
    if (this.#chart) {
      Object.assign(this.#chart, { data, options })
      this.#chart.update()
    } else this.#chart = new Chart(this.#canvas, { type: this.kind, data, options, plugins: [valueLabels(this)] })
  }

  get #round(): boolean {
    return this.kind === 'pie' || this.kind === 'doughnut'
  }

  #datasets(): ChartDataset[] {
    return [...this.series].map(([name, points]) => ({
      label: name,
      data: [...points],
      backgroundColor: this.categories.map(
        category => this.colorOf(name, category) ?? this.#ownColor(this.#round ? category : name),
      ),
      ...(this.kind === 'line' && { borderColor: this.colorOf(name, '') ?? this.#ownColor(name) }),
    }))
  }

  /** Stays the same when the chart is filled anew. */
  #ownColor(name: string): string {
    const color = this.#colors.get(name) ?? (palette[this.#colors.size % palette.length] as string)
    this.#colors.set(name, color)
    return color
  }

  #options(): ChartOptions {
    const title = this.#titleOf(this.title)
    const tooltipOf = this.#tooltipOf
    const axis = { stacked: this.stacked, grid: { display: false } }
    return {
      responsive: true,
      maintainAspectRatio: false,
      animation: matchMedia('(prefers-reduced-motion: reduce)').matches ? false : { duration: 300 },
      ...(!this.#round && {
        scales: {
          x: axis,
          // Lines would run through the numbers above the bars.
          y: { ...axis, beginAtZero: true, grace: this.labelOf ? '12%' : 0, grid: { display: !this.labelOf } },
        },
      }),
      onClick: (_, [hit]) => {
        if (hit) for (const run of this.#clicked) run(this.#point(hit.datasetIndex, hit.index))
      },
      plugins: {
        title: { display: title !== '', text: title },
        legend: { position: 'bottom', display: this.#round || this.series.size > 1 },
        tooltip: tooltipOf
          ? { callbacks: { label: item => tooltipOf(this.#point(item.datasetIndex, item.dataIndex)) } }
          : {},
      },
    }
  }

  #point(seriesIndex: number, index: number): ChartPoint {
    const [series, points] = [...this.series][seriesIndex] ?? ['', []]
    return { series, category: this.categories[index] ?? '', value: points[index] ?? 0 }
  }

  #inWords(): string {
    const series = [...this.series].map(
      ([name, points]) => `${name}: ${points.map((value, index) => `${this.categories[index]} ${value}`).join(', ')}`,
    )
    return [this.#titleOf(this.title), ...series].filter(Boolean).join('. ')
  }
}

/** One series for each value of the grouping property. */
export class GroupedSeriesChart extends BaseChart {
  constructor(categoryKey: string, groupKey: string, valueKey: string) {
    super({ categoryKey, groupKey, valueKey })
  }
}

/** One series for each value property; a pie or a ring shows the first. */
export class ColumnSeriesChart extends BaseChart {
  constructor(categoryKey: string, valueKeys: readonly string[]) {
    super({ categoryKey, valueKeys })
  }
}

export class TypedSeriesChart extends ColumnSeriesChart {
  constructor(kind: ChartKind, valueKeys: readonly string[], categoryKey = 'category') {
    super(categoryKey, valueKeys)
    this.kind = kind
  }
}
