// biome-ignore-all format: one table to a line
import { halfDay } from '../framework/dates.ts'
import type { RecordClass } from '../framework/record.ts'
import { Sql } from '../framework/sql.ts'
import * as r from './all.ts'

/** One table of the phones. */
export interface Table {
  /** The class of its rows; their columns are the class's. */
  rows: RecordClass
  /** The columns that name a row. */
  key: string
  /** The column of the key that is a day: phones in other time zones store it as other moments. */
  day?: string
  /** The upload group in which phones send what they changed; without one they only receive the table. */
  group?: string
  /** Columns that the class lacks; "#" marks a whole number or a date. */
  more?: string
}

const table = (rows: RecordClass, key: string, rest: Partial<Table> = {}): Table => ({ rows, key, ...rest })

function sent<K extends string>(group: string, tables: Record<K, Table>): Record<K, Table> {
  for (const entry of Object.values<Table>(tables)) entry.group = group
  return tables
}

/** Every table of the phones, in the order of a download. A new one is one line here. */
export const tables = {
  fw_sync_details: table(r.SyncDetails, 'name'),
  fw_sync_delete_log: table(r.SyncDeleteLog, 'id'),
  fw_user_sync_exception_history: table(r.UserSyncExceptionHistory, 'id'),
  fw_system_parameter: table(r.SystemParameterData, 'id'),
  fw_list_value: table(r.ListValue, 'id'),
  fw_mobile_menu: table(r.MobileMenu, 'menuid'),
  fw_mobile_app_version: table(r.MobileAppVersion, 'id'),
  fw_user_device: table(r.UserDevice, 'id'),
  sec_user: table(r.User, 'userid'),
  sec_user_security: table(r.UserSecurity, 'userid'),

  osp_country: table(r.Country, 'countrycode'),
  osp_state: table(r.State, 'statecode'),
  osp_district: table(r.District, 'districtcode'),
  osp_company: table(r.Company, 'companycode'),
  osp_company_division: table(r.CompanyDivision, 'divisioncode'),
  osp_headquarter: table(r.HeadQuarters, 'hqcode'),
  osp_headquater_station_map: table(r.HeadQuaterStationMap, 'id'),
  hr_employee: table(r.Employee, 'employeecode'),
  hr_role: table(r.Role, 'rolecode'),
  hr_employee_role: table(r.EmployeeRole, 'id'),
  hr_employee_division: table(r.EmployeeDivision, 'id'),
  hr_calender: table(r.LocationCalender, 'id'),
  hr_calender_holiday: table(r.CalendarHoliday, 'id'),

  sfa_account_manager: table(r.AccountManager, 'accountmanagercode'),
  sfa_account_manager_relation: table(r.AccountManagerRelation, 'id'),
  sfa_employee_accmgr_map: table(r.AccountManagerMapping, 'id'),
  sfa_station_mapping: table(r.StationMapping, 'id'),
  sfa_hq_distance_mapping: table(r.HQDistanceMappingdata, 'id'),

  sfa_product: table(r.Product, 'productcode'),
  sfa_product_bundle: table(r.ProductBundle, 'bundlecode'),
  sfa_product_description: table(r.ProductDescription, 'descid'),
  sfa_product_group: table(r.ProductGroup, 'groupid'),
  sfa_product_group_map: table(r.ProductGroupMap, 'groupmapid'),
  sfa_therapy_detail: table(r.TherapyData, 'therapycode'),
  sfa_molecule_detail: table(r.MoleculeData, 'moleculecode'),
  sfa_brand_division_map_data: table(r.BrandDivisionMapData, 'id'),
  sfa_copromote_brand_division_map: table(r.CoPromotionBrandDivMap, 'id'),
  sfa_speciality_brand_map: table(r.SpecialityBrandMapData, 'id'),
  sfa_customer_brand_mapping_data: table(r.CustomerBrandMappingData, 'id'),
  sfa_competitor_brand: table(r.CompetitorBrand, 'id'),
  sfa_customer_wise_potential: table(r.CustomerWisePotentialData, 'id'),
  sfa_detailing: table(r.Detailing, 'id'),
  sfa_detailing_icon: table(r.DetailingIcon, 'id'),
  sfa_detailing_content: table(r.DetailingContent, 'id'),

  sfa_base_price: table(r.BasePrice, 'id'),
  sfa_base_price_master: table(r.BasePriceMasterData, 'id'),
  sfa_product_price_mapping: table(r.ProductPriceMap, 'id'),
  sfa_product_scheme: table(r.ProductScheme, 'schemeid'),
  sfa_product_scheme_map: table(r.ProductSchemeMap, 'id'),
  sfa_brand_scheme_map: table(r.BrandSchemeMap, 'id'),
  sfa_scheme_region_map: table(r.SchemeRegionMap, 'id'),
  sfa_product_sub_scheme: table(r.ProductSubSchemes, 'id'),
  sfa_customer_margin_master: table(r.MarginMaster, 'id'),
  sfa_preferred_customer_margin: table(r.PreferredCustomerMarginData, 'id'),
  sfa_tax_master: table(r.TaxMaster, 'taxcode'),
  sfa_tax_group: table(r.TaxGroup, 'groupid'),
  sfa_tax_group_map: table(r.TaxGroupMap, 'id'),
  sfa_product_tax_group_map: table(r.ProductTaxGroupMap, 'id'),

  sfa_call_target: table(r.CallTarget, 'id'),
  sfa_callplanning_lock_config: table(r.CallPlanningLockConfig, 'id'),
  sfa_mm_item_master: table(r.ItemMaster, 'itemcode'),
  sfa_survey_detail: table(r.SurveyDetail, 'surveyid'),
  sfa_survey_question: table(r.SurveyQuestion, 'surveyquestionid'),
  sfa_survey_sub_question: table(r.SurveySubQuestion, 'subquestionid'),
  sfa_survey_answer: table(r.SurveyAnswer, 'surveyanswerid'),
  sfa_survey_target: table(r.SurveyTarget, 'surveytargetid'),
  sfa_expense_cost: table(r.ExpenseCostDetails, 'id'),
  sfa_expense_headers: table(r.ExpenseHeaders, 'expensecode'),
  sfa_expense_ta_calc: table(r.ExpenseTAParameter, 'id'),
  sfa_cqm_answer_details: table(r.CqmAnswerDetails, 'answerid'),

  sfa_attendance_lock_approval: table(r.AttendanceApproval, 'id'),
  sfa_call_planner_lock_approval: table(r.CallPlannerLockData, 'id'),
  sfa_expense_approval_data: table(r.ExpenseApproval, 'id'),
  sfa_camp_master: table(r.CampaignManagementMaintenance, 'id'),

  ...sent('MASTER_SYNC_UPLOAD', {
    osp_city: table(r.City, 'citycode'),
    osp_location: table(r.Location, 'areacode'),
    cm_postal_address: table(r.PostalAddress, 'id'),
    cm_phone: table(r.Phone, 'id'),
    cm_email_address: table(r.EmailAddress, 'id'),
    sfa_customer: table(r.Customer, 'customercode'),
    sfa_customer_anniversary: table(r.CustomerAnniversary, 'id'),
    sfa_customer_available_time: table(r.CustomerAvailableTime, 'id'),
    sfa_customer_contact: table(r.CustomerContact, 'id'),
    sfa_customer_education: table(r.CustomerEducation, 'id'),
    sfa_customer_brand_pref: table(r.CustomerBrandPref, 'id'),
    sfa_customer_hospital_map: table(r.CustomerHospitalMap, 'id'),
    sfa_cust_acctmgr_map: table(r.CustomerAcccountManagerMap, 'id'),
    sfa_hospital_bed_details: table(r.HospitalBedDetailsData, 'id'),
    sfa_hospital_master: table(r.HospitalMasterData, 'hospitalid'),
    sfa_dealer_detail: table(r.DealerDetail, 'dealercode'),
    sfa_dealer_customer_map: table(r.DealerCustomerMap, 'id'),
    sfa_dealer_sub_dealer_map: table(r.DealerSubDealerMap, 'id'),
    sfa_dealer_stockist_map: table(r.DealerStockistMap, 'id'),
    sfa_dealer_deciding_history_change: table(r.DealerDecidingHistoryChange, 'id'),
    sfa_dealer_contact_person_details: table(r.DealerContactPersonDetailsData, 'id'),
    sfa_dealer_favourite_product_details: table(r.DealerFavouriteProductDetails, 'id'),
    sfa_stockist_master_data: table(r.StockistMasterData, 'stockistcode'),
    sfa_stockist_sub_stockist_map: table(r.StockistSubstockistMap, 'id'),
    sfa_wholeseller_master: table(r.WholesellerMaster, 'wholesellerid'),
    sfa_wholeseller_stockist_map: table(r.WholesellerStockistMap, 'id'),
    sfa_whole_saler_invoice_details: table(r.WholeSalerInvoiceDetails, 'id'),
    sfa_cqm_details: table(r.CqmData, 'questionid'),
  }),

  ...sent('HR_SYNC_UPLOAD', {
    hr_employee_attendance: table(r.EmployeeAttendance, 'employeecode workdate', { day: 'workdate' }),
    hr_leave_transaction: table(r.LeaveTransaction, 'leavetxnid'),
    hr_leave_balance: table(r.LeaveBalance, 'id'),
  }),

  ...sent('CALL_MANAGER_SYNC_UPLOAD', {
    cm_event: table(r.Event, 'eventid'),
    cm_event_attendees: table(r.EventAttendees, 'attendeeid'),
    sfa_call_attendance: table(r.CallAttendance, 'id'),
    sfa_call_approval: table(r.CallManagerApprovalData, 'approvalid'),
    sfa_unlisted_customer_and_chemist: table(r.UnlistedCustomerAndChemistData, 'id'),
    sfa_detailing_calllog: table(r.DetailingCalllog, 'id'),
    sfa_content_feedback: table(r.ContentFeedback, 'id'),
    sfa_content_trp: table(r.ContentTrp, 'id'),
    sfa_brand_activity_outcome: table(r.BrandActivityOutCome, 'id'),
    sfa_followup_details: table(r.FollowUpData, 'id'),
    sfa_pob_details: table(r.PersonalOrderBookingData, 'id'),
    sfa_short_expiry: table(r.ShortExpireData, 'id'),
    sfa_intrested_product_list_data: table(r.IntrestedProductData, 'id'),
    sfa_rcpa: table(r.Rcpa, 'rcpaid'),
    sfa_rcpa_detail: table(r.RcpaDetail, 'id'),
    sfa_rcpa_competitor_details: table(r.RcpaCompetitorDetails, 'id'),
    sfa_rcpa_own_competitor_details: table(r.RcpaCompetitorDetails, 'id'),
    sfa_purchase_order_master: table(r.PurchaseOrderMaster, 'orderid', { more: 'productname productcode remarks declinereason invoicenumber invoicestatus deliverystatus' }),
    sfa_purchase_order_item: table(r.PurchaseOrderItem, 'itemid', { more: 'availablequantity#' }),
    sfa_purchase_order_confirmation_file_details: table(r.PurchaseOrderConfirmationFileDetails, 'fileid'),
    sfa_customer_image_map: table(r.CustomerImageMap, 'id', { more: 'remarks' }),
    sfa_customer_modification_price: table(r.ProductCustomerModificationPrice, 'id'),
    sfa_customer_support_order: table(r.PurchaseOrderMaster, 'orderid'),
    sfa_simple_app_datas: table(r.SimpleAppDatas, 'id'),
    sfa_stockist_stock_review: table(r.StockistStockReview, 'id'),
    sfa_invoice_payment: table(r.InvoicePayment, 'paymentid'),
  }),

  ...sent('CALL_PLANNING_SYNC_UPLOAD', {
    sfa_callplanner_status: table(r.CallPlanDetail, 'id'),
    sfa_callplanner_daywise: table(r.CallPlannerDayWise, 'id'),
    sfa_weekly_planner: table(r.WeeklyPlanner, 'id'),
    sfa_customer_grouping: table(r.CustomerGroupingData, 'id'),
    sfa_customer_grouping_map: table(r.CustomerGroupMapping, 'id'),
    sfa_camp_activity_details: table(r.CampActivityDetails, 'id'),
    sfa_camp_approval_status: table(r.CampaignApproval, 'id'),
  }),

  // Parcels go first: what is given to a doctor is taken out of one.
  ...sent('ITEM_MASTER_SYNC_UPLOAD', {
    sfa_mm_item_master_dispatch: table(r.ItemMasterDispatch, 'itemdispatchid'),
    sfa_mm_item_transaction: table(r.ItemTransaction, 'id'),
    sfa_mm_item_master_cycle_transactiion_details: table(r.ItemMasterCycleTransactionDetails, 'id'),
  }),

  ...sent('SURVEY_SYNC_UPLOAD', {
    sfa_survey_doctor_answer: table(r.SurveyDoctorAnswer, 'id'),
    sfa_survey_jccinput: table(r.JCCInput, 'id'),
  }),

  ...sent('EXPENSE_SYNC_UPLOAD', {
    sfa_expense_dailyclaimsmaster_detail: table(r.DailyExpenseMasterData, 'claimid'),
    sfa_expense_dailyclaimsitem_detail: table(r.DailyExpenseItemData, 'itemid'),
    sfa_expense_dailyclaimsmaster_document: table(r.DailyExpenseDocumentsData, 'id'),
    sfa_expense_dailyclaims_ta_detail: table(r.ExpenseDailyClaimTADetails, 'id'),
  }),
}

export type TableName = keyof typeof tables

/** Those in which users enter something, with their keys. A firm may count itself what is left of somebody's leaves. */
export const filledTables: Readonly<Record<string, string>> = Object.fromEntries(
  Object.entries<Table>(tables).flatMap(([name, { group, key }]) =>
    group && name !== 'hr_leave_balance' ? [[name, key.replaceAll(' ', ',')]] : [],
  ),
)

const whole = new Set(['integer', 'long', 'bigInteger', 'date', 'day', 'timestamp'])

/** The table's columns with their SQL types. Ids may be longer than the database's integers. */
export function columnsOf({ rows, more = '' }: Table): Map<string, 'integer' | 'text'> {
  const { columns, byKey } = rows.shape
  const isWhole = (key: string, kind = byKey.get(key)?.kind ?? ''): boolean =>
    whole.has(kind) && !(kind === 'bigInteger' && /id$/i.test(key))
  return new Map([
    ...columns.map(key => [key.toLowerCase(), isWhole(key) ? 'integer' : 'text'] as const),
    ...more.split(' ').filter(Boolean).map(name => [name.replace('#', ''), name.endsWith('#') ? 'integer' : 'text'] as const),
  ])
}

export const words = (list = ''): string[] => list.split(' ').filter(Boolean)

/** Makes the table, or adds what it lacks to the columns that are `known` of it. */
export function makeTable(name: string, table: Table, known?: readonly string[]): Sql[] {
  const columns = [...columnsOf(table)]
  if (known)
    return columns.flatMap(([column, type]) =>
      known.includes(column) ? [] : new Sql(`alter table ${name} add column ${column} ${type}`),
    )
  const key = words(table.key)
  const defined = columns.map(([column, type]) => `${column} ${type}${key.includes(column) ? ' not null' : ''}`)
  const once = key.map(column => (column === table.day ? `(${column} + ${halfDay}) / ${2 * halfDay}` : column))
  return [
    new Sql(`create table if not exists ${name}(${defined.join(', ')}, primary key(${key.join()}))`),
    ...(table.day ? [new Sql(`create unique index if not exists ${name}_once on ${name}(${once.join()})`)] : []),
  ]
}
