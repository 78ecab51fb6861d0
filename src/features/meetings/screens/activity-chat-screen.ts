import './meetings.css'
import type { FrameworkContext } from '../../../framework/context.ts'
import { formatDate } from '../../../framework/dates.ts'
import { is } from '../../../framework/text.ts'
import { MomPlanner } from '../../../records/meetings.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { picture } from '../../../toolkit/icons.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { MobileTextArea } from '../../../toolkit/text-area.ts'
import { element } from '../../../toolkit/widget.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { loadMessages, sendMessage } from '../activity-requests.ts'
import { ActivityInfoScreen } from './activity-info-screen.ts'

/** What is said about an activity, day by day. */
export class ActivityChatScreen extends PageContainer {
  readonly #activity: MomPlanner
  readonly #status = new WidgetLabel()
  readonly #target = new WidgetLabel()
  readonly #messages = new Panel('chat-messages')
  readonly #text = new MobileTextArea()
  #asked = 0

  /** With `editable`, the user may change the activity on the page of its details. */
  constructor(activity: MomPlanner, editable: boolean) {
    super('CHAT_MESSAGE_SCREEN')
    this.#activity = activity
    const openInfo = (): void => pageNavigator.openPage(new ActivityInfoScreen(activity, editable))
    this.head(activity.activityType ?? '', [['resources/images/informationIcon.png', 'Details', openInfo]])
    this.#text.setFieldPlaceholder('Type message here')
    const bar = new RowPanel('chat-status').add(this.#status, this.#target)
    this.setPageContent(new Panel('chat').add(bar, this.#messages))
    const send = new MobileImage('resources/images/sendMsgIcon.jpg', 'Send', () => this.once(() => this.#sendMessage()))
    this.setPageFooter(new RowPanel('chat-entry').add(this.#text, send))
    this.#show(loadMessages(activity))
  }

  override onShownAgain(): void {
    this.#show(loadMessages(this.#activity))
  }

  async #sendMessage(): Promise<void> {
    const text = this.#text.getTextFieldText()?.trim()
    if (!text) return
    const sent = sendMessage(this.#activity, text, `${this.saving} ${text}`)
    if (await this.#show(sent)) this.#text.clearTextField()
  }

  /** Only the latest question's answer is drawn. */
  async #show(question: Promise<FrameworkContext>): Promise<boolean> {
    const asked = ++this.#asked
    const answer = await question
    if (answer.ok && asked === this.#asked) this.showChatMessages(answer.list(MomPlanner, 'CHAT_MESSAGE_NAME_LIST'))
    return answer.ok
  }

  showChatMessages(messages: readonly MomPlanner[]): void {
    const { status, startDate } = messages[0] ?? {}
    this.#status.text = status ? `Status : ${status}` : ''
    this.#target.text = startDate ? `Target Date : ${formatWidgetDate(startDate)}` : ''
    const days = new Set<string>()
    const content = messages.flatMap((message, i) => {
      const day = message.startTime ? formatWidgetDate(message.startTime) : ''
      const label = days.has(day) ? [] : [element('div', 'chat-day', day)]
      days.add(day)
      return [...label, bubble(message, i >= messages.length - (message.unReadMessageCount ?? 0))]
    })
    this.#messages.el.replaceChildren(...(content.length ? content : [element('div', 'chat-day', 'No Data Retrived')]))
    this.#messages.el.lastElementChild?.scrollIntoView()
  }
}

function bubble({ fromUserCode, fromUserName = '', messageContent = '', startTime }: MomPlanner, isUnread: boolean) {
  const isOwn = is(fromUserCode, loginSession.sessionEmployeeCode)
  const time = element('time', '', startTime ? formatDate(startTime, 'hh:mm a') : '')
  const text = element('p', '', messageContent)
  const made = element('div', isOwn ? 'chat-bubble own' : 'chat-bubble', element('b', '', fromUserName), time, text)
  if (isOwn) {
    const mark = element('span', isUnread ? 'chat-mark unread' : 'chat-mark', picture('resources/images/greenTick.png'))
    mark.title = isUnread ? 'Not read yet' : 'Read'
    made.append(mark)
  }
  return made
}
