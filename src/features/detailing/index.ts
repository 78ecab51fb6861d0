import type { Feature } from '../../shell/features.ts'
import type { PageContainer } from '../../toolkit/page.ts'
import type { DetailedCall } from './detailed-call.ts'

export type { DetailedCall }

const openBrands = async (): Promise<PageContainer> =>
  new (await import('./screens/customer-list-screen.ts')).EDetailingCustomerListScreen()

export const feature: Feature = {
  screens: {
    OF0005: openBrands,
    OF0020: openBrands,
    OF0011: async () => new (await import('./screens/content-download-screen.ts')).ContentDownloadScreen(),
    OF0035: async () => new (await import('./screens/player.ts')).EDetailingPlayerScreen(),
  },
  services: {
    CALL_MANAGER: async () => ({
      ...(await import('./icons.ts')).iconServices,
      ...(await import('./contents.ts')).contentServices,
      ...(await import('./downloads.ts')).downloadServices,
      ...(await import('./target-customers.ts')).customerServices,
    }),
    'FMCG*': async () => (await import('./icons.ts')).tradeIcons,
  },
  phoneServices: { CALL_MANAGER: async () => (await import('./local-tables.ts')).tableServices },
}

/** For other areas: the player of a call's contents; `category` is what the user chose to show. */
export const newPlayer = async (screen: DetailedCall, category?: string): Promise<PageContainer> =>
  new (await import('./screens/player.ts')).EDetailingPlayerScreen({ screen, category })

/** For other areas: the player itself, for further ways to choose what is shown; for their services, how long it was. */
export const loadPlayer = () => import('./screens/player.ts')
export const loadContents = () => import('./contents.ts')

/** For other areas: a picture, a video or a document from the phone's own files. */
export const loadContentPage = () => import('./screens/content-page.ts')
