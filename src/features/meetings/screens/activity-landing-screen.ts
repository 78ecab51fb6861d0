import './meetings.css'
import type { FrameworkContext } from '../../../framework/context.ts'
import { MomPlanner } from '../../../records/meetings.ts'
import { choose } from '../../../shell/widgets/questions.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { SearchBox } from '../../../shell/widgets/search-box.ts'
import { filterRows } from '../../../toolkit/filter-rows.ts'
import { picture } from '../../../toolkit/icons.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { tell } from '../../../toolkit/message-box.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { RecordListPanel } from '../../../toolkit/record-list.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { loadActivities } from '../activity-requests.ts'
import { type Level, levels, listKey } from '../activity-rules.ts'
import { ActivityChatScreen } from './activity-chat-screen.ts'
import { ActivityInfoScreen } from './activity-info-screen.ts'
import { CountTabs } from './count-tabs.ts'

const owners = { myActivity: 'Self', followActivity: 'Follow', others: 'Others', closed: 'Closed' }
type Owner = keyof typeof owners

/** The activities in which the user takes part, and those of the team: by period, or by level out of the menu. */
export class ActivityLandingScreen extends PageContainer {
  readonly #periods = new CountTabs<Level>({ high: 'Today', medium: '<Week', low: '>Week' })
  readonly #owners = new CountTabs<Owner>(owners)
  readonly #search = new SearchBox(typed => this.#filter(typed))
  readonly #list = new RecordListPanel<MomPlanner>(activity => this.#row(activity))
  #answer: FrameworkContext | undefined
  #owner: Owner = 'myActivity'
  /** What is shown: a period with all its levels, or a level of all periods. */
  #shown: { period?: Level | undefined; level?: Level } = {}
  #activities: readonly MomPlanner[] = []
  #asked = 0

  constructor() {
    super('ACTIVITY_LANDING')
    this.head(formatWidgetDate(new Date()), [
      ['resources/images/icon/threeDot.png', 'Level', () => this.#chooseLevel()],
      ['resources/images/refresh icon.png', 'Refresh', () => this.#load()],
      ['resources/images/search white.png', 'Search', () => this.#showSearch()],
    ])
    this.#search.hide()
    this.#periods.on('value', period => this.#show({ period }))
    this.#owners.on('value', owner => this.#load(owner))
    this.setPageContent(new ColumnPanel('activities').add(this.#periods, this.#search, this.#list))
    this.setPageFooter(this.#owners)
    this.#load()
  }

  protected override get leadsHome(): boolean {
    return true
  }

  override onShownAgain(): void {
    this.#load()
  }

  async #load(owner = this.#owner): Promise<void> {
    const asked = ++this.#asked
    const answer = await loadActivities(owner)
    if (!answer.ok || asked !== this.#asked) return
    const isOther = owner !== this.#owner
    this.#answer = answer
    this.#owner = owner
    const begin = levels.find(period => this.#countOf(period)) ?? 'high'
    this.#show(isOther || !(this.#shown.period || this.#shown.level) ? { period: begin } : this.#shown)
  }

  #listOf(level: Level, period?: Level): MomPlanner[] {
    return this.#answer?.list(MomPlanner, listKey(level, period)) ?? []
  }

  #countOf(period: Level): number {
    return levels.reduce((sum, level) => sum + this.#listOf(level, period).length, 0)
  }

  #show(shown: { period?: Level | undefined; level?: Level }): void {
    this.#shown = shown
    const { period, level } = shown
    this.#activities = level ? this.#listOf(level) : levels.flatMap(each => this.#listOf(each, period))
    const [counts] = this.#answer?.list(MomPlanner, 'ACTIVITY_COUNT_OUTPUT_LIST') ?? []
    const byOwner = {
      myActivity: counts?.myActivityCount,
      followActivity: counts?.followActivityCount,
      others: counts?.othersActivityCount,
      closed: counts?.closedActivityCount,
    }
    this.#periods.mark(period, code => this.#countOf(code))
    this.#owners.mark(this.#owner, owner => byOwner[owner] ?? 0)
    this.#filter(this.#search.getTextFieldText() ?? '')
  }

  #filter(typed: string): void {
    const found = filterRows(this.#activities, typed, ({ activityType }) => activityType ?? '')
    this.#list.setRecordListItems(found.length ? found : [new MomPlanner()])
  }

  #showSearch(): void {
    this.#search.show(!this.#search.visible)
    this.#search.clearTextField()
    this.#filter('')
    if (this.#search.visible) this.#search.getFieldInput().focus()
  }

  async #chooseLevel(): Promise<void> {
    const [level] = (await choose('Level', levels, name => name)) ?? []
    if (level) this.#show({ level })
  }

  /** Whether the list shows activities in which the user takes part: they can be changed, and count what wasn't read. */
  get #isOwn(): boolean {
    return this.#owner === 'myActivity' || this.#owner === 'followActivity'
  }

  #row(activity: MomPlanner): FourCellRowPanel {
    const { eventId, activityType, status, resolution = '', activityCount = 0, unReadMessageCount = 0 } = activity
    const open = (page: typeof ActivityChatScreen | typeof ActivityInfoScreen) => (): void => {
      if (eventId) pageNavigator.openPage(new page(activity, this.#isOwn))
      else tell('There is no activity')
    }
    const texts = rowTexts(activityType ?? 'No activity', status)
    const level = levels.find(name => name === resolution.toLowerCase())
    if (level) texts.el.append(element('span', 'activity-level', picture(`resources/images/${level}.png`), resolution))
    const title = new Widget(element('button', 'activity-title', texts.el))
    title.on('click', open(ActivityChatScreen))
    const count = new WidgetLabel(this.#isOwn ? `${unReadMessageCount}/${activityCount}` : String(activityCount))
    count.el.classList.add('countLabel')
    count.el.classList.toggle('unread', this.#isOwn && unReadMessageCount > 0)
    const row = new FourCellRowPanel()
    row.setRowLeadingWidgets(new MobileImage('resources/images/info icon.png', 'Details', open(ActivityInfoScreen)))
    row.setRowMiddleContent(new Panel().add(title))
    if (eventId) row.setRowTrailingContent(count)
    return row
  }
}
