import type { DcrDayData } from '../../../business/calendar/day-data.ts'
import { ReportedDays } from '../../../business/day/reported-days.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { CustomerGroupingData } from '../../../records/call-planning.ts'
import { CampActivityDetails } from '../../../records/campaigns.ts'
import { Broadcasting } from '../../../records/messages.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { openCampaign } from '../../campaigns/index.ts'
import { openBroadcasts } from '../../messages/index.ts'
import { CustomerDobDoaScreen } from './customer-birthdays.ts'

/** The broadcasts that run along the foot of the page, or none. */
export class Ticker extends Panel {
  constructor(broadcasts: readonly Broadcasting[]) {
    super('broadcasts')
    const running = broadcasts.filter(({ type }) => is(type, 'CT005'))
    const text = running.map(({ status = '' }) => ` ${status}`).join('')
    if (!text) return
    const seconds = running.reduce((sum, { timeInSeconds = 0 }) => sum + timeInSeconds, 1)
    const label = new WidgetLabel(text, 'default-label broadcastlabel')
    label.el.style.animationDuration = `${seconds}s`
    for (const entry of broadcasts[0]?.casttoType?.split(',') ?? []) {
      const [name = '', value = ''] = entry.split(':')
      label.el.style.setProperty(name.trim(), value.trim())
    }
    this.add(label)
  }
}

/** Where the user stands, and what waits for them, in little room above the day's calls. */
export class DayNotices extends ReportedDays {
  readonly #campaign = new Panel()
  readonly #broadcasts = new Panel()
  readonly #birthdays = new Panel()
  #received: readonly Broadcasting[] = []

  constructor() {
    super()
    this.add(new Panel('notices').add(this.#campaign, this.#broadcasts, this.#birthdays))
  }

  override showReported(day: DcrDayData): void {
    super.showReported(day)
    this.#showBroadcasts()
  }

  showCampaign(answer: FrameworkContext): void {
    const isOn = is(answer.output(SystemParameterData, 'CAMPAIGN_CHECK_LIST')?.value, 'true')
    const [first] = answer.list(CampActivityDetails, 'CAMPAIGN_ACTIVITY_DETAILS')
    const { campName } = first ?? {}
    this.#campaign.clear()
    if (!isOn || !campName) return
    const line = new Widget(element('button', 'notice-line', `Campaign :${campName}`))
    line.on('click', () => openCampaign(campName))
    this.#campaign.add(line)
  }

  /** Asks for the broadcasts and the birthdays that come up; answers the broadcasts. */
  async load(): Promise<Broadcasting[]> {
    const employee = getLoggedInEmployee()
    const birthdays = 'CUSTOMER_DOB_DOA_NOTIFICATION_DATA'
    const [news, coming] = await Promise.all([
      request(
        'CALL_MANAGER',
        'GET_NOTIFICTION_DETAILS',
        { NOTIFICTION_DETAILS_FOR_EMPLOYEE: employee },
        { action: 'NOTIFICATION_DATA', remote: true, quiet: true, handles: true },
      ),
      request(
        'CALL_MANAGER',
        birthdays,
        { CUSTOMER_DOA_DOB_NOTIFICTION_DETAILS_FOR_EMPLOYEE: employee },
        { action: birthdays, quiet: true, handles: true },
      ),
    ])
    const broadcasts = news.list(Broadcasting, 'NOTIFICATION_DETAILS_OUTPUT_LIST')
    const [count] = coming.list(CustomerGroupingData, 'CUSTOMER_DOB_AND_DOA_COUNT_OUTPUT_LIST')
    this.#received = broadcasts
    this.#showBroadcasts()
    // A 0 stays: no other line leads to the page, where the user can look further ahead.
    const celebrating = coming.ok ? Number(count?.approvalStatusId ?? 0) : undefined
    notice(this.#birthdays, 'Up Coming DOB & DOA :  ', celebrating, () =>
      pageNavigator.openPage(new CustomerDobDoaScreen()),
    )
    return broadcasts
  }

  /** Counts those that the list marks as new; once all are read, they can still be opened. */
  #showBroadcasts(): void {
    const { length } = this.#received.filter(({ status }) => status === undefined)
    const text = length ? `You have new Notification${length > 1 ? 's' : ''} ` : 'Notifications '
    const count = length || this.#received.length || undefined
    notice(this.#broadcasts, text, count, () => openBroadcasts(this.#received))
  }
}

/** A line with a count, or none without one; a tap shows what is counted. */
function notice(row: Panel, text: string, count: number | undefined, open: () => void): void {
  row.clear()
  if (count === undefined) return
  const line = new Widget(element('button', 'notice-line', text, element('span', 'notification', String(count))))
  line.on('click', open)
  row.add(line)
}
