import { shareBar } from '../../../business/figures/figure-list.ts'
import type { CallCoverageData } from '../../../records/reports-coverage.ts'
import type { SecondarySales } from '../../../records/secondary-sales.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { element } from '../../../toolkit/widget.ts'
import type { SalesKind } from './brand-contribution.ts'

/** What can be done with a card; a button without its step is left out. */
export type Steps = Partial<Record<'<' | 'View' | 'more...' | '>', (() => void) | false>>

/** An arrow alone says little. */
const words: Partial<Record<keyof Steps, string>> = { '<': 'Up', '>': 'Team' }

function stepButtons(steps: Steps): Panel {
  const buttons = (Object.entries(steps) as [keyof Steps, (() => void) | false][]).flatMap(([text, run]) => {
    if (!run) return []
    const button = new MobileButton(text).asSecond()
    const word = words[text]
    if (word) button.el.append(element('small', '', word))
    button.on('click', run)
    return button
  })
  return new Panel('card-steps').add(...buttons)
}

/** A figure over what it counts. */
const figure = (caption: string, value: unknown): HTMLElement =>
  element('div', 'card-figure', element('strong', '', String(value ?? '–')), element('span', '', caption))

/** How far a text such as "72%" goes; nothing for a text without a number. */
function bar(text = ''): HTMLElement[] {
  const share = Number.parseFloat(text)
  return Number.isNaN(share) ? [] : [shareBar(share)]
}

const rate = (caption: string, value = '–'): HTMLElement => element('span', '', caption, element('strong', '', value))

/** Someone's sales as the server has written them: beside the target, and at what daily rate. */
export const salesOf = (person: SecondarySales) => ({
  target: person.fileName,
  Primary: {
    sales: person.fileType,
    achieved: person.hqCode,
    currentRate: person.changedByCode,
    requiredRate: person.changedByName,
  },
  Secondary: {
    sales: person.refId,
    achieved: person.stateName,
    currentRate: person.scannedName,
    requiredRate: person.partyName,
  },
})

const captions = {
  Primary: ['Pri Sal', 'Pri Ach', 'PCR - ', 'PRR - '],
  Secondary: ['Sec Sal', 'Sec Ach', 'SCR - ', 'SRR - '],
} as const

export class SalesHierarchyCard extends Panel {
  constructor(person: SecondarySales, kinds: ReadonlySet<SalesKind>, steps: Steps) {
    super('person-card')
    const all = salesOf(person)
    this.el.append(figure('Target', all.target))
    for (const kind of ['Primary', 'Secondary'] as const) {
      if (!kinds.has(kind)) continue
      const { sales, achieved, currentRate, requiredRate } = all[kind]
      const [sold, share, current, required] = captions[kind]
      const rates = element('div', 'card-rates', rate(current, currentRate), rate(required, requiredRate))
      this.el.append(
        element('div', 'card-sales', figure(sold, sales), figure(share, achieved), ...bar(achieved), rates),
      )
    }
    this.add(stepButtons(steps))
  }
}

/** Someone's field work in one division. */
export class EffortCard extends Panel {
  constructor(person: CallCoverageData, steps: Steps) {
    super('person-card')
    const { actualCoverage } = person
    this.el.append(
      element(
        'div',
        'card-effort',
        figure('Tot.Drs', person.totalDoctorCount),
        figure('Tot.Met', person.actualMet),
        figure('Calls', person.actualCallsCount),
        figure(' %Cust Cov', actualCoverage),
        ...bar(actualCoverage?.toString()),
        figure('Tot.Missed', person.actualMissedCount),
        figure('FW Days', person.daysWorked),
        figure('Call Avg', person.callAvg),
        figure(' %Che Cov', person.coreCoverage),
      ),
    )
    this.add(stepButtons(steps))
  }
}
