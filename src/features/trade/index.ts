import type { Feature } from '../../shell/features.ts'
import type { TradeParty } from './party-master.ts'

const approvals = () => import('./screens/order-approval-screens.ts')
const deliveries = () => import('./screens/delivery-screens.ts')
const places = () => import('./screens/party-places.ts')
const partyMaster = async (party: TradeParty) =>
  new (await import('./screens/party-master-screen.ts')).PartyMasterScreen(party)

const dayPlan = async () => new (await import('./screens/day-plan-screen.ts')).FmcgDayPlanScreen()

export const feature: Feature = {
  screens: {
    OF601: dayPlan,
    // Orders are confirmed on the way that begins here.
    'OF051*': dayPlan,
    'OF600*': async () => new (await import('./screens/product-price-list.ts')).ProductPriceListScreen(),
    'OF052*': async () => new (await import('./screens/trade-summary-screen.ts')).OrderSummaryScreen(),
    'OF054*': async () => new (await approvals()).PurchaseOrderAcceptListScreen(),
    'FMCG0046*': async () => new (await approvals()).PurchaseOrderApprovalListScreen(),
    'KWE1001*': async () => new (await import('./screens/order-status-screen.ts')).OrderStatusScreen(),
    'KWE1002*': async () => new (await places()).RetailerReportScreen(),
    'menu056*': async () => new (await places()).StockistLocationTaggingScreen(),
    'menu007007*': async () => new (await deliveries()).StockistSalesOrderScreen(),
    'ORD001*': async () => new (await deliveries()).RetailerOrderDeliveryStatusScreen(),
    'FMCGDRP01*': async () => new (await import('./screens/delivery-route-screen.ts')).ShortestDeliveryRouteScreen(),
    '0F053*': () => partyMaster('Retailer'),
    '0F03777*': () => partyMaster('Dealer'),
    '0F054*': () => partyMaster('Customer'),
    '0F0054*': () => partyMaster('Customer'),
  },
  services: {
    CALL_MANAGER: async () => (await import('./services/parties.ts')).masterServices,
    async 'FMCG*'() {
      const { tradeParties, tradePartiesForOtherCallers } = await import('./services/parties.ts')
      const { orderData, orderDataForOtherCallers } = await import('./services/order-data.ts')
      return {
        ...(await import('./services/order-follow-up.ts')).orderFollowUp,
        ...(await import('./services/day-parties.ts')).dayParties,
        ...(await import('./services/save-trade-order.ts')).orderSave,
        ...tradeParties,
        ...tradePartiesForOtherCallers,
        ...orderData,
        ...orderDataForOtherCallers,
      }
    },
  },
}
