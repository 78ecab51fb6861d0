import type { CardTaps, PartyCardPanel } from '../../../business/parties/party-card.ts'
import { CampaignManagementMaintenance, CampaignManagerExt } from '../../../records/campaigns.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { CampaignPlanningDetailsScreen } from './activity-form-screen.ts'
import { CampaignEditScreen, CampExecutionPlanListScreen } from './activity-lists.ts'
import { CampaignListScreen, periodText } from './campaign-list-screen.ts'

interface CampaignsOptions {
  pageId: string
  title: string
  empty: string
  pattern: string
  /** For campaigns that are executed, not planned. */
  execution?: boolean
  taps: CardTaps<CampaignManagerExt>
  more: (card: PartyCardPanel<CampaignManagerExt>) => void
}

/** The campaigns of the employee's division. */
class CampaignsScreen extends CampaignListScreen<CampaignManagerExt> {
  constructor({ pattern, execution = false, taps, more, ...about }: CampaignsOptions) {
    super({
      ...about,
      record: CampaignManagerExt,
      load(range) {
        const asked = range ?? new CampaignManagementMaintenance()
        asked.with({ divisionCode: getLoggedInEmployee().divisionID }).setPropertyValue('EXECUTION', String(execution))
        return request('CAMP', range ? 'CAMP_FILTER_LIST' : 'CAMP_LIST', { CAMP_INPUT_DATA: asked })
      },
      noneFound: 'No Camps available under the search date',
      card: {
        lines: ({ campName, startDate, endDate }) => [campName, periodText(startDate, endDate, pattern)],
        taps,
        more,
      },
    })
    this.el.classList.add('campaigns')
  }
}

/** The campaigns for which the employee can plan something. */
export class CampaignPlanningScreen extends CampaignsScreen {
  constructor() {
    const plan = (campaign: CampaignManagerExt): void =>
      pageNavigator.openPage(new CampaignPlanningDetailsScreen(campaign.with({ campType: 'PLANNED' })))
    super({
      pageId: 'Campaign Planning',
      title: 'Campaign Plan',
      empty: 'No campaign allocated for you',
      pattern: 'dd-MM-yyyy',
      taps: {
        details: plan,
        action: plan,
        edit: campaign => pageNavigator.openPage(new CampaignEditScreen(campaign)),
      },
      more: card => card.setCardAction('Plan'),
    })
  }
}

const openPlans = (campaign: CampaignManagerExt): void =>
  pageNavigator.openPage(new CampExecutionPlanListScreen(campaign))

/** The campaigns that take place. With one name given, that campaign's plans open at once. */
export class CampaignExecutionScreen extends CampaignsScreen {
  #named: readonly string[]

  constructor(campNames: readonly string[] = []) {
    super({
      pageId: 'Campaign Execution',
      title: 'Campaign Execution',
      empty: 'No Execution Campaign available',
      pattern: 'dd-MM-yy',
      execution: true,
      taps: { details: openPlans, action: openPlans },
      more: card => card.setCardAction('Execute'),
    })
    this.#named = campNames
  }

  override async reload(): Promise<void> {
    await super.reload()
    const [name, ...others] = this.#named
    const campaign = others.length ? undefined : this.parties.find(({ campName }) => campName === name)
    this.#named = []
    if (campaign) openPlans(campaign)
  }
}
