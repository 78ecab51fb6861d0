import './planner.css'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { CallPlannerDayWise, CallPlanningMappingData } from '../../../records/call-planning.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { RecordListPanel } from '../../../toolkit/record-list.ts'
import { Widget } from '../../../toolkit/widget.ts'
import { letterOf, partyBadge } from './visit-row.ts'

interface DayPlanTaps {
  delete: (plan: CallPlanningMappingData) => void
  /** Who can be met at a planned hospital. */
  hospital: (visit: CallPlanningMappingData) => void
}

/** How many of each kind a group's visits are, in the order of the day. Without a group, their area counts. */
function countByGroup(visits: readonly CallPlanningMappingData[]): [group: string, counts: string][] {
  const groups = new Map<string, Map<string, number>>()
  for (const visit of visits) {
    const { areaName = '', groupName = areaName } = visit
    const counts = groups.get(groupName) ?? new Map<string, number>()
    groups.set(groupName, counts.set(letterOf(visit), (counts.get(letterOf(visit)) ?? 0) + 1))
  }
  return [...groups].map(([group, counts]) => [group, [...counts].map(([kind, n]) => `${kind} - ${n}`).join(' ; ')])
}

/** What is planned for a day: visits with a count for each group, plans of other kinds, and the day's remark. */
export class DayPlanPanel extends Panel {
  readonly #summary = new Panel('group-summary')
  readonly #note = new WidgetLabel('', 'day-note')
  readonly #empty = new WidgetLabel('No Field work plan for selected date!!!', 'empty-list')
  readonly #visits: RecordListPanel<CallPlanningMappingData>
  readonly #others: RecordListPanel<CallPlanningMappingData>
  readonly #taps: DayPlanTaps
  #types: readonly ListValue[] = []
  #campaigns = false

  constructor(taps: DayPlanTaps) {
    super('day-plan')
    this.#taps = taps
    this.#visits = new RecordListPanel(visit => this.#visit(visit))
    this.#others = new RecordListPanel(plan => this.#other(plan))
    this.#empty.hide()
    this.add(this.#summary, this.#note, this.#empty, this.#visits, this.#others)
  }

  get visits(): CallPlanningMappingData[] {
    return this.#visits.getRecordListItems()
  }

  /** The kinds of plans by their codes; with campaigns, those have the title. */
  setPlanTypes(types: readonly ListValue[], campaigns: boolean): void {
    this.#types = types
    this.#campaigns = campaigns
  }

  showPlan(answer: FrameworkContext, jointVisits: number): void {
    const visits = answer.list(CallPlanningMappingData, 'DETAILED_PLAN_DETAILS')
    const others = answer.list(CallPlanningMappingData, 'OTHER_PLAN_LIST')
    const lines = countByGroup(visits).map(([group, counts]) => [`${group} :`, counts])
    if (visits.length || jointVisits) lines.push(['JCC', `- ${jointVisits}`])
    this.#summary.showOnly(
      ...lines.map(texts => new Panel('quickPlanDetailsStyles').add(...texts.map(text => new WidgetLabel(text)))),
    )
    this.#note.text = answer.list(CallPlannerDayWise, 'DAY_WISE_REMAKRS')[0]?.remarks ?? ''
    this.#empty.show(!visits.length)
    this.#visits.show(visits.length > 0)
    this.#visits.setRecordListItems(visits)
    this.#others.show(others.length > 0)
    this.#others.setRecordListItems(others)
  }

  #visit(visit: CallPlanningMappingData): FourCellRowPanel {
    const row = new FourCellRowPanel()
    const { partyName, speciality, groupName = '', areaName = '', visitCount } = visit
    const texts = rowTexts(partyName, speciality, groupName, groupName.includes(areaName) ? undefined : areaName)
    row.setRowLeadingWidgets(partyBadge(letterOf(visit), visitCount))
    if (letterOf(visit) === 'H') {
      const button = new Widget(document.createElement('button'))
      button.el.className = 'hospital-members'
      button.el.append(texts.el)
      button.on('click', () => this.#taps.hospital(visit))
      row.setRowMiddleContent(button)
    } else row.setRowMiddleContent(texts)
    return deletableRow(row, visit, partyName, this.#taps.delete)
  }

  #other(plan: CallPlanningMappingData): FourCellRowPanel {
    const { attendeeName: typeCode, partyName: campaign, areaName: subject, accountManagerName: remarks } = plan
    const type = this.#types.find(({ code }) => code === typeCode)?.description
    const title = (this.#campaigns && campaign) || type
    const row = new FourCellRowPanel()
    // A campaign without a title of its own has its name in both.
    row.setRowMiddleContent(rowTexts(title, subject === title ? '' : subject, remarks))
    return deletableRow(row, plan, title, this.#taps.delete)
  }
}

/** A plan's row with the icon that deletes it. */
export function deletableRow(
  row: FourCellRowPanel,
  plan: CallPlanningMappingData,
  name = '',
  remove: DayPlanTaps['delete'],
): FourCellRowPanel {
  const icon = new MobileImage('resources/images/delete.png', `Delete ${name}`, () => remove(plan))
  icon.el.id = plan.eventID ?? ''
  row.setRowTrailingContent(icon)
  return row
}
