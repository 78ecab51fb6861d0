import type { CallManagerData } from '../../../records/calls.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer, type Tool } from '../../../toolkit/page.ts'
import { WidgetLabel } from '../../../toolkit/panel.ts'
import { loadPartnerList } from '../../calls/index.ts'

const { PartnerList } = await loadPartnerList()

/** Who joins the visit. The tick hands back the choice, the back icon drops it. */
export class DcrJccSelectionScreen extends PageContainer {
  readonly #partners = new PartnerList()

  constructor(
    call: CallManagerData,
    before: readonly EmployeeDetail[],
    done: (colleagues: readonly EmployeeDetail[]) => void,
  ) {
    super('DCR_JCC_SELECTION')
    const tick = (): void => {
      done(this.#partners.getSelectedPartners())
      this.goBack()
    }
    const another = (): Promise<void> => this.#partners.askForAnother({ byName: true })
    const tools: Tool[] = [['resources/images/icon/tick.png', 'Done', tick]]
    if (parameters.isOn('DEALER_ORDER', 'NEW_JCC_ADD', 'NOT_VALID_JCC_ADD'))
      tools.push(['resources/images/plus.png', 'Add a colleague', another])
    this.head('JCC Selection', tools)
    this.setPageContent(this.#partners)
    this.#load(call, before)
  }

  async #load(call: CallManagerData, before: readonly EmployeeDetail[]): Promise<void> {
    const answer = await request('CALL_MANAGER', 'LOAD_JCC_SERVICE_DATA', { BRAND_PROMOTION_DATA: call })
    if (!answer.ok) return
    const offered = answer.list(EmployeeDetail, 'EMPLOYEE_PARENT_DATA')
    const isOffered = (one: EmployeeDetail): boolean => offered.some(other => other.employeeCode === one.employeeCode)
    this.#partners.showPartners(offered, [], () => false)
    this.#partners.typed = {
      ticked: before.map(({ employeeCode = '' }) => [employeeCode, true]),
      added: before.filter(one => !isOffered(one)),
    }
  }
}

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
