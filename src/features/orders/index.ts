import type { CallManagerData } from '../../records/calls.ts'
import type { Feature } from '../../shell/features.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'

export const feature: Feature = {
  screens: {
    'DCR100*': async () => new (await import('./screens/order-taking-screen.ts')).DcrOrderTakingScreen(),
    '149922*': async () => new (await import('./screens/pob-entry-screen.ts')).PobEntryScreen(),
    'OF6325*': async () => new (await import('./screens/dealer-map-list-screen.ts')).DealerMapListScreen(),
  },
  services: {
    CALL_MANAGER: async () => (await import('./services/order-products.ts')).earlierOrders,
    async CHEMIST_FAVORATE() {
      const { favouriteServices, favouriteServicesForOtherCallers } = await import('./services/favourites.ts')
      return { ...favouriteServices, ...favouriteServicesForOtherCallers }
    },
    'DCR_ORDER*': async () => ({
      ...(await import('./services/order-parties.ts')).orderCallParties,
      ...(await import('./services/order-products.ts')).orderCallProducts,
      ...(await import('./services/save-order.ts')).orderCallSaves,
      ...(await import('./services/call-outcome.ts')).callOutcomes,
    }),
    'DEALER_ORDER*': async () => ({
      ...(await import('./services/order-parties.ts')).orderParties,
      ...(await import('./services/order-products.ts')).orderProducts,
      ...(await import('./services/save-order.ts')).orderSaves,
    }),
    'FMCG*': async () => (await import('./services/call-outcome.ts')).promotionalCalls,
    'POB*': async () => (await import('./services/pob-entry.ts')).pobEntryServices,
  },
}

/** For other features: reports a call on a trade party without an order. `kind` is what the user chose for it. */
export const openTradeCall = async (kind: string, call: CallManagerData): Promise<void> =>
  pageNavigator.openPage(new (await import('./screens/call-outcome-screen.ts')).FmcgCallTypeScreen(kind, call))
