import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    OF0017: async () => new (await import('./screens/customer-list-screen.ts')).CqmCustomerListScreen(),
  },
  services: {
    CQM: async () => (await import('./services/customer-questions.ts')).questionServices,
  },
}
