import type { Feature } from '../../shell/features.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import type { PageContainer } from '../../toolkit/page.ts'
import type { DetailedCall } from './detailed-call.ts'
import type { FmcgEDetailingScreen } from './screens/trade-player.ts'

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
    async CALL_MANAGER() {
      const { iconServices, iconsForOtherCallers } = await import('./services/icons.ts')
      const { contentServices, contentsForOtherCallers } = await import('./services/contents.ts')
      const { downloadServices } = await import('./services/downloads.ts')
      const { customersForOtherCallers } = await import('./services/target-customers.ts')
      const asked = { ...iconServices, ...contentServices, ...downloadServices }
      return { ...asked, ...iconsForOtherCallers, ...contentsForOtherCallers, ...customersForOtherCallers }
    },
    'FMCG*': async () => ({
      ...(await import('./services/icons.ts')).tradeIcons,
      ...(await import('./services/trade-show.ts')).tradeShows,
    }),
  },
  phoneServices: {
    CALL_MANAGER: async () => ({
      ...(await import('./services/local-tables.ts')).tablesForOtherCallers,
      ...(await import('./services/downloads.ts')).fileNotes,
    }),
  },
}

/** For other features: the player of a call's contents; `category` is what the user chose to show. */
export const openPlayer = async (screen: DetailedCall, category?: string): Promise<void> =>
  pageNavigator.openPage(new (await import('./screens/player.ts')).EDetailingPlayerScreen({ screen, category }))

/** For other features: shows a party the brands of a molecule while it orders; `start` opens what it can order of them. */
export const openTradePlayer = async (...shown: ConstructorParameters<typeof FmcgEDetailingScreen>): Promise<void> =>
  pageNavigator.openPage(new (await import('./screens/trade-player.ts')).FmcgEDetailingScreen(...shown))
