// biome-ignore-all format: many short entries to a line
import type { FrameworkContext } from '../framework/context.ts'
import type { BusinessData, RecordClass } from '../framework/record.ts'
import { entryOf } from '../framework/services.ts'
import * as r from './all.ts'

/** A record class, if need be with columns that the queries or the server add to its own. */
type Row = RecordClass | [RecordClass, string]
/** Ids of the records that queries ask for; one that ends in "*" is met in any letter case. */
type Beans = Record<string, Row>

function make(row: Row | undefined): BusinessData | null {
  if (!row) return null
  const [Class, added = ''] = Array.isArray(row) ? row : [row]
  const made = new Class()
  if (added) made.columnList = [...made.columnList, ...added.split(' ')]
  return made
}

const placedStockist: Row = [r.StockistMasterData,
  'place latitude longitude accountManagerCode stockistTypeCode distance',
]
const describedProduct: Row = [r.ProductDescription,
  'brandCode brandName productCategoryCode productCategoryName productSubCategoryCode productSubCategoryName'
  + ' availableQuantity productName',
]
const brandOutcome: Row = [r.BrandActivityOutCome, 'brandName activityCode outComeCode nextFollowUpCode date']
const purchaseOrder: Row = [r.PurchaseOrderMaster, 'productName productCode remarks declineReason contactpersoncode']

const framework: Beans = {
  UserSecurity: r.UserSecurity, SYNC_DETAILS: r.SyncDetails, USER_DEVICE: r.UserDevice,
  SYSTEM_PARAMETER: r.SystemParameterData, EMPLOYEE_BEAN: r.Employee, USER: r.User, MOBILE_MENU: r.MobileMenu,
  FW_LIST_BEAN: r.ListValue, EMPLOYEE_ROLE: r.EmployeeRole, SYNC_DELETE_LOG: r.SyncDeleteLog,
  USER_ERROR_SYNC_DATA: r.UserSyncExceptionHistory, MOBILE_APP_VERSION_BEAN: r.MobileAppVersion,
}

/** Known to every module. */
const shared: Beans = {
  ACCOUNT_MANAGER_MAPPING: r.AccountManagerMapping, ACCOUNT_MANAGER_BEAN: r.AccountManager,
  EMPLOYEE_DETAIL_BEAN: r.EmployeeDetail, SYSTEM_PARAMETER_BEAN: r.SystemParameterData,
  CALL_PLANNING_MAPPING_DATA_PERSISTANT_BEAN: r.CallPlanningMappingData,
  DAY_WISE_REMARKS_OFF_LINE: r.CallPlannerDayWise, ATTENDANCE_BEAN: r.EmployeeAttendance,
  ACCOUNT_MANAGER_RELATION_BEAN: r.AccountManagerRelation, STATION_MAPPING_BEAN: r.StationMapping,
}

const people: Beans = {
  EMPLOYEE_ATTEDANCE_BEAN: r.EmployeeAttendance, LEAVE_DATE_LIST: r.LeaveTransaction, EMPLOYEE_BEAN: r.Employee,
  USER_SYNC_LOG_BEAN: r.UserSyncLog, ATTENDANCE_APPROVE_BEAN: r.AttendanceApproval,
  LOCATION_CALENDAR: r.LocationCalender, DAILY_EXPENSE_MASTER: r.DailyExpenseMasterData,
  LEAVE_BALANCE_BEAN: r.LeaveBalance, 'EVENT_BEAN*': r.Event, 'EVENT_ATTENDEES*': r.EventAttendees,
  SYNC_LOCK_BEAN: r.SyncLockApproval,
}

const planning: Beans = {
  EMPLOYEE_DETAILS_PERSISTANT_BEAN: r.EmployeeDetail, CUSTOMER_GROUPING_BEAN: r.CustomerGroupingData,
  CALL_PLAN_DETAIL_BEAN: r.CallPlanDetail, COVERAGE_VIEW_OUTPUT_DATA_PERSISTANT_BEAN: r.CoverageDetail,
  EVENT_ATT_SAVE_CRITERIA: r.EventAttendees, 'EVENT_ATTENDEES_BEAN*': r.EventAttendees,
  'ITEM_MASTER_DISPATCH_EXT_BEAN*': r.ItemMasterDispatchExt, 'ITEM_TRANSACTION_BEAN*': r.ItemTransactionExt,
  'CAMP_MASTER*': r.CampaignManagementMaintenance, 'WEEKLY_PLANNER_BEAN*': r.WeeklyPlanner,
  'CALLPLANNER_DAY_WISE_BEAN*': r.CallPlannerDayWise,
  'PRODUCT*': [r.Product, 'bundleName customerCode customerName isEnable'], CAMP_PLAN_DATA: r.CampaignManagerExt,
  'LIST_BEAN*': r.ListValue, 'CUSTOMER_WISE_PRODUCT_POTENTIAL_BEAN*': r.CustomerWisePotentialData,
  'CALL_PLANNER_LOCKER*': r.CallPlannerLockData, 'CALL_PLANNING_LOCK_CONFIG*': r.CallPlanningLockConfig,
}

const calls: Beans = {
  CALL_MANAGER_BEAN: [r.CallManagerData, 'latitude longitude reason'], BRAND_BEAN: r.BrandDetailsData,
  BRAND_DETAILS_DATA: brandOutcome, EXPENSE_APPROVAL_DATA: r.ExpenseApproval, SURVEY_BEAN: r.SurveyTransactionData,
  EVENT_ATTENDEES: r.EventAttendees, SURVEY_DOCTOR_ANSWER: r.SurveyDoctorAnswer, ITEM_TRANSACTION: r.ItemTransactionExt,
  SFA_DETAILING_ICON: [r.DetailingIcon, 'localFilePath'], SFA_DETAILING_CONTENT: [r.DetailingContent, 'localFilePath'],
  SFA_DETAILING: [r.Detailing, 'maxLastModifiedOn notDownloadedCount'], FOLLOW_UP_DATA: r.FollowUpData,
  'SFA_DETAILING_ICON_EXT*': r.DetailingIconExt, 'ITEM_MASTER_DISPATCH_EXT_BEAN*': r.ItemMasterDispatchExt,
  'CUSTOMER_GROUPING_BEAN*': [r.CustomerGroupingData, 'approvalStatusId'], 'EVENT_BEAN*': r.Event,
  CM_EVENT_BEAN: [r.Event, 'agendaCount'], 'COUNTRY_BEAN*': r.Country, 'STATE_BEAN*': r.State,
  'DISTRICT_BEAN*': r.District, 'HOSPITAL_MASTER_BEAN*': [r.HospitalMasterData, 'locationName'],
  'CUSTOMER_HOSPITAL_MAP_BEAN*': r.CustomerHospitalMap, 'CUSTOMER_EDUCATION_BEAN*': r.CustomerEducation,
  'CUSTOMER_GROUP_MAPPING_BEAN*': r.CustomerGroupMapping, 'CUSTOMER_ACCOUNT_MAP_BEAN*': r.CustomerAcccountManagerMap,
  'CALL_TARGET_BEAN*': r.CallTarget, 'CUSTOMER_BEAN*': [r.Customer, 'accountManagerCode empCode anniversarydate'],
  'SYSTEM_PARAMETER_BEAN*': r.SystemParameterData, 'ACCOUNT_MANAGER_RELATION_BEAN*': r.AccountManagerRelation,
  'HEAD_QUATER_BEAN*': r.HeadQuarters, 'STOCKIST_MASTER_DATA_BEAN*': placedStockist,
  'CUSTOMER_CONTACT*': r.CustomerContact, 'DEALER_STOCKIST_MAP_BEAN*': r.DealerStockistMap,
  'DEALER_CONTACT_BEAN*': r.DealerContact, 'RCPA_COMPETITOR_DETAILS_BEAN*': r.RcpaCompetitorDetails,
  'RCPA_OWN_COMPETITOR_DETAILS_BEAN*': r.RcpaOwnCompetitorDetails,
  'EDETAILING_DOWNLOAD_HISTORY*': r.EDetailingDownloadHistory, 'PRODUCT*': r.Product,
  'CALL_PLANNER_STATUS*': r.CallPlanDetail, 'SYNC_DETAILS*': r.SyncDetails, 'FW_SYNC_DETAILS*': r.SyncDetails,
  'DEALER_SUB_DEALER_MAP*': r.DealerSubDealerMap,
  'PURCHASE_ORDER_MASTER*': [r.PurchaseOrderMaster, 'productName productCode remarks declineReason'],
  'DEALER_DETAIL*': r.DealerDetail, 'USER_SYNC_EXCEPTION_HISTORY*': r.UserSyncExceptionHistory,
  'CALL_APPROVAL_BEAN*': r.CallManagerApprovalData, 'LIST_BEAN*': r.ListValue,
  'OFFLINE_TABLE_STRUCTURE*': r.OfflineTableStructureData, 'DAY_WISE_SYNC_DATA*': r.DayWiseSyncDetails,
  'CITY_BEAN*': r.City, 'LOCATION_BEAN*': r.Location, 'POSTAL_ADDRESS_BEAN*': r.PostalAddress,
  CAMPAIGN_MASTER: r.CampaignManagementMaintenance,
  'CUSTOMER_WISE_PRODUCT_POTENTIAL_BEAN*': r.CustomerWisePotentialData,
  'UNLISTED_CUSTOMER_BEAN*': r.UnlistedCustomerAndChemistData,
}

const synchronised: Beans = {
  CM_EVENT_BEAN: [r.Event, 'agendaCount'], CM_EVENT_ATTENDEE_BEAN: r.EventAttendees, CALL_PLAN_DETAIL: r.CallPlanDetail,
  EMPLOYEE_ATTENDANCE: r.EmployeeAttendance, LEAVE_TRANSACTION: r.LeaveTransaction, LEAVE_BALANCE: r.LeaveBalance,
  DAILY_EXPENSE_MASTER: r.DailyExpenseMasterData, DAILY_EXPENSE_ITEM: r.DailyExpenseItemData,
  CALL_ATTENDANCE: r.CallAttendance, CONTENT_FEEDBACK: r.ContentFeedback, FOLLOW_UP_DATA: r.FollowUpData,
  POB: r.PersonalOrderBookingData, SHORT_EXPIRY: r.ShortExpireData, RCPA: r.Rcpa, RCPA_DETAIL: r.RcpaDetail,
  DETAILING_CALL_LOG: r.DetailingCalllog, CONTENT_TRP: r.ContentTrp, SURVEY_DOCTOR_ANSWER: r.SurveyDoctorAnswer,
  JCC_INPUT: r.JCCInput, ITEM_TRANSACTION: r.ItemTransaction, EXPENSE_APPROVAL_DATA: r.ExpenseApproval,
  ITEM_MASTER_DISPATCH: r.ItemMasterDispatch, 'EXPENSE_DAILYCLAIM_TA_DETAILS*': r.ExpenseDailyClaimTADetails,
  'CQM_DETAILS*': r.CqmData, 'HOSPITAL_MASTER_BEAN*': r.HospitalMasterData,
  'CUSTOMER_HOSPITAL_MAP_BEAN*': r.CustomerHospitalMap, 'PHONE_DETAILS*': r.Phone, 'CM_EMAIL*': r.EmailAddress,
  'CQM_ANSWER_DETAILS*': r.CqmAnswerDetails, CAMP_ACTIVITY: r.CampActivityDetails, CAMP_APPROVAL: r.CampaignApproval,
  SALES_ORDER_MASTER: r.SalesOrderMaster, SALES_ORDER_ITEM: r.SalesOrderItem, WHOLESELLER_MASTER: r.WholesellerMaster,
  WHOLESELLER_STOCKIST_MAP: r.WholesellerStockistMap, CITY: r.City, POSTAL_ADDRESS: r.PostalAddress,
  CUST_IMAGE: r.CustomerImageMap, PURCHASE_MASTER: purchaseOrder,
  PURCHASE_ITEM: [r.PurchaseOrderItem, 'availableQuantity'], WHOLE_SALER_INVOICE: r.WholeSalerInvoiceDetails,
  'RETAILER_REGISTRATION*': r.DealerDetail, 'DEALER_DETAILS*': r.DealerDetail, 'RETAILER_ACM_MAP*': r.DealerCustomerMap,
  'BRAND_ACTIVITY_OUTCOME*': r.BrandActivityOutCome, 'HOSPITAL_BED_DETAILS_BEAN*': r.HospitalBedDetailsData,
  'CUSTOMER_CONTACT_BEAN*': r.CustomerContact, 'CUSTOMER_EDUCATION_BEAN*': r.CustomerEducation,
  'CALL_TARGET_BEAN*': r.CallTarget, 'CUSTOMER_ACCOUNT_MAP_BEAN*': r.CustomerAcccountManagerMap,
  'CUSTOMER_GROUP_MAPPING_BEAN*': r.CustomerGroupMapping, 'CUSTOMER_GROUPING*': r.CustomerGroupingData,
  'CUSTOMER_BEAN*': r.Customer, 'DEALER_CONTACT_BEAN*': r.DealerContact,
  'DEALER_STOCKIST_MAP_BEAN*': r.DealerStockistMap, 'RCPA_COMPETITOR_DETAILS_BEAN*': r.RcpaCompetitorDetails,
  'RCPA_OWN_COMPETITOR_DETAILS_BEAN*': r.RcpaOwnCompetitorDetails, 'WEEKLY_PLANNER_BEAN*': r.WeeklyPlanner,
  'CUSTOMER_ANNIVERSARY_BEAN*': r.CustomerAnniversary, 'CALLPLANNER_DAY_WISE_BEAN*': r.CallPlannerDayWise,
  'STOCKIST_MASTER_DATA*': placedStockist, 'STOCKIST_STOCK_REVIEW*': r.StockistStockReview,
  'INVOICE_PAYMENT_BEAN*': r.InvoicePayment, 'DEALER_FAVOURITE_PRODUCT_DETAILS_BEAN*': r.DealerFavouriteProductDetails,
  'CUSTOMER_MODIFICATION_PRICE_BEAN*': r.ProductCustomerModificationPrice, 'SUB_DEALER*': r.DealerSubDealerMap,
  'CUSTOMER_BRAND_PREF*': r.CustomerBrandPref, 'CUSTOMER_BRAND_MAPPING_DATA*': r.CustomerBrandMappingData,
  'USER_SYNC_EXCEPTION_HISTORY*': r.UserSyncExceptionHistory, 'CALL_MANAGER_APPROVAL_DATA*': r.CallManagerApprovalData,
  'CALL_APPROVAL_BEAN*': r.CallManagerApprovalData,
  'PURCHASE_ORDER_CONFIRMATION*': r.PurchaseOrderConfirmationFileDetails, 'SYNC_DELETE_LOG*': r.SyncDeleteLog,
  'OFFLINE_TABLE_STRUCTURE*': r.OfflineTableStructureData, 'DAY_WISE_SYNC_DATA*': r.DayWiseSyncDetails,
  'SYSTEM_PARAMETER*': r.SystemParameterData, 'EXPENSE_DAILYCLAIM_MASTER_DOCUMENT*': r.DailyExpenseDocumentsData,
  ITEM_MASTER_DISPATCH_CYCLE: r.ItemMasterCycleTransactionDetails, CAMPAIGN_MASTER: r.CampaignManagementMaintenance,
  INTERESTED_PRODUCT: r.IntrestedProductData, DISTANCE_MAPPING_LIST: r.HQDistanceMappingdata,
  STATION_MAPPING_LIST: r.StationMapping, 'DEALER_CONTACT_PERSON_DETAILS_UPLOAD*': r.DealerContactPersonDetailsData,
  'DEALER_CONTACT_PERSON_DETAILS_DOWNLOAD*': r.DealerContactPersonDetailsData,
  'CUSTOMER_WISE_PRODUCT_POTENTIAL_BEAN*': r.CustomerWisePotentialData, 'CALL_PLANNER_LOCKER*': r.CallPlannerLockData,
  'CALL_PLANNING_LOCK_CONFIG*': r.CallPlanningLockConfig, 'UNLISTED_CUSTOMER_BEAN*': r.UnlistedCustomerAndChemistData,
}

const expenses: Beans = {
  Expense_Cost: r.ExpenseCostDetailsExt, DAILY_EXPENSE_ITEM_DATA: r.DailyExpenseItemData,
  EXPENSE_TA_PARAMETER: r.ExpenseTAParameter, CALL_ATTENDANCE: r.CallAttendance,
  DAILY_EXPENSE_MASTER: r.DailyExpenseMasterData, EXPENSE_APPROVAL_DATA: r.ExpenseApproval,
  SYSTEM_PARAMETER: r.SystemParameterData, 'EXPENSE_DAILYCLAIM_TA_DETAILS*': r.ExpenseDailyClaimTADetails,
  COMPANY_DIVISION: r.CompanyDivision, EMPLOYEE_DIVISION: r.EmployeeDivision, HR_EMPLOYEE_ROLE: r.EmployeeRole,
  CUSTOMER_GROUPING_BEAN: r.CustomerGroupingData, DAILY_EXPENSE_CLAIM_DATA: [r.DailyExpenseClaimData, 'partyType'],
  Expense_Cost_Details: [r.ExpenseCostDetails, 'expenseShortName editAllowed limitAmountOld travelStationName'],
  FW_LIST_BEAN: r.ListValue, STATION_MAPPING: r.StationMapping, DISTANCE_MAPPING: r.HQDistanceMappingdata,
  'EVENT_BEAN*': [r.Event, 'agendaCount priority'],
}

const common: Beans = {
  SYNC_LOCK_BEAN: r.SyncLockApproval, USER_SYNC_LOG_BEAN: r.UserSyncLog,
  CUSTOMER_GROUPING_QUERY_DETAILS: [r.CustomerGroupingData, 'employeeName divisionName EMPLOYEECODE'],
  'DEALER_BEAN*': [r.DealerDetail, 'id phone accountManagerCode'], 'PRODUCT_BEAN*': [r.Product, 'bundleName'],
  'DEALER_FAVOURITE_PRODUCT_BEAN*': r.DealerFavouriteProductDetails, 'LOCATION_CALENDER_BEAN*': r.LocationCalender,
  'LIST_BEAN*': r.ListValue,
}

const trade: Beans = {
  'SYSTEM_PARAMETER_BEAN*': r.SystemParameterData, 'PRODUCT_BUNDLE*': r.ProductBundle,
  'DEALER_STOCKIST_MAP*': r.DealerStockistMap, 'PRODUCT_PRICE_MAP_EXT*': r.ProductPriceMapExt,
  'STOCKIST_MASTER_DATA*': placedStockist, CALL_MANAGER_BEAN: r.CallManagerData,
  'ProductSubSchemes*': [r.ProductSubSchemes, 'schemeName amountFrom discountRate freeProduct'],
  'CALL_PLANNING_MAPPING_DATA_EXT*': r.CallPlanningMappingData, 'CALL_PLAN_DETAIL_BEAN*': r.CallPlanDetail,
  'CUSTOMER_GROUPING_BEAN*': r.CustomerGroupingData, 'CM_EVENT*': r.Event, 'EVENT_ATTENDEES*': r.EventAttendees,
  'BRAND_DETAILS*': r.BrandDetailsData, 'SALES_ORDER_BEAN*': r.SalesOrderMasterExt, ITEM_MASTER: r.ItemMaster,
  'BRAND_DETAIL*': r.TherapyData, 'BRAND_DESCRIPTION*': r.MoleculeData,
  'PURCHASE_ORDER_BEAN*': r.PurchaseOrderMasterExt,
  'HOSPITAL_MASTER_BEAN_LIST*': [r.HospitalMasterData, 'hospitalImage locationName pincode locationCode'],
  'HOSPITAL_MASTER_BASED_CUSTOMER*': [r.HospitalMasterData,
    'locationCode locationName hospitalImage cityName districtName stateName countryName stateCode customerName'
    + ' speciality contactNo contactPersonName emailID designation bedType numberOfBed districtCode mobileNo'],
  'HOSPITAL_MASTER_BEAN*': r.HospitalMasterData, 'MARGIN_DETAILS*': [r.MarginMaster, 'isCFormAvail customerTypeName'],
  'TAX_DETAILS*': [r.TaxGroupMap, 'taxName category'], 'CUSTOMER_BEAN*': r.Customer,
  'CUSTOMER_REPORT_OFF_LINE_DETAILS*': [r.Customer,
    'locationCode locationName phone email countryName stateName cityName districtName imageView status address'],
  'DOCTOR_NAME_DETAILS*': [r.Customer, 'locationCode locationName phone'], 'DEALER_BEAN*': r.DealerDetail,
  'DEALER_DETAIL_BEAN*': [r.DealerDetail,
    'locationName latitude longitude distributorName cityName districtCode districtName'],
  'HOSPITAL_DEALER_DETAIL_BEAN*': [r.DealerDetail,
    'locationName latitude longitude distributorName cityName districtCode districtName accountManagerCode'
    + ' accountManagerName countryName stateName pincode phone district status category brnNumber dealerType address'],
  'DEALER_REPORT_OFF_LINE_DETAILS*': [r.DealerDetail,
    'locationCode locationName phone distributorName cityName districtCode districtName'],
  'SFA_DETAILING_ICON_EXT*': r.DetailingIconExt, BRAND_HISTORY_CALL: brandOutcome,
  PURCHASE_ORDER_FILE: r.PurchaseOrderConfirmationFileDetails,
}

const wholesalers: Beans = {
  'STOCKIST_MASTER_DATA*': r.StockistMasterDataExt, 'ACCOUNT_MANAGER_MAP*': r.AccountManagerMapping,
  'OSP_CITY*': r.City, 'POSTAL_ADDRESS*': r.PostalAddress, 'CM_PHONE*': r.Phone,
  'WHOLE_SELLER_MASTER_EXT*': r.WholesellerMasterExt, 'CUST_IMAGE*': r.CustomerImageMap,
  'WHOLE_SALER_INVOICE*': [r.WholeSalerInvoiceDetails, 'imgId stockistName'],
  'DEALER_CUSTOMER_MAP*': r.DealerCustomerMap, 'DEALER_DETAILS*': r.DealerDetail,
}

const dealerOrders: Beans = {
  'DEALER_DETAIL*': r.DealerDetail, 'PRODUCT_DESCRIPTION*': describedProduct,
  'INVOICE_GENERATION*': r.InvoiceGenerationData, 'STOCKIST_MASTER_DATA*': placedStockist,
  'PRODUCT_SUB_SCHEME*': [r.ProductSubSchemes, 'freeProduct'], 'SEC_USER*': r.User, 'OSP_COMPANY*': r.Company,
  'FW_LIST_VALUE*': r.ListValue,
}

const callOrders: Beans = {
  CALL_MANAGER_BEAN: [r.CallManagerData, 'groupType latitude longitude location'],
  'CALL_MANAGER_DATA*': [r.CallManagerData, 'groupType latitude longitude location'],
  'SYSTEM_PARAMETER_BEAN*': r.SystemParameterData, 'FW_LIST_BEAN*': r.ListValue,
  'STOCKIST_MASTER_DATA*': r.StockistMasterData, 'OSP_COMPANY*': r.Company, 'PRODUCT*': r.Product,
  'PRODUCT_DESCRIPTION*': describedProduct, 'INVOICE_GENERATION*': r.InvoiceGenerationData,
  'INTERESTED_PRODUCT*': r.IntrestedProductData,
  'DEALER_CONTACT_PERSON_DETAILS_DOWNLOAD*': r.DealerContactPersonDetailsData, EVENT_ATTENDEES: r.EventAttendees,
}

const modules: Record<string, Beans> = {
  HR: people, CRM: planning, CALL_MANAGER: calls, EXPENSE: expenses, SYNC: synchronised, COMMON: common,
  CHEMIST_FAVORATE: common, FMCG: trade, WHOLE_SELLER: wholesalers, RETAILER: wholesalers, DEALER_ORDER: dealerOrders,
  'DCR_ORDER*': callOrders,
  CAMP: { CAMP_PLAN_DATA: r.CampaignManagerExt, CAMP_ACTIVITY_DATA: r.CampActivityDetailsExt },
  CQM: {
    CALL_MANAGER_BEAN: r.CallManagerData, CQM_QUESTION_BEAN: r.CqmDataExt, CQM_ANSWER_BEAN: r.CqmAnswerDetails,
    CQM_DETAILS: r.CqmData, CQM_ANSWER_DETAILS: r.CqmAnswerDetails,
  },
  MM: {
    INVENTORY_MAINTENANCE_BEAN: r.ItemMasterDispatchExt,
    INVENTORY_MAINTENANCE_CYCLE_BEAN: r.ItemMasterCycleTransactionDetails,
  },
  POB: { BRAND_BEAN: r.BrandDetailsData },
  // a report may ask for the rows of any uploaded table
  REPORT: {
    ...synchronised, FREQUENCY_CUSTOMER_VISIT_DATA: r.FrequencyVisitReport, CUSTOMER_DETAILS: r.Customer,
  },
}

type Asking = Pick<FrameworkContext, 'module'>

/** A new record for the rows of a query, by its id in the module that asks. */
export function createBean(context: Asking, id: string): BusinessData | null {
  return make(entryOf(framework, id)) ?? createAppBean(context, id)
}

export function createAppBean({ module }: Asking, id: string): BusinessData | null {
  return make(entryOf(shared, id) ?? entryOf(entryOf(modules, module) ?? {}, id))
}

const byName = new Map<string, Row>([
  ...Object.values(r).map((Class): [string, Row] => [Class.wireName, Class]),
  ['zentro.kwe.migration.data.Customer', r.Customer],
  ['zentro.common.webservicesdata.Location', r.Location],
  ['zentro.sfa.product.data.ContentTrp', r.ContentTrp],
  [r.MarginMaster.wireName, [r.MarginMaster, 'customerTypeName']],
  [r.ProductDescription.wireName, describedProduct],
  [r.ProductSubSchemes.wireName, [r.ProductSubSchemes, 'freeProduct']],
  [r.PurchaseOrderItem.wireName, [r.PurchaseOrderItem, 'availableQuantity']],
  [r.PurchaseOrderMaster.wireName, purchaseOrder],
  [r.StockistMasterData.wireName, placedStockist],
])

/** Classes whose names are met in any letter case. */
const inAnyCase = new Map([
  r.CustomerGroupingData, r.ExpenseDailyClaimTADetails, r.ProductBundle, r.StockistMasterData, r.CqmData,
  r.DealerDetail, r.DealerCustomerMap, r.DealerSubDealerMap, r.ProductCustomerModificationPrice, r.BrandSchemeMap,
  r.HeadQuaterStationMap, r.CallManagerApprovalData, r.PurchaseOrderConfirmationFileDetails,
  r.OfflineTableStructureData, r.DayWiseSyncDetails, r.DailyExpenseDocumentsData, r.ItemMasterCycleTransactionDetails,
  r.IntrestedProductData, r.HQDistanceMappingdata, r.StationMapping, r.StockistSalesData,
  r.DealerContactPersonDetailsData, r.FollowUpData, r.CustomerWisePotentialData, r.CallPlannerLockData,
  r.CallPlanningLockConfig,
].map(({ wireName }) => [wireName.toLowerCase(), wireName]))

/** A new record of the class that a server names; some names come with their last part doubled. */
export function createByClassName(className: string): BusinessData | null {
  const name = className.replace(/\.(\w+)\.\1$/i, '.$1')
  return make(byName.get(name) ?? byName.get(inAnyCase.get(name.toLowerCase()) ?? ''))
}
