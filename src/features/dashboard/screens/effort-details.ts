import { figureList } from '../../../business/figures/figure-list.ts'
import { specialitySearchPopup } from '../../../business/figures/search-popups.ts'
import type { SpecialityCoverageData } from '../../../records/reports-coverage.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'

/** How many doctors of each speciality someone has met; a few can be chosen. */
export class EffortDetailsPanel extends Panel {
  readonly #rows: ReadonlyMap<string, readonly SpecialityCoverageData[]>
  readonly #list = new Panel()
  #chosen: readonly string[] = []

  constructor(name: string, rows: readonly SpecialityCoverageData[]) {
    super('effort-details')
    this.#rows = Map.groupBy(rows, ({ speciality }) => speciality || 'Others')
    const choose = new MobileButton('Speciality', () => this.#choose())
    choose.show(this.#rows.size > 1)
    this.add(new RowPanel().add(new WidgetLabel(name, 'dashboard-person'), choose), this.#list)
    this.#draw()
  }

  async #choose(): Promise<void> {
    const isChosen = (speciality: string): boolean => this.#chosen.includes(speciality)
    const chosen = await specialitySearchPopup([...this.#rows.keys()], speciality => speciality, isChosen)
    if (!chosen) return
    this.#chosen = chosen
    this.#draw()
  }

  #draw(): void {
    const rows = [...this.#rows].filter(([speciality]) => !this.#chosen.length || this.#chosen.includes(speciality))
    const count = (doctors: readonly SpecialityCoverageData[]): number =>
      doctors.reduce((sum, { totalCount = 0 }) => sum + totalCount, 0)
    const specialities = rows.map(([speciality, doctors]) => {
      const all = count(doctors)
      const met = count(doctors.filter(({ status }) => status === 'Met'))
      return { speciality, all, met, share: all ? Math.round((met / all) * 100) : undefined }
    })
    const list = figureList(specialities, {
      head: 'Speciality',
      lines: ({ speciality }) => [speciality],
      figures: [
        { head: 'Drs', of: ({ all }) => all },
        { head: 'Met', of: ({ met }) => met },
        { head: '%', of: ({ share }) => share ?? '–' },
      ],
      share: ({ share }) => share,
    })
    this.#list.showOnly(rows.length ? list : new WidgetLabel('No doctors', 'empty-list'))
  }
}
