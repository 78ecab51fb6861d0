import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    'LOK001*': async () => new (await import('./screens/sales-dashboard-screen.ts')).SalesDashboardScreen(),
  },
}
