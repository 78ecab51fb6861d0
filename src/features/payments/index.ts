import type { Feature } from '../../shell/features.ts'
import type { InvoiceKind } from './payment-rules.ts'

const invoices = async (kind: InvoiceKind) =>
  new (await import('./screens/invoice-list-screen.ts')).InvoiceListScreen(kind)

export const feature: Feature = {
  screens: { '0F0420*': () => invoices('secondary'), '0F0421*': () => invoices('Primary') },
}
