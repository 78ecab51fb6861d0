import './planner.css'
import type { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'

const letters: Record<string, string> = { hospital: 'H', chemist: 'Ch' }

export const letterOf = ({ partyType = '' }: Pick<CallPlanningMappingData, 'partyType'>): string =>
  letters[partyType.toLowerCase()] ?? 'Dr'

/** What kind of party it is, above a count. */
export function partyBadge(letter: string, count = ''): Panel {
  const badge = new Panel('party-badge').add(new WidgetLabel(letter), new WidgetLabel(count))
  badge.el.dataset.kind = letter[0]
  return badge
}
