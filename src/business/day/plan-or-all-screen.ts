import type { FrameworkContext } from '../../framework/context.ts'
import type { CallManagerData } from '../../records/calls.ts'
import { getLoggedInEmployee } from '../../shell/employee.ts'
import { FlipSwitch } from '../../toolkit/flip-switch.ts'
import { type AllPartiesOptions, AllPartiesPanel } from './all-parties.ts'
import { type CallCards, type DayList, DayListScreen } from './day-list-screen.ts'

export interface PlanOrAllList extends DayList {
  readonly all: AllPartiesOptions & { readonly cards: CallCards }
}

/** A day list with everybody of the territory behind the "All" side of its switch. */
export abstract class PlanOrAllScreen extends DayListScreen {
  declare protected readonly list: PlanOrAllList
  protected readonly all: AllPartiesPanel
  readonly #planned = new FlipSwitch()

  constructor(list: PlanOrAllList) {
    super(list)
    this.#planned.setFlipSwitchOnText('Plan')
    this.#planned.setFlipSwitchOffText('All')
    this.#planned.setFlipSwitchSize('80px', '30px')
    this.#planned.on('value', planned => this.showAll(!planned))
    this.header.addHeaderRightWidget(this.#planned)
    this.all = new AllPartiesPanel(list.all, this.cardList(list.all.cards), () => this.criteria())
    this.ofDay.push(this.all)
    this.all.hide()
    this.content.add(this.all)
  }

  override async onShownAgain(): Promise<void> {
    // Everybody stands there with the user's own calls, of which a colleague's day says nothing.
    if (this.member !== getLoggedInEmployee()) this.all.refresh()
    await super.onShownAgain()
  }

  protected override showDay(calls: CallManagerData[], answer: FrameworkContext): void {
    super.showDay(calls, answer)
    this.all.refresh()
  }

  /** Goes back from everybody to the day's own calls. */
  protected showPlan(): void {
    this.#planned.setFlipSwitchValue(true)
    this.showAll(false)
  }

  /** The user sees the other side of the switch. */
  protected showAll(all: boolean): void {
    this.cards.show(!all)
    this.all.show(all)
    if (all) this.all.open()
  }
}
