import type { Area } from '../data.ts'

/** A value, and with it what only some settings have: a label, a number or role codes, and a format. */
type Setting = string | [value: string, dataType: string, dataFormat?: string]

/** Settings by module and group. */
const parameters: Record<string, Record<string, Setting>> = {
  'SECURITY LANDING_PAGE': {
    'MOBILE-HOME-PAGE': ['OF001', 'MR,ABM'],
    'MOBILE-SYNC-PAGE': 'SYNC001',
    'OFFLINE-HOME-PAGE': ['OF001', 'MR,ABM'],
  },
  'SECURITY DEVICE': { DEVICE_AUTO_APPROVAL: 'true', CLEAR_DATA: 'true' },
  'CALL_MANAGER CUSTOMER_SCREEN': {
    'Brand Promotion': ['0', 'Brand Promotion'],
    'Brand Details': ['1', 'Brand Details'],
    'Sample & Input': ['2', 'Sample & Input'],
    Feedback: ['3', 'Feedback', 'false'],
    'Follow-Up': ['4', 'Follow-Up'],
    POB: ['5', 'POB'],
    Survey: ['6', 'Survey'],
    JCCTAB: ['7', 'Joint Call'],
  },
  'CALL_MANAGER CHEMIST_SCREEN': {
    RCPA: ['0', 'RCPA'],
    POB: ['1', 'POB'],
    'Short Expiry': ['2', 'Short Expiry'],
    Jcc: ['3', 'Joint Call'],
  },
  'STOCKIST_CALL_MANAGER STOCKIST_SCREEN': {
    'Stockist Details': ['0', 'Stockist Details'],
    'Payment Details': ['1', 'Payment Details'],
    'Order Details': ['2', 'Order Details'],
  },
  'CALL_MANAGER DISABLE_DRAFT_CALL': { DISABLE: 'true' },
  'CALL_MANAGER CALL_TYPE': { REQUIRED: 'true' },
  'CALL_MANAGER BrandDetails': { IS_BRAND_DETAILS_NEED: 'true' },
  'CALL_MANAGER POBScreen': { IS_COMPETITOR_REQUIRED: 'false' },
  'CALL_MANAGER BRAND_PROMOTION': { SPECIALITY_BASED: 'true' },
  'CALL_MANAGER CHEMIST_CALL': { RCPA_FREE_TEXT_REQUIRED: 'true' },
  'CALL_MANAGER JCC_INDEPENDENT_CALL': { REQUIRED: 'true' },
  'CALL_MANAGER REVERSE_JCC': { REQUIRED: 'true' },
  'CALL_MANAGER ADD_OTHER_JCC': { REQUIRED: 'true' },
  'CALL_MANAGER UNLISTED_CUS_CHE_CALL': { REQUIRED: 'true' },
  'CALL_MANAGER CAMPAIGN': { REQUIRED: 'true' },
  'CALL_MANAGER CALENDER': { SET_CURRENT_DATE_AS_ACTIVE: 'true' },
  'CUSTOMER_DOB_DOA GET_CUSTTOMER_DOB_DOA_CONFIG_LIMIT_DATE': { DAYS: '7' },
  'ATTENDANCE ATTENDANCE': { IS_ATTENDANCE_MANDATARY: 'true' },
  // Here "false" makes leaves wait for the manager.
  'LEAVE_APPLY APPROVAL_IS_REQUIRE': { LEAVE_APPLY_APPROVAL_IS_REQUIRE: 'false' },
  'EXPENSE COMPQTY': { REQUIRED: 'true' },
  'CALL_MANAGER EDETAILING': { ENABLE: 'true' },
  'EDETAILING EDETAILING_RESTORE': { EDETAILING_RESTORE_ENABLE: 'true' },
  'EDETAILING EDETAILING_SHARE': { REQUIRED: ['Document-true', 'Video-true'] },
  'CALL_MANAGER_SCREEN E-DETAILING_NEW_SCREEN': { REQUIRED: 'true' },
  'ORDER_SCREEN TOTAL_ORDER_VALUE': { TOTAL_ORDER_VALUE_DISCOUNT_REQUIRED: 'true' },
  'ORDER_SCREEN TOTAL_ORDER_VALUE_SCHEME': { TOL_SCHEME_BASED_DISCOUNT_REQUIRED: 'true' },
  'LEAVE_APPLY CASUAL_LEAVE_CONFIGURATION': { CASUAL_LEAVE_CONFIGURATION: ['true', '3'] },
  'EXPENSE EXPENSE': { IS_EXPENSE_MANDATARY: ['true', 'ABM'] },
  'SECURITY TRADE_LANDING_PAGE': { 'MOBILE-HOME-PAGE': ['OF601', 'TSR'], 'OFFLINE-HOME-PAGE': ['OF601', 'TSR'] },
}

/** Lists to choose from: a domain, and its codes with what the user reads. Many are looked up by the code alone. */
const lists: Record<string, Record<string, string>> = {
  ATTENDANCE_TYPE: { AT01: 'Field Working Day', AT02: 'Meeting', AT03: 'Training', AT04: 'Transit' },
  ATTENDANCE_REMARKS_LIST_VALUE: { AR01: 'First Half', AR02: 'Second Half' },
  CALL_TYPE: { CT01: 'Regular Call', CT02: 'Reminder Call', CT03: 'Phone Call' },
  CHEMIST_REASON: { HR01: 'Shop closed', HR02: 'Owner away', HR03: 'Stock taking' },
  CONTENT_FEEDBACK: {
    CF01: 'Prescribes already',
    CF02: 'Will try it',
    CF03: 'Wants more data',
    CF04: 'Not interested',
  },
  CUSTOMER_REASON: { CR01: 'Doctor on leave', CR02: 'Doctor busy', CR03: 'Clinic closed' },
  DEVIATION_REMARKS: { DV01: 'Doctor asked for another day', DV02: 'Route changed', DV03: 'Urgent call' },
  EDETAILING_BRAND_PROMOTION_CATAGORY_LIST: {
    EC01: 'Speciality Wise',
    EC02: 'Customer Brand',
    EC03: 'Focused Brand',
    EC04: 'Selected Brand',
  },
  EDETAILING_WELCOME_SCREEN: { EW01: 'Welcome' },
  EXPENSE_STATION_MODE: { stmode001: 'HQ', stmode002: 'Ex-HQ', stmode003: 'Outstation' },
  FMCG_NORMAL_CALL_TYPE: {
    1: 'INTERESTED IN PRODUCT',
    2: 'NOT INTERESTED',
    3: 'CALL AGAIN LATER',
    4: 'SHOP CLOSED',
    5: 'PURCHASED PRODUCT',
  },
  FMCG_RETAILER_TYPES: { RTPHA: 'Pharmacy', RTGRO: 'Grocery', RTSUP: 'Supermarket', RTCOS: 'Cosmetics' },
  FOLLOW_UP_DATA: { FU01: 'Send literature', FU02: 'Bring samples', FU03: 'Arrange a lecture', FU04: 'Call again' },
  LEAVE_TYPE: { lt001: 'Casual Leave', lt002: 'Sick Leave', lt003: 'Earned Leave' },
  LOCATION_REMARKS: { LR01: 'Doctor met elsewhere', LR02: 'Poor reception', LR03: 'Address has changed' },
  NEXT_FOLLOW_UP: { NF01: 'Next visit', NF02: 'Within a week', NF03: 'Within a month' },
  PLAN_TYPE: { PLAN: 'Planned', ALL: 'All' },
  REQUEST_STATUS: { rts001: 'Pending', rts002: 'Approved', rts003: 'Cancel' },
  SFA_ACTIVITY_TYPE: { AC01: 'Detailed', AC02: 'Reminded', AC03: 'Sampled' },
  SFA_OUT_COME: { OC01: 'Will prescribe', OC02: 'Needs time', OC03: 'Prefers another brand' },
  SPECIALITY: {
    SPCAR: 'Cardiology',
    SPDIA: 'Diabetology',
    SPGEN: 'General Medicine',
    SPPAE: 'Paediatrics',
    SPORT: 'Orthopaedics',
    SPDER: 'Dermatology',
  },
  STOCKIST_TYPE: { STDIS: 'Distributor', STSUP: 'Super Stockist' },
  SUB_SCHEME_TYPE: {
    schemeType1: 'Discount',
    schemeType2: 'Free Goods',
    schemeType3: 'Other Free Goods',
    schemeType4: 'Gift',
  },
  UNLISTED_CUSTOMER_TYPE: { UC01: 'Customer', UC02: 'Chemist' },
}

export const rows: Area = today => ({
  fw_system_parameter: Object.entries(parameters).flatMap(([place, settings]) => {
    const [module, subModule] = place.split(' ')
    return Object.entries(settings).map(([key, setting]) => {
      const [value, dataType, dataFormat] = [setting].flat()
      return { module, subModule, key, value, dataType, dataFormat, status: 'Active' }
    })
  }),
  fw_list_value: [
    ...Object.entries(lists).flatMap(([domain, values]) =>
      Object.entries(values).map(([code, description], i) => ({ domain, code, description, orderByValue: i + 1 })),
    ),
    // The category "Planned" of a list of doctors is told by its data type.
    { domain: 'UNPLANNED_CALLS', code: 'CHEMIST_CALL_CHECK', description: 'MR', domainDescription: '60' },
    { domain: 'LR_EDITIABLE', code: 'LRED', description: 'Receipt by LR number', dataType: 'false' },
  ],
  fw_mobile_app_version: [{ appId: 'SFA', appVersion: 16, status: 'Active', releaseDate: today }],
})
