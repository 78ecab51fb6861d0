import type { Services } from '../../framework/services.ts'
import type { Feature } from '../../shell/features.ts'

/** The service tables of the module "CRM". */
const planning: readonly (() => Promise<Services>)[] = [
  async () => (await import('./services/day-plan.ts')).dayPlanServices,
  async () => (await import('./services/plan-saves.ts')).planSaves,
  async () => (await import('./services/delete-plan.ts')).deletePlanServices,
  async () => (await import('./services/other-plans.ts')).otherPlanServices,
  async () => (await import('./services/month-status.ts')).monthStatusServices,
  async () => (await import('./services/group-lists.ts')).groupServices,
  async () => (await import('./services/joint-plans.ts')).jointPlanServices,
  async () => (await import('./services/joint-plans.ts')).jointPlansForOtherCallers,
  async () => (await import('./services/coverage.ts')).coverageServices,
  async () => (await import('./services/coverage.ts')).coverageForOtherCallers,
  async () => (await import('./services/item-plans.ts')).itemPlanServices,
  async () => (await import('./services/weekly-groups.ts')).weeklyGroupServices,
  async () => (await import('./services/weekly-groups.ts')).weeklyGroupsForOtherCallers,
]

export const feature: Feature = {
  screens: {
    OF002: async () => new (await import('./screens/call-planner-screen.ts')).CallPlannerScreen(),
    WF002: async () => new (await import('./screens/call-planner-screen.ts')).CallPlannerScreen({ byWeek: true }),
    'OF602*': async () => new (await import('./screens/trade-planner-screen.ts')).FmcgCallPlannerScreen(),
    'WGP001*': async () => new (await import('./screens/weekly-plan-group-map-screen.ts')).WeeklyPlanGroupMapScreen(),
  },
  services: {
    CRM: async () => Object.assign({}, ...(await Promise.all(planning.map(load => load())))),
    'FMCG*': async () => {
      const { tradePlanServices, tradePlansForOtherCallers } = await import('./services/trade-plan.ts')
      return { ...tradePlanServices, ...tradePlansForOtherCallers }
    },
  },
}
