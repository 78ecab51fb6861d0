import './figures.css'
import { type AnyWidget, Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { RecordListPanel } from '../../toolkit/record-list.ts'
import { element, Widget } from '../../toolkit/widget.ts'

type Text = string | number | bigint | undefined | { toString(): string }

export interface FigureColumn<R> {
  /** Two or three letters do on a phone. */
  head: string
  of: (row: R) => Text | HTMLElement
  /** In digits, for amounts and texts; a number of calls needs none. */
  width?: number
}

/** How the rows of a report are shown: who or what at the left, its figures in columns at the right. */
export interface FigureRules<R> {
  head?: string
  /** The first line is in bold; empty ones take no room. */
  lines: (row: R) => Text[]
  figures?: readonly FigureColumn<R>[]
  /** Per cent of what was aimed at, drawn as a bar below the row. */
  share?: (row: R) => number | undefined
  tap?: (row: R) => void
}

/** Rows with aligned figures; by the thousand, too. */
export function figureList<R>(rows: readonly R[], rules: FigureRules<R>): Panel {
  const { head, figures = [] } = rules
  const list = new RecordListPanel<R>(row => figureRow(row, rules))
  list.setRecordListItems(rows)
  const panel = new Panel('figure-list')
  if (head !== undefined)
    panel.el.append(
      element(
        'div',
        'figure-head',
        element('span', 'figure-name', head),
        cells(figures, ({ head }) => element('span', '', head)),
      ),
    )
  return panel.add(rows.length ? list : new WidgetLabel('None', 'empty-list'))
}

/** In digits, with the gap before it. */
const roomOf = ({ width = 4.5 }: { width?: number }): number => width + 0.75

function cells<R>(
  columns: readonly FigureColumn<R>[],
  show: (column: FigureColumn<R>) => HTMLElement | string,
): HTMLElement {
  const line = element('span', 'figures')
  line.style.width = `${columns.reduce((sum, column) => sum + roomOf(column), 0)}ch`
  for (const column of columns) {
    const cell = element('span', 'figure', show(column))
    cell.style.flexGrow = String(roomOf(column))
    line.append(cell)
  }
  return line
}

function figureRow<R>(row: R, { lines, figures = [], share, tap }: FigureRules<R>): AnyWidget {
  const texts = lines(row).flatMap(line => (line === undefined || line === '' ? [] : element('span', '', `${line}`)))
  const widget = new Widget(
    element(
      tap ? 'button' : 'div',
      'figure-row',
      element('span', 'figure-name', ...texts),
      cells(figures, ({ of }) => {
        const value = of(row)
        return value instanceof HTMLElement ? value : String(value ?? '')
      }),
    ),
  )
  const percent = share?.(row)
  if (percent !== undefined) widget.el.append(shareBar(percent))
  if (tap) widget.on('click', () => tap(row))
  return widget
}

/** A part of a whole; what goes beyond fills the bar. */
export function shareBar(percent: number): HTMLElement {
  const bar = element('span', 'share-bar')
  bar.style.setProperty('--share', `${Math.min(Math.max(percent, 0), 100)}%`)
  if (percent >= 100) bar.classList.add('full')
  return bar
}

/** A figure above what it counts. */
export const withUnit = (value: Text, unit: string): HTMLElement =>
  element('span', '', String(value ?? ''), element('small', '', unit))

export interface Figure {
  value: Text
  label: string
  share?: number
}

/** The figures that are to be seen first, large and side by side. */
export function keyFigures(...figures: readonly Figure[]): Panel {
  return new Panel('key-figures').add(
    ...figures.map(({ value, label, share }) => {
      const texts = [element('strong', '', String(value ?? '')), element('span', 'key-label', label)]
      return new Widget(element('div', 'key-figure', ...texts, ...(share === undefined ? [] : [shareBar(share)])))
    }),
  )
}
