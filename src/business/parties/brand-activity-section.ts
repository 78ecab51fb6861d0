import './history.css'
import type { BrandActivityOutCome } from '../../records/calls.ts'
import { type CollapsiblePanel, section } from '../../shell/widgets/collapsible-panel.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../toolkit/panel.ts'
import type { Widget } from '../../toolkit/widget.ts'
import { formatWidgetDate } from '../../toolkit/widget-date.ts'
import { textTable } from '../figures/text-table.ts'

export const column = (...widgets: AnyWidget[]): Panel => new Panel('history').add(...widgets)
export const note = (text: string): Widget => new WidgetLabel(text, 'nothing-known')
export const heading = (text: string): Widget => new WidgetLabel(text, 'history-heading')

/** What came of the brands, day by day. */
export function brandActivitySection(lines: readonly BrandActivityOutCome[]): CollapsiblePanel {
  const days = Map.groupBy(lines, ({ date }) => formatWidgetDate(date))
  const tables = [...days].flatMap(([day, lines]) => [
    heading(day),
    textTable(
      ['Brand Name', 'Activity', 'Outcome', 'Next Follow'],
      lines.map(line => [line.brandName, line.activityCode, line.outComeCode, line.nextFollowUpCode]),
      true,
    ),
  ])
  const content = tables.length ? tables : [note('Brand Activity  not available!!')]
  return counted(section('Brand Activity', column(...content)), days.size)
}

/** Closed sections tell whether there is something inside. */
export function counted(panel: CollapsiblePanel, count: number): CollapsiblePanel {
  panel.countLabel.text = count ? String(count) : ''
  return panel
}
