import type { Services } from '../../framework/services.ts'
import type { Feature } from '../../shell/features.ts'

export type { CallCards } from './screens/day-list-screen.ts'
export type { Check } from './screens/start-checks.ts'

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

/** For other areas: sends what they have saved as final, while the user goes on. */
export const uploadSaved = async (): Promise<unknown> => (await import('../../shell/upload.ts')).uploadGroups()

/** For other areas' services: what makes the statements of a save. */
export const callWrites = () => import('./call-writes.ts')

/** For other areas' services: parties with where they are, and how often they may be visited. */
export const loadParties = () => import('./day-calls.ts')
export const loadVisitLimits = () => import('./visit-limits.ts')

/** For other areas' services: gives planned samples and inputs back to the stock, or takes them. */
export const loadStock = () => import('./call-stock.ts')

/** For other areas: a number of pieces beside what they are of. */
export const loadQuantityRow = () => import('./screens/tabs/quantity-row.ts')

/** For other areas: the screen of a day, which lists with other parties extend. */
export const loadDayList = () => import('./screens/day-list-screen.ts')

/** For other areas: such a list with the switch to all parties, and how far its calls have come. */
export const loadPlanOrAll = () => import('./screens/plan-or-all-screen.ts')
export const loadCallStatus = () => import('./screens/call-status.ts')

/** For other areas: what is checked before a call starts. */
export const loadStartChecks = () => import('./screens/start-checks.ts')

/** For other areas: keeps over a restart what was entered and isn't saved yet. */
export const loadUnsaved = () => import('../../shell/unsaved-entries.ts')

/** For other areas: a question with its options. */
export const loadSurveyQuestion = () => import('./screens/survey-question.ts')

/** For other areas' services: who can join a visit. */
export const loadJointCalls = () => import('./survey-lists.ts')

/** For other areas: the colleagues who can take part in a visit. */
export const loadPartnerList = () => import('./screens/partner-list.ts')

/** For other areas: what came of the brands at a party, and its section on a page. */
export const loadCallHistory = () => import('./call-history.ts')
export const loadHistorySections = () => import('./screens/history-sections.ts')
