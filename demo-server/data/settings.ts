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
  'CALL_PLANNER PREVIOUS_MONTH_LOCK': { REQUIRED: 'true' },
  // After so many days without a synchronisation a phone has to ask for the next one.
  'SYNC SYNC_LOCK': { VALID_DAYS: '15' },
  'MOM ACTIVITY': { PRIORITY_REQUIRED: 'true' },
  'DASHBOARD DASHBOARD': { MONTH_REQUIRED: 'true', COVERAGE_REQUIRED: 'true' },

  // What the masters of parties show, and what of it they demand.
  'COMMON CUSTOMER_GROUPING': { GROUP_NAME_UPDATE: 'true' },
  'CUSTOMER_MASTER MASTER': {
    REQUIRED_FIELDS:
      'Customer Name,Gender,Specialization,DOB,DOA,Qualification,Customer Type,Potential,Reg.No,Marital,Time',
    MANTATORY_FIELDS: 'Customer Name,Gender,Specialization,Customer Type,Qualification',
  },
  'HOSPITAL_MASTER MASTER': {
    REQUIRED_FIELDS: 'Hospital Name,Type,Hospital Category,Hospital Route,Total No Of Beds',
    MANTATORY_FIELDS: 'Hospital Name,Type,Hospital Route',
  },
  'CHEMIST_MASTER MASTER': {
    REQUIRED_FIELDS: 'Contact Person,isCFormAvailable,TIN Number,TIN Date,Mobile No,E-Mail',
    MANTATORY_FIELDS: 'Contact Person,Mobile No',
  },
  'RETAILER_MASTER MASTER': {
    REQUIRED_FIELDS:
      'Retailer Name,Retailer Type,Dealer Name,Dealer Type,Customer Name,Customer Type,Unique ID Number,C/O,Reg.No,Deciding Authority,Contact Person',
    MANTATORY_FIELDS: 'Retailer Name,Retailer Type,Dealer Name,Dealer Type,Customer Name,Customer Type',
    STOCKIST_MAP_REQUIRED: 'notmandatory',
    SUB_DEALER_MAP_SYS: 'true',
  },

  'EXPENSE NEW_EXPENSE_CLAIMS': { REQUIRED: 'true' },
  'EXPENSE EXPENSE_ATTACHMENT': { REQUIRED: 'true' },
  'EXPENSE_ACTUAL_CONF ACTUALS': { ACTUALS: 'TM03,TM04' },
  'FMCG_CALL_MANAGER ORDER_SUMMARY': { MANAGER_ROLES: ['ABM', 'true'] },
  'FMCG_CALL_MANAGER ORDER_SCREEN': { MATRIX_REQUIRED: 'true' },
  'PURCHASE_ORDER PRODUCT_LIST_REQUIRED': { SELECTION_MODE: 'false' },
  'ORDER_DISPLAY_MRP_TAX IS_ENABLE': { ORDER_DISPLAY_MRP_TAX_IS_ENABLE: 'true' },
  'ORDER_OWN_DISCOUNT_FREE IS_ENABLE': { ORDER_OWN_DISCOUNT_FREE_IS_ENABLE: 'true' },

  // How the firm wants its stockists' statements; the screen gets each setting by its key.
  'SECONDARY_SALES STATEMENT': {
    SECONDARY_SALES_EDITABLE_SYS: 'true',
    SECONDARY_SALES_SALES_EDITABLE: 'false',
    SECONDARY_SALES_VALUES_FIELD: 'true',
    SECONDARY_SALES_MONTH_FLOW_SYS: 'true',
    SECONDARY_SALES_RETURN_QUANTITY_SYS: 'false',
    FREE_QUANTITY_SYS: 'false',
    SECONDARY_SALES_UPLOAD_SNS_MANATORY: 'false',
    TOTAL_AND_PRIMARY_OPEN_REQUIRED: 'true',
    BRANCH_UPLOAD_STATUS: 'false',
  },
}

export const rows: Area = today => ({
  fw_system_parameter: [
    ...Object.entries(parameters).flatMap(([place, settings]) => {
      const [module, subModule] = place.split(' ')
      return Object.entries(settings).map(([key, setting]) => {
        const [value, dataType, dataFormat] = [setting].flat()
        return { module, subModule, key, value, dataType, dataFormat, status: 'Active' }
      })
    }),
    // The version is how many kilometres a measured distance may be corrected by.
    { module: 'EXPENSE', subModule: 'DISTANCE_EDIT', key: 'REQUIRED', value: 'true', versionNo: 5, status: 'Active' },
  ],
  fw_mobile_app_version: [{ appId: 'SFA', appVersion: 16, status: 'Active', releaseDate: today }],
})
