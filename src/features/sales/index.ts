import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    'SRI001*': async () => new (await import('./screens/secondary-sales-screen.ts')).SecondarySalesScreen(),
  },
}
