import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  services: {
    'FMCG*': async () => ({
      ...(await import('./day-parties.ts')).dayParties,
      ...(await import('./order-data.ts')).orderData,
      ...(await import('./order-save.ts')).orderSave,
    }),
  },
}
