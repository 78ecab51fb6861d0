import './dashboard.css'
import { type FrameworkContext, NO_CONNECTIVITY } from '../../../framework/context.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { AccountManager } from '../../../records/territories.ts'
import { showAlert } from '../../../shell/alert.ts'
import { currentAccountManager } from '../../../shell/employee.ts'
import { showHome } from '../../../shell/start/home.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import type { Asked } from '../dashboard-requests.ts'
import { CriteriaBar } from './criteria-bar.ts'

/** People side by side in the hierarchy, and the teams below them that have been looked at. */
interface Level<R> {
  readonly rows: readonly R[]
  readonly cards: Panel
  readonly month: string
  /** Whose team it is, and the list where that person stands; the first list has neither. */
  readonly person?: R | undefined
  readonly above?: Level<R> | undefined
  /** The codes of those whose teams lead here. */
  readonly way: readonly string[]
  readonly teams: Map<R, Level<R>>
  scrolled: number
}

/** What the cards of a list may offer. */
export interface Place {
  hasAbove: boolean
  isOwn: (territory?: string) => boolean
  /** Whether there can be people below someone of the role; `unknown` answers for people without one. */
  hasTeam: (role: string | undefined, unknown: boolean) => boolean
}

export const isOn = (answer: FrameworkContext, key: string): boolean =>
  is(answer.input(SystemParameterData, key)?.value, 'true')

/** For finding roles in a text, however it separates them; "MR" isn't in "SMR". */
const wordsOf = (text: string): string => ` ${text.replace(/[^\p{L}\p{N}]+/gu, ' ').trim()} `

/**
 * Figures of the user, of the people below and of those below them, for a division and a period. Details of one person
 * stand in the lower part.
 */
export abstract class DashboardScreen<R extends BusinessData & { empName: string | undefined }> extends PageContainer {
  protected readonly criteria: CriteriaBar
  readonly #content = new Panel('dashboard')
  readonly #people = new Panel()
  readonly #lower = new Panel()
  readonly #details = new Map<R, FrameworkContext>()
  #level: Level<R> | undefined
  /** The first list of what the page was opened with. */
  #first: Level<R> | undefined
  #shown: Asked
  #turn = 0
  #detailsTurn = 0

  constructor(pageId: string, criteria = new CriteriaBar()) {
    super(pageId)
    this.criteria = criteria
    this.#shown = criteria.asked
    this.el.classList.add('dashboard-page')
    criteria.on('value', () => this.reload())
    this.setPageContent(this.#content.add(this.criteria, this.#people, this.#lower))
    // What arrives after the page has gone changes nothing any more.
    this.own(() => this.#turn++)
  }

  /** Asks for the first list, or for the people below someone. */
  protected abstract load(asked: Asked, above?: R): Promise<FrameworkContext>
  protected abstract rowsOf(answer: FrameworkContext): R[]
  protected abstract cardsOf(rows: readonly R[], place: Place): AnyWidget[]
  protected abstract codeOf(person: R): string | undefined
  protected abstract loadDetails(asked: Asked, person: R): Promise<FrameworkContext>
  protected abstract drawDetails(answer: FrameworkContext, person: R): AnyWidget
  /** Another list is in sight. */
  protected abstract listShown(rows: readonly R[], above: R | undefined): void
  /** Whether the page gives way to the day's calls when there is no network. */
  protected abstract leavesWithoutNetwork(isFirst: boolean): boolean

  /** Back leads up, level by level, before it leaves the page. */
  override goBack(): void {
    if (!this.openAbove()) super.goBack()
  }

  /** Asks for everything anew, and for the team that the user looks at. */
  protected async reload(way = this.#level?.way ?? []): Promise<void> {
    const first = await this.#ask()
    const level = first && (await this.#walk(first, way))
    if (!level) return
    this.#details.clear()
    if (this.criteria.isReset) this.#first ??= first
    this.#show(level)
  }

  /** The list that the page was opened with; false while there is none. */
  protected showFirst(): boolean {
    if (this.#first) this.#show(this.#first)
    return Boolean(this.#first)
  }

  protected openAbove(): boolean {
    const above = this.#level?.above
    if (above) this.#show(above)
    return Boolean(above)
  }

  protected async openTeam(person: R): Promise<void> {
    const from = this.#level
    const team = from?.teams.get(person) ?? (await this.#ask(person, from))
    if (!team) return
    if (!team.rows.length) return showToast(`There is nobody below ${person.empName}.`, 2500)
    from?.teams.set(person, team)
    this.#show(team)
  }

  /** Shows more about someone. What was fetched before is at hand until the criteria change. */
  protected async showDetails(person: R, isWanted = true): Promise<void> {
    const turn = ++this.#detailsTurn
    const { asked } = this.criteria
    const answer = this.#details.get(person) ?? (await this.loadDetails(asked, person))
    if (turn !== this.#detailsTurn) return
    if (answer.ok) {
      this.#details.set(person, answer)
      this.#lower.showOnly(this.drawDetails(answer, person))
      // Without an answer, somebody else's details may stay in sight, but not below a list of another period.
    } else if (!isWanted) this.#lower.clear()
    if (isWanted) this.#lower.el.scrollIntoView({ behavior: 'smooth', block: 'nearest' })
  }

  protected forgetDetails(): void {
    this.#details.clear()
  }

  protected hideDetails(): void {
    this.#detailsTurn++
    this.#lower.clear()
  }

  /** Down the same way as before, as far as it still leads. */
  async #walk(level: Level<R>, [code, ...rest]: readonly string[]): Promise<Level<R> | undefined> {
    const person = level.rows.find(row => code && this.codeOf(row) === code)
    if (!person) return level
    const team = await this.#ask(person, level)
    if (!team?.rows.length) return team && level
    level.teams.set(person, team)
    return this.#walk(team, rest)
  }

  async #ask(above?: R, from?: Level<R>): Promise<Level<R> | undefined> {
    const turn = ++this.#turn
    const { asked } = this.criteria
    const answer = await this.load(asked, above)
    // The user has asked for something else meanwhile.
    if (turn !== this.#turn) return undefined
    if (!answer.ok) {
      this.#fail(answer)
      return undefined
    }
    this.answered(answer)
    const rows = this.rowsOf(answer)
    const own = (answer.output(AccountManager, 'LOGIN_ACC') ?? currentAccountManager).accountManagerCode
    const leaves = answer
      .list(ListValue, 'HIERARCHY_SALES_EMP_LIST')
      .map(({ description = '' }) => wordsOf(description))
    const cards = this.cardsOf(rows, {
      hasAbove: Boolean(from),
      isOwn: territory => !!own && is(own, territory),
      hasTeam: (role, unknown) =>
        !leaves.length || (role ? !leaves.some(roles => roles.includes(wordsOf(role))) : unknown),
    })
    const heading = above && new WidgetLabel(`Team of ${above.empName}`, 'dashboard-team')
    const empty = new WidgetLabel('No figures for this period', 'empty-list')
    return {
      rows,
      cards: new Panel('dashboard-cards').add(...(heading ? [heading] : []), ...(cards.length ? cards : [empty])),
      month: answer.input(StockistSalesData, 'SELECTED_MONTH_DESC')?.month ?? '',
      person: above,
      above: from,
      way: above ? [...(from?.way ?? []), this.codeOf(above) ?? ''] : [],
      teams: new Map(),
      scrolled: 0,
    }
  }

  /** Every list brings what the firm offers on these pages. */
  protected answered(answer: FrameworkContext): void {
    this.criteria.offerMonths(isOn(answer, 'MONTH_REQUIRED'))
  }

  #fail({ code, message }: FrameworkContext): void {
    if (code === NO_CONNECTIVITY) showAlert(message)
    if (code === NO_CONNECTIVITY && this.leavesWithoutNetwork(!this.#level)) showHome('OF001')
    else this.criteria.asked = this.#shown
  }

  #show(level: Level<R>): void {
    this.#turn++
    const page = this.#content.el.parentElement ?? this.#content.el
    if (this.#level) {
      this.#level.scrolled = page.scrollTop
      this.#people.remove(this.#level.cards)
    } else this.#people.clear()
    this.#level = level
    this.#shown = this.criteria.asked
    this.#people.add(level.cards)
    this.criteria.label = level.month
    this.listShown(level.rows, level.person)
    page.scrollTop = level.scrolled
  }
}
