import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    OF0009: async () => new (await import('./screens/inventory-maintenance-screen.ts')).InventoryMaintenanceScreen(),
  },
  services: {
    MM: async () => (await import('./services/inventory.ts')).inventoryServices,
  },
}
