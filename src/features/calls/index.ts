import type { Services } from '../../framework/services.ts'
import type { Feature } from '../../shell/features.ts'

/** The service tables of the module "CALL_MANAGER". */
const callManager: readonly (() => Promise<Services>)[] = [
  async () => (await import('./day-list.ts')).dayListServices,
  async () => (await import('./party-lists.ts')).partyListServices,
  async () => (await import('./visit-limits.ts')).visitLimitServices,
  async () => (await import('./call-approvals.ts')).callApprovalServices,
  async () => (await import('./birthdays.ts')).birthdayServices,
  async () => (await import('./call-choices.ts')).callChoiceServices,
  async () => (await import('./cancel-call.ts')).cancelCallServices,
  async () => (await import('./call-saves.ts')).callSaves,
  async () => (await import('./drafts.ts')).draftServices,
  async () => (await import('./missed-calls.ts')).missedCalls,
  async () => (await import('./tab-lists.ts')).tabServices,
  async () => (await import('./survey-lists.ts')).surveyServices,
  async () => (await import('./sample-lists.ts')).sampleServices,
  async () => (await import('./rcpa-lists.ts')).auditServices,
  async () => (await import('./call-history.ts')).historyServices,
]

export const feature: Feature = {
  screens: {
    OF001: async () => new (await import('./screens/daily-call-list.ts')).DcrLandingScreen(),
    HCM000001: async () => new (await import('./screens/hospital-list.ts')).DcrHospitalLandingScreen(),
    STCM001: async () => new (await import('./screens/stockist-list.ts')).StockistCallLandingScreen(),
    OF0022: async () => new (await import('./screens/visit-customer-map.ts')).VisitCustomerMapScreen(),
    BRAND100: async () => new (await import('./screens/tabs/brand-detail-list-screen.ts')).BrandDetailListScreen(),
  },
  services: {
    CALL_MANAGER: async () => Object.assign({}, ...(await Promise.all(callManager.map(load => load())))),
    POB: async () => (await import('./pob-lists.ts')).personalOrders,
  },
  phoneServices: { CALL_MANAGER: async () => (await import('./individual-upload.ts')).individualUpload },
}
