import { passes } from '../../../business/day/start-checks.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { request } from '../../../shell/request.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { AuditTrend } from './audit-trend.ts'
import type { CallList } from './call-menu.ts'
import { expenseOpen } from './day-checks.ts'
import { afterAudits, beforeAudits } from './history-sections.ts'

/** What has happened with a party before it is visited again. */
export class PreCallHistoryScreen extends PageContainer {
  readonly #call: CallManagerData
  readonly #list: CallList
  readonly #sections = new Panel()

  constructor(call: CallManagerData, list: CallList) {
    super('CM_PRE_CALL_HISTORY')
    this.el.classList.add('history-page')
    this.#call = call
    this.#list = list
    const isOpen = /^(not met|pending)$/i.test(call.eventStatus ?? '')
    this.head(
      'Pre Call History',
      isOpen ? [['resources/images/startCallIcon.png', 'Start call', () => this.startCall()]] : [],
    )
    this.setPageContent(this.#sections)
    this.#load()
  }

  async startCall(): Promise<void> {
    const start = await this.#list.startOf(this.#call)
    if (!(await passes(start, [expenseOpen, ...this.#list.startChecks]))) return
    this.goBack()
    this.#list.open(start.call)
  }

  async #load(): Promise<void> {
    const call = this.#call
    const answer = await request('CALL_MANAGER', 'CM_PRE_CALL_SERVICE', { CALL_MANAGER_DATA: call })
    if (!answer.ok) return
    const sections = [
      ...beforeAudits.map(make => make(answer, call)),
      new AuditTrend(call, answer),
      ...afterAudits.map(make => make(answer, call)),
    ]
    this.#sections.add(...sections.filter(section => !!section))
  }
}
