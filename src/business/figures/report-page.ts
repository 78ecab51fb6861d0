import './figures.css'
import type { FrameworkContext } from '../../framework/context.ts'
import { BusinessData } from '../../framework/record.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer } from '../../toolkit/page.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { type Criteria, ReportCriteriaPanel } from './report-criteria.ts'

/** A report as data: what it is asked for, who answers, and what is shown of the answer. */
export interface Report<C extends BusinessData = BusinessData> {
  criteria?: Criteria<C>
  /** Asks, and tells the user when that fails. */
  load: (asked: C) => Promise<FrameworkContext>
  /** Lists, sections or charts; nothing stands for an empty answer. */
  show: (answer: FrameworkContext, asked: C) => AnyWidget[]
  /** What the user reads in place of an empty answer. */
  empty: string
  /** Asks only when the user does, not on opening. */
  waits?: boolean
  /** A question that doesn't pass the checks takes the earlier answer away. */
  clearsWhenRefused?: boolean
}

/** A report with its criteria above it. */
export class ReportPanel<C extends BusinessData = BusinessData> extends Panel {
  readonly criteria: ReportCriteriaPanel<C> | undefined
  readonly #report: Report<C>
  readonly #answer = new Panel('report-answer')
  #turn = 0

  constructor(report: Report<C>) {
    super('report')
    this.#report = report
    const { criteria, waits, clearsWhenRefused } = report
    this.criteria =
      criteria &&
      new ReportCriteriaPanel(
        criteria,
        asked => {
          pageNavigator.currentPage?.showsAnew()
          this.#load(asked)
        },
        () => clearsWhenRefused && this.#clear(),
      )
    if (this.criteria) this.add(this.criteria)
    this.add(this.#answer)
    if (!waits) this.reload()
  }

  /** Asks anew for what the criteria say now. */
  reload(): void {
    this.#load(this.criteria?.asked ?? (new BusinessData() as C))
  }

  #clear(): void {
    // An answer that is still on its way doesn't bring it back.
    this.#turn++
    this.#answer.el.ariaBusy = 'false'
    this.#answer.clear()
  }

  async #load(asked: C): Promise<void> {
    const { load, show, empty } = this.#report
    const turn = ++this.#turn
    this.#answer.el.ariaBusy = 'true'
    const answer = await load(asked)
    // The user has asked for something else meanwhile.
    if (turn !== this.#turn) return
    this.#answer.el.ariaBusy = 'false'
    if (!answer.ok) return this.#answer.clear()
    const shown = show(answer, asked)
    this.#answer.showOnly(...(shown.length ? shown : [new WidgetLabel(empty, 'empty-list')]))
    // Keys scroll only what can have the focus.
    const { el } = this.#answer
    el.tabIndex = el.querySelector('button') ? -1 : 0
  }
}

export interface ReportPageOptions<C extends BusinessData> extends Report<C> {
  pageId: string
  title: string
}

/** A page that is one report. */
export class ReportPage<C extends BusinessData = BusinessData> extends PageContainer {
  readonly report: ReportPanel<C>

  constructor(options: ReportPageOptions<C>) {
    super(options.pageId)
    this.head(options.title)
    this.report = new ReportPanel(options)
    this.setPageContent(this.report)
  }
}
