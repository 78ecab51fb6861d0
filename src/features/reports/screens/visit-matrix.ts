import './visit-matrix.css'
import type { FrequencyVisitReport } from '../../../records/reports-visits.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'

const labels = ['Not Met', '1 Time', '2 Times', '3 Times', '4 Times']

/** Customers who were visited so many times where so many visits were planned. */
export interface VisitCell {
  empCode: string | undefined
  planned: number
  visits: number
}

/** As often as planned, more often, or less. */
const lookOf = (planned: number, visits: number): 'planned' | 'more' | 'less' | 'missed' =>
  visits === planned ? 'planned' : visits > planned ? 'more' : visits ? 'less' : 'missed'

/** One planned number of visits: its customers, and how many of them were visited how often. */
export class VisitFrequencyMatrixRow extends Panel {
  constructor(plan: FrequencyVisitReport, counts: FrequencyVisitReport | undefined, open: (cell: VisitCell) => void) {
    super('visit-row')
    const { metCount: planned = 0, totalDrs: customers = 0, empCode } = plan
    const { oneTimeVisit = 0, twoTimeVisit = 0, threeTimeVisit = 0, fourTimeVisit = 0 } = counts ?? {}
    const visited = [oneTimeVisit, twoTimeVisit, threeTimeVisit, fourTimeVisit]
    // Who was visited more often stands in no column.
    const missed = counts?.noMetDoctorsCount ?? customers - visited.reduce((sum, count) => sum + count, 0)
    this.el.append(
      element('div', 'visit-plan', element('b', '', `${planned}V`), element('span', '', `${customers}Drs`)),
    )
    for (const [visits, count] of [missed, ...visited].entries()) {
      const text = [element('b', '', String(count)), element('span', '', labels[visits] ?? '')]
      const cell = new Widget(element(count ? 'button' : 'div', 'visit-cell', ...text))
      if (count) cell.el.dataset.look = lookOf(planned, visits)
      if (count) cell.on('click', () => open({ empCode, planned, visits }))
      this.add(cell)
    }
    // Who was not met stands at the end.
    const [first] = this.children
    if (first) this.insert(first, this.children.length)
  }
}

export const matrixHeader = (): Widget =>
  new Widget(
    element('div', 'visit-head', element('span', '', 'V/Drs'), element('span', '', 'No.of.Drs by No.of.Visits')),
  )
