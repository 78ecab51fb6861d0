import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  services: {
    CALL_MANAGER: async () => ({
      ...(await import('./stockist-order.ts')).stockistOrder,
      ...(await import('./order-products.ts')).earlierOrders,
    }),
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
  },
}
