import type { WantedDay } from '../../business/attendance/attendance-panel.ts'
import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    OF0004: async () => new (await import('./screens/daily-claims-screen.ts')).DailyExpenseClaimsScreen(),
  },
  services: {
    EXPENSE: async () => ({
      ...(await import('./services/claim-day.ts')).claimDayServices,
      ...(await import('./services/go-service.ts')).goServices((await import('../../shell/maps.ts')).maps),
      ...(await import('./services/claim-saves.ts')).claimSaves,
    }),
    HR: async () => (await import('./services/claim-day.ts')).validateClaimMonth,
  },
}

/** For the attendance of a day: opens its claim, or says why there can't be one. */
export const openExpenseClaim = async (day: WantedDay): Promise<void> =>
  (await import('./screens/claim-gate.ts')).openExpenseClaim(day)
