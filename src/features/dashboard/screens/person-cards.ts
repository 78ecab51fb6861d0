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
export class SalesHierarchyCard extends Panel {
  constructor(person: SecondarySales, kinds: ReadonlySet<SalesKind>, steps: Steps) {
    super('person-card')
    const { changedByCode, changedByName, scannedName, partyName, fileName, fileType, hqCode, refId, stateName } =
      person
    this.el.append(figure('Target', fileName))
    if (kinds.has('Primary'))
      this.el.append(
        sales(
          [figure('Pri Sal', fileType), figure('Pri Ach', hqCode)],
          [rate('PCR - ', changedByCode), rate('PRR - ', changedByName)],
          hqCode,
        ),
      )
    if (kinds.has('Secondary'))
      this.el.append(
        sales(
          [figure('Sec Sal', refId), figure('Sec Ach', stateName)],
          [rate('SCR -', scannedName), rate('SRR -', partyName)],
          stateName,
        ),
      )
    this.add(stepButtons(steps))
  }
}

const sales = (figures: HTMLElement[], rates: HTMLElement[], achieved?: string): HTMLElement =>
  element('div', 'card-sales', ...figures, ...bar(achieved), element('div', 'card-rates', ...rates))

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
