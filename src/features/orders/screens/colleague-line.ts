import { DcrJccSelectionScreen } from '../../../business/orders/jcc-selection-screen.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { Tool } from '../../../toolkit/page.ts'
import { WidgetLabel } from '../../../toolkit/panel.ts'

/** Names the colleagues who join; `tool` lets the user choose them from another page's header. */
export class ColleagueLine extends WidgetLabel {
  readonly tool: Tool
  #chosen: readonly EmployeeDetail[] = []

  constructor(call: CallManagerData, chosen: readonly EmployeeDetail[] = []) {
    super('', 'colleague-line')
    const open = (): void =>
      pageNavigator.openPage(
        new DcrJccSelectionScreen(call, this.#chosen, colleagues => {
          this.chosen = colleagues
          this.fire('value', undefined)
        }),
      )
    this.tool = ['resources/images/plusJCC.png', 'JCC Selection', open]
    this.chosen = chosen
  }

  get chosen(): readonly EmployeeDetail[] {
    return this.#chosen
  }

  set chosen(colleagues: readonly EmployeeDetail[]) {
    this.#chosen = colleagues
    this.text = `JCC: ${colleagues.map(({ employeeName }) => employeeName).join(', ')}`
    this.show(colleagues.length > 0)
  }
}
