import type { BrandActivityOutCome } from '../../records/calls.ts'
import { type CollapsiblePanel, section } from '../../shell/widgets/collapsible-panel.ts'
import { formatWidgetDate } from '../../toolkit/widget-date.ts'
import { textTable } from '../figures/text-table.ts'
import { column, counted, heading, note } from './history-parts.ts'

/** What came of the brands, day by day. */
export function brandActivitySection(lines: readonly BrandActivityOutCome[]): CollapsiblePanel {
  const days = Map.groupBy(lines, ({ date }) => formatWidgetDate(date))
  const tables = [...days].flatMap(([day, lines]) => [
    heading(day),
    textTable(
      ['Brand Name', 'Activity', 'Outcome', 'Next Follow'],
      // The answer has the words under the names of the codes.
      lines.map(({ brandName, activityCode: activity, outComeCode: outcome, nextFollowUpCode: next }) => [
        brandName,
        activity,
        outcome,
        next,
      ]),
      true,
    ),
  ])
  const content = tables.length ? tables : [note('Brand Activity  not available!!')]
  return counted(section('Brand Activity', column(...content)), days.size)
}
