import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  services: {
    CALL_MANAGER: async () => ({
      ...(await import('./icons.ts')).iconServices,
      ...(await import('./contents.ts')).contentServices,
      ...(await import('./target-customers.ts')).customerServices,
      ...(await import('./local-tables.ts')).tableServices,
    }),
  },
}
