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
    CALL_MANAGER: async () => ({
      ...(await import('./stockist-order.ts')).stockistOrder,
      ...(await import('./order-products.ts')).earlierOrders,
    }),
    CHEMIST_FAVORATE: async () => (await import('./favourites.ts')).favouriteServices,
    'DCR_ORDER*': async () => ({
      ...(await import('./order-parties.ts')).orderCallParties,
      ...(await import('./order-products.ts')).orderCallProducts,
      ...(await import('./order-saves.ts')).orderCallSaves,
      ...(await import('./call-outcome.ts')).callOutcomes,
    }),
    'DEALER_ORDER*': async () => ({
      ...(await import('./order-parties.ts')).orderParties,
      ...(await import('./order-products.ts')).orderProducts,
      ...(await import('./order-saves.ts')).orderSaves,
    }),
    'FMCG*': async () => (await import('./call-outcome.ts')).promotionalCalls,
    POB: async () => (await import('./pob-entry.ts')).pobEntryServices,
  },
}

/** For other features: reports a call on a trade party without an order. `kind` is what the user chose for it. */
export const openTradeCall = async (kind: string, call: CallManagerData): Promise<void> =>
  pageNavigator.openPage(new (await import('./screens/call-outcome-screen.ts')).FmcgCallTypeScreen(kind, call))
