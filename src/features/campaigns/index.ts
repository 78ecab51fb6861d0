import type { Feature } from '../../shell/features.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'

const lists = () => import('./screens/campaign-lists.ts')

export const feature: Feature = {
  screens: {
    OF0018: async () => new (await lists()).CampaignPlanningScreen(),
    OF0019: async () => new (await lists()).CampaignExecutionScreen(),
    OF0021: async () => new (await import('./screens/approval-screens.ts')).CampaignApprovalScreen(),
  },
  services: {
    CAMP: async () => ({
      ...(await import('./services/campaigns.ts')).campaignServices,
      ...(await import('./services/activity-saves.ts')).activitySaves,
      ...(await import('./services/approvals.ts')).approvalServices,
    }),
  },
}

/** For other features: what is planned for the campaign of that name, to be executed. */
export const openCampaign = async (campName: string): Promise<void> =>
  pageNavigator.openPage(new (await lists()).CampaignExecutionScreen([campName]))
