import type { MoleculeData } from '../../records/brands.ts'
import type { CallManagerData } from '../../records/calls.ts'
import type { Feature } from '../../shell/features.ts'
import type { PageContainer } from '../../toolkit/page.ts'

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
    'FMCG*': async () => ({
      ...(await import('./call-outcome.ts')).promotionalCalls,
      ...(await import('./trade-show.ts')).tradeShows,
    }),
    POB: async () => (await import('./pob-entry.ts')).pobEntryServices,
  },
}

/** For other areas: reports a call on a trade party without an order. `kind` is what the user chose for it. */
export const newTradeCall = async (kind: string, call: CallManagerData): Promise<PageContainer> =>
  new (await import('./screens/call-outcome-screen.ts')).FmcgCallTypeScreen(kind, call)

/** For other areas: shows a party the brands of a molecule while it orders. */
export const newTradePlayer = async (call: CallManagerData, molecule: MoleculeData): Promise<PageContainer> =>
  new (await import('./screens/trade-player.ts')).FmcgEDetailingScreen(call, molecule)

/** For other areas: what is checked before a party orders. */
export const loadOrderChecks = () => import('./screens/order-checks.ts')

/** For other areas' order pages: a line, the footer, offers, who joins, and how the party confirms. */
export const loadOrderParts = async () => ({
  ...(await import('./screens/line-panel.ts')),
  ...(await import('./screens/order-footer.ts')),
  ...(await import('./screens/scheme-selection-popup.ts')),
  ...(await import('./screens/jcc-selection-screen.ts')),
  ...(await import('./screens/order-confirmation.ts')),
  ...(await import('./screens/decimal-field.ts')),
})

/** For other areas: the visit at which something is ordered; for their services, what stores it. */
export const loadOrderVisit = () => import('./order-request.ts')
export const loadOrderSaves = () => import('./order-saves.ts')

/** For other areas' services: the visits of parties that order, and on which day one was last made. */
export const loadOrderCalls = () => import('./order-parties.ts')

/** For other areas' services: from when to when terms are valid, and what whole orders earn. */
export const loadOrderTerms = () => import('./order-products.ts')

/** For other areas: keeps over a restart what was typed for an order. */
export const loadKeptOrder = () => import('./screens/kept-order.ts')

/** For other areas: which slabs a quantity or a value reaches, and what an order's lines come to. */
export const loadOrderLines = async () => ({
  ...(await import('./order-lines.ts')),
  ...(await import('./order-totals.ts')),
})
