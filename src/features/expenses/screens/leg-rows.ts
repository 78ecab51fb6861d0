import type { ExpenseDailyClaimTADetails } from '../../../records/expenses.ts'
import { letterOf } from '../../../shell/widgets/route-map.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { pointsOf } from '../spots.ts'

/** The legs of the day's way, each with the letter that it has on the map. */
export function legRows(legs: readonly ExpenseDailyClaimTADetails[]): FourCellRowPanel[] {
  const points = pointsOf(legs)
  return legs.map(leg => {
    const index = points.findIndex(point => point.leg === leg)
    const row = new FourCellRowPanel()
    row.el.classList.add('leg-row')
    row.setRowLeadingWidgets(new WidgetLabel(letterOf(index), 'leg-letter'))
    row.setRowMiddleContent(
      rowTexts(`FromPlace : ${leg.fromPlace ?? ''}`, `Toplace : ${leg.toPlace ?? ''}`, leg.remarks || undefined),
    )
    row.setRowTrailingContent(
      new Panel('leg-distance').add(new WidgetLabel('Distance : '), new WidgetLabel(`${leg.distanceInKM ?? 0} km`)),
    )
    return row
  })
}
