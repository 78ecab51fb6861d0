import type { Feature } from '../../shell/features.ts'

const registered = () => import('./screens/registered-parties.ts')
const invoices = () => import('./screens/invoice-parties.ts')

export const feature: Feature = {
  screens: {
    'OWSEL0001*': async () =>
      new (await import('./screens/wholesaler-registration.ts')).WholeSellerRegistrationScreen(),
    'OWSEL0002*': async () => new (await registered()).WholeSellerModifyScreen(),
    'OWSEL0004*': async () => new (await invoices()).WholeSellerListScreen('Wholesaler'),
    'ORE0001*': async () => new (await import('./screens/retailer-registration.ts')).RetailerRegistrationScreen(),
    'ORE0002*': async () => new (await registered()).RetailerModifyScreen(),
    'ORE0003*': async () => new (await invoices()).WholeSellerListScreen('Retailer'),
  },
  services: {
    'WHOLE_SELLER*': async () => ({
      ...(await import('./services/party-lists.ts')).partyLists,
      ...(await import('./services/wholesalers.ts')).wholesalerServices,
      ...(await import('./services/invoices.ts')).invoiceServices,
      ...(await import('./services/invoices.ts')).invoicesForOtherCallers,
    }),
    'RETAILER*': async () => ({
      ...(await import('./services/party-lists.ts')).retailerLists,
      ...(await import('./services/retailers.ts')).retailerServices,
    }),
  },
}
