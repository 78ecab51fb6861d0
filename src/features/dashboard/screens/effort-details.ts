import { figureList } from '../../../business/figures/figure-list.ts'
import { specialitySearchPopup } from '../../../business/figures/search-popups.ts'
import type { SpecialityCoverageData } from '../../../records/reports-coverage.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'

/** How many doctors of each speciality someone has met; a few can be chosen. */
export class EffortDetailsPanel extends Panel {
  readonly #rows: readonly SpecialityCoverageData[]
  readonly #list = new Panel()
  #chosen: ReadonlySet<string | undefined> = new Set()

  constructor(name: string, rows: readonly SpecialityCoverageData[]) {
    super('effort-details')
    this.#rows = rows
    const choose = new MobileButton('Speciality')
    choose.on('click', () => this.#choose())
    choose.show(this.#specialities.length > 1)
    this.add(new RowPanel().add(new WidgetLabel(name, 'dashboard-person'), choose), this.#list)
    this.#draw()
  }

  /** A row of each, in the order of the answer. */
  get #specialities(): SpecialityCoverageData[] {
    return [...new Map(this.#rows.toReversed().map(row => [row.speciality, row])).values()].reverse()
  }

  async #choose(): Promise<void> {
    const textOf = ({ speciality }: SpecialityCoverageData) => speciality
    const chosen = await specialitySearchPopup(this.#specialities, textOf, row => this.#chosen.has(textOf(row)))
    if (!chosen) return
    this.#chosen = new Set(chosen.map(textOf))
    this.#draw()
  }

  #draw(): void {
    const rows = this.#specialities.filter(({ speciality }) => !this.#chosen.size || this.#chosen.has(speciality))
    const count = ({ speciality }: SpecialityCoverageData, status?: string): number =>
      this.#rows
        .filter(row => row.speciality === speciality && (!status || row.status === status))
        .reduce((sum, { totalCount = 0 }) => sum + totalCount, 0)
    const share = (row: SpecialityCoverageData): number | undefined => {
      const all = count(row)
      return all ? Math.round((count(row, 'Met') / all) * 100) : undefined
    }
    const list = figureList(rows, {
      head: 'Speciality',
      lines: ({ speciality }) => [speciality || 'Others'],
      figures: [
        { head: 'Drs', of: row => count(row) },
        { head: 'Met', of: row => count(row, 'Met') },
        { head: '%', of: row => share(row) ?? '–' },
      ],
      share,
    })
    this.#list.showOnly(rows.length ? list : new WidgetLabel('No doctors', 'empty-list'))
  }
}
