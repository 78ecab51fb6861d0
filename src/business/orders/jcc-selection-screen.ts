import type { FrameworkContext } from '../../framework/context.ts'
import type { CallManagerData } from '../../records/calls.ts'
import { EmployeeDetail } from '../../records/people.ts'
import { parameters } from '../../shell/parameters.ts'
import { request } from '../../shell/request.ts'
import { PageContainer, type Tool } from '../../toolkit/page.ts'
import { partOf } from '../visits/colleagues.ts'
import { PartnerList } from '../visits/partner-list.ts'

/** Where the colleagues come from. */
interface Colleagues {
  pageId: string
  load: (call: CallManagerData) => Promise<FrameworkContext>
  list: string
  /** Colleagues who aren't listed can be added. */
  open: boolean
}

const dealerOrder = (): Colleagues => ({
  pageId: 'DCR_JCC_SELECTION',
  load: call => request('CALL_MANAGER', 'LOAD_JCC_SERVICE_DATA', { BRAND_PROMOTION_DATA: call }),
  list: 'EMPLOYEE_PARENT_DATA',
  open: parameters.isOn('DEALER_ORDER', 'NEW_JCC_ADD', 'NOT_VALID_JCC_ADD'),
})

/** For an order of the trade. */
export const tradeOrder: Colleagues = {
  pageId: 'JCC_SELECTION',
  load: call => request('FMCG', 'FMCG_LOAD_JCC_SERVICE', { CALL_DETAILS: call }),
  list: 'EMP_LIST',
  open: true,
}

/**
 * Who joins the visit. The tick hands back the choice, the back icon drops it. Who takes part already is ticked, and can't be
 * taken out.
 */
export class DcrJccSelectionScreen extends PageContainer {
  readonly #partners = new PartnerList()
  #takePart: readonly EmployeeDetail[] = []

  constructor(
    call: CallManagerData,
    before: readonly EmployeeDetail[],
    done: (colleagues: readonly EmployeeDetail[]) => void,
    source = dealerOrder(),
  ) {
    super(source.pageId)
    const tick = (): void => {
      done([...this.#takePart, ...this.#partners.getSelectedPartners()])
      this.goBack()
    }
    const another = (): Promise<void> => this.#partners.askForAnother({ byName: true })
    const tools: Tool[] = [['resources/images/icon/tick.png', 'Done', tick]]
    if (source.open) tools.push(['resources/images/plus.png', 'Add a colleague', another])
    this.head('JCC Selection', tools)
    this.setPageContent(this.#partners)
    this.#load(call, before, source)
  }

  async #load(call: CallManagerData, before: readonly EmployeeDetail[], source: Colleagues): Promise<void> {
    const answer = await source.load(call)
    if (!answer.ok) return
    const offered = answer.list(EmployeeDetail, source.list)
    const takesPart = (one: EmployeeDetail): boolean => !!partOf(one).eventId
    this.#takePart = offered.filter(takesPart)
    const isOffered = (one: EmployeeDetail): boolean => offered.some(other => other.employeeCode === one.employeeCode)
    this.#partners.showPartners(offered, [], one => takesPart(one) || !!call.jccTabEnable)
    this.#partners.typed = {
      ticked: [...this.#takePart, ...before].map(({ employeeCode = '' }) => [employeeCode, true]),
      added: before.filter(one => !isOffered(one)),
    }
  }
}
