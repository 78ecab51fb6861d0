import type { CardTaps, PartyCardPanel } from '../../../business/parties/party-card.ts'
import {
  CampActivityDetailsExt,
  CampaignManagementMaintenance,
  CampaignManagerExt,
} from '../../../records/campaigns.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { CampaignPlanningDetailsScreen } from './activity-form-screen.ts'
import { CampaignListScreen, periodText } from './campaign-list-screen.ts'

type Mode = 'PLANNED' | 'EXECUTION'

/** Opens a stored plan of the campaign, to change it or to report what became of it. */
async function openActivity(
  activity: CampActivityDetailsExt,
  campType: Mode,
  { startDate, endDate }: CampaignManagerExt,
): Promise<void> {
  const answer = await request('CAMP', 'CAMP_ACTIVITY_EDIT_SERVICE', { CAMP_ACTIVITY_EDIT_DATA: activity })
  const [stored] = answer.list(CampActivityDetailsExt, 'CAMP_EDIT_DETAILS_DATA')
  if (!answer.ok || !stored) return
  const { campCode, campName, specialityCode } = stored
  const plan = new CampaignManagementMaintenance().with({
    campType,
    campCode,
    campName,
    specialityCode,
    startDate,
    endDate,
  })
  const doctors = answer.list(CampaignManagerExt, 'SPECIALITY_BASED_CUSTOMER_LIST')
  pageNavigator.openPage(new CampaignPlanningDetailsScreen(plan, stored, doctors))
}

interface ActivitiesOptions {
  pageId: string
  empty: string
  pattern: string
  mode: Mode
  taps: CardTaps<CampActivityDetailsExt>
  more: (card: PartyCardPanel<CampActivityDetailsExt>, activity: CampActivityDetailsExt) => void
}

/** What the employee has planned for a campaign. */
class ActivitiesScreen extends CampaignListScreen<CampActivityDetailsExt> {
  constructor({ campCode, campName = '', specialityCode }: CampaignManagerExt, options: ActivitiesOptions) {
    const { pageId, empty, pattern, mode, taps, more } = options
    super({
      pageId,
      title: campName,
      empty,
      record: CampActivityDetailsExt,
      list: 'CAMP_EDIT_LIST',
      load(range) {
        const { startDate: campPlanFromDate, endDate: campPlanToDate } = range ?? {}
        const { divisionID: divisionCode } = getLoggedInEmployee()
        const plans = { campCode, specialityCode, divisionCode, campPlanFromDate, campPlanToDate }
        const asked = new CampActivityDetailsExt().with(plans)
        asked.setPropertyValue('EXECUTION', mode === 'EXECUTION' ? 'true' : undefined)
        const service = `CAMP_ACTIVITY_EDIT_${range ? 'FILTER_LIST' : 'SCREEN_DATA'}`
        return request('CAMP', service, { CAMPAIGN_EDIT_SCREEN_DATA: asked })
      },
      card: {
        lines: ({ plannedPlace, estimationCost, campPlanFromDate, campPlanToDate }) => [
          plannedPlace,
          `Cost: ${estimationCost ?? ''}`,
          periodText(campPlanFromDate, campPlanToDate, pattern),
        ],
        taps,
        more,
      },
    })
  }
}

/** The plans of a campaign that aren't approved. Those on which nobody has decided can be changed. */
export class CampaignEditScreen extends ActivitiesScreen {
  constructor(campaign: CampaignManagerExt) {
    super(campaign, {
      pageId: 'Campaign Edit Screen',
      empty: 'No plans wait for an approval.',
      pattern: 'dd-MM-yy',
      mode: 'PLANNED',
      taps: { edit: activity => openActivity(activity, 'PLANNED', campaign) },
      more(card, { approverStatus, campApprovalStatus }) {
        card.showCardIcon('edit', approverStatus === 'PENDING')
        if (campApprovalStatus === 'REJECTED') card.setCardPlannedEvent('Rejected', false)
      },
    })
  }
}

/** The approved plans of a campaign, to be reported as executed; one that nobody planned can be added. */
export class CampExecutionPlanListScreen extends ActivitiesScreen {
  constructor(campaign: CampaignManagerExt) {
    const open = (activity: CampActivityDetailsExt): Promise<void> => openActivity(activity, 'EXECUTION', campaign)
    super(campaign, {
      pageId: 'Camp execution Plan List ',
      empty: 'Campaign not yest Approved ,you planned',
      pattern: 'dd-MM-yyyy',
      mode: 'EXECUTION',
      taps: { details: open, action: open },
      more: card => card.setCardAction('Report'),
    })
    const add = new MobileImage('resources/images/add.png', 'Add an unplanned campaign', () =>
      pageNavigator.openPage(new CampaignPlanningDetailsScreen(campaign.with({ campType: 'UNPLANNED' }))),
    )
    add.el.classList.add('floating')
    this.add(add)
  }
}
