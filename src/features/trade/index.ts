import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    OF601: async () => new (await import('./screens/day-plan-screen.ts')).FmcgDayPlanScreen(),
  },
  services: {
    'FMCG*': async () => ({
      ...(await import('./day-parties.ts')).dayParties,
      ...(await import('./order-data.ts')).orderData,
      ...(await import('./order-save.ts')).orderSave,
    }),
  },
}
