// biome-ignore-all format: one table to a line
import type { RecordClass } from '../src/framework/record.ts'
import * as r from '../src/records/all.ts'

/** One table of the phones, which the server has too. */
export interface Table {
  /** The class of its rows; their columns are the class's. */
  rows: RecordClass
  /** The columns that name a row. */
  key: string
  /** The column of the key that is a day: phones in other time zones store it as other moments. */
  day?: string
  /** Further columns by which it is searched; a comma joins those that make one index. */
  index?: string
  /** The upload group in which phones send what they changed; without one they only receive the table. */
  group?: string
  /** Columns that the class lacks; "#" marks a whole number or a date. */
  more?: string
  /** The column that holds the user id, where everyone only gets rows of their own. */
  owner?: string
  /** The columns that the firm's answer fills, first its day or number. Phones that haven't heard of it don't take it back. */
  answer?: string
  /** A phone's rows stay when the server sends others of the same key. */
  keep?: true
  /** For what phones ask of the server each time; they don't get the table. */
  serverOnly?: true
}

const table = (rows: RecordClass, key: string, index = '', rest: Partial<Table> = {}): Table =>
  ({ rows, key, index, ...rest })

function sent<K extends string>(group: string, tables: Record<K, Table>): Record<K, Table> {
  for (const entry of Object.values<Table>(tables)) entry.group = group
  return tables
}

/** Every table of the phones, in the order of a download. A new one is one line here. */
export const tables = {
  fw_sync_details: table(r.SyncDetails, 'name', '', { keep: true }),
  fw_sync_delete_log: table(r.SyncDeleteLog, 'id', 'tablename uniqueidvalue'),
  fw_user_sync_exception_history: table(r.UserSyncExceptionHistory, 'id', '', { owner: 'userid' }),
  fw_system_parameter: table(r.SystemParameterData, 'id'),
  fw_list_value: table(r.ListValue, 'id', 'domain code'),
  fw_mobile_menu: table(r.MobileMenu, 'menuid'),
  fw_mobile_app_version: table(r.MobileAppVersion, 'id'),
  fw_user_device: table(r.UserDevice, 'id', 'userid', { owner: 'userid' }),
  sec_user: table(r.User, 'userid', 'employeeid'),
  sec_user_security: table(r.UserSecurity, 'userid', '', { owner: 'userid' }),

  osp_country: table(r.Country, 'countrycode'),
  osp_state: table(r.State, 'statecode'),
  osp_district: table(r.District, 'districtcode'),
  osp_company: table(r.Company, 'companycode'),
  osp_company_division: table(r.CompanyDivision, 'divisioncode'),
  osp_headquarter: table(r.HeadQuarters, 'hqcode'),
  osp_headquater_station_map: table(r.HeadQuaterStationMap, 'id', 'hqcode'),
  hr_employee: table(r.Employee, 'employeecode'),
  hr_role: table(r.Role, 'rolecode'),
  hr_employee_role: table(r.EmployeeRole, 'id', 'employeeid'),
  hr_employee_division: table(r.EmployeeDivision, 'id', 'employeeid'),
  hr_calender: table(r.LocationCalender, 'id', 'calendercode'),
  hr_calender_holiday: table(r.CalendarHoliday, 'id', 'calendercode'),

  sfa_account_manager: table(r.AccountManager, 'accountmanagercode'),
  sfa_account_manager_relation: table(r.AccountManagerRelation, 'id', 'accountmanagercode parentacmcode'),
  sfa_employee_accmgr_map: table(r.AccountManagerMapping, 'id', 'employeecode accountmanagercode'),
  sfa_station_mapping: table(r.StationMapping, 'id', 'hqcode groupcode'),
  sfa_hq_distance_mapping: table(r.HQDistanceMappingdata, 'id', 'hqcode groupcode'),

  sfa_product: table(r.Product, 'productcode', 'bundlecode'),
  sfa_product_bundle: table(r.ProductBundle, 'bundlecode'),
  sfa_product_description: table(r.ProductDescription, 'descid', 'productcode'),
  sfa_product_group: table(r.ProductGroup, 'groupid'),
  sfa_product_group_map: table(r.ProductGroupMap, 'groupmapid', 'productcode groupid'),
  sfa_therapy_detail: table(r.TherapyData, 'therapycode'),
  sfa_molecule_detail: table(r.MoleculeData, 'moleculecode'),
  sfa_brand_division_map_data: table(r.BrandDivisionMapData, 'id', 'productcode divisioncode'),
  sfa_copromote_brand_division_map: table(r.CoPromotionBrandDivMap, 'id', 'brandcode divisioncode'),
  sfa_speciality_brand_map: table(r.SpecialityBrandMapData, 'id', 'specialitycode bundlecode'),
  sfa_customer_brand_mapping_data: table(r.CustomerBrandMappingData, 'id', 'customercode'),
  sfa_competitor_brand: table(r.CompetitorBrand, 'id', 'ourbrandcode'),
  sfa_customer_wise_potential: table(r.CustomerWisePotentialData, 'id', 'customercode'),
  sfa_detailing: table(r.Detailing, 'id', 'detailingcode'),
  sfa_detailing_icon: table(r.DetailingIcon, 'id', 'detailingcode'),
  sfa_detailing_content: table(r.DetailingContent, 'id', 'detailingcode'),

  sfa_base_price: table(r.BasePrice, 'id', 'productcode'),
  sfa_base_price_master: table(r.BasePriceMasterData, 'id', 'productcode partycode'),
  sfa_product_price_mapping: table(r.ProductPriceMap, 'id', 'productcode'),
  sfa_product_scheme: table(r.ProductScheme, 'schemeid'),
  sfa_product_scheme_map: table(r.ProductSchemeMap, 'id', 'productcode schemecode'),
  sfa_brand_scheme_map: table(r.BrandSchemeMap, 'id', 'brandcode schemecode'),
  sfa_scheme_region_map: table(r.SchemeRegionMap, 'id', 'schemeid'),
  sfa_product_sub_scheme: table(r.ProductSubSchemes, 'id', 'schemeid productcode'),
  sfa_customer_margin_master: table(r.MarginMaster, 'id'),
  sfa_preferred_customer_margin: table(r.PreferredCustomerMarginData, 'id', 'partycode'),
  sfa_tax_master: table(r.TaxMaster, 'taxcode'),
  sfa_tax_group: table(r.TaxGroup, 'groupid'),
  sfa_tax_group_map: table(r.TaxGroupMap, 'id', 'groupid'),
  sfa_product_tax_group_map: table(r.ProductTaxGroupMap, 'id', 'productcode groupcode'),

  sfa_call_target: table(r.CallTarget, 'id', 'customercode'),
  sfa_callplanning_lock_config: table(r.CallPlanningLockConfig, 'id'),
  sfa_mm_item_master: table(r.ItemMaster, 'itemcode'),
  sfa_survey_detail: table(r.SurveyDetail, 'surveyid'),
  sfa_survey_question: table(r.SurveyQuestion, 'surveyquestionid', 'surveyid'),
  sfa_survey_sub_question: table(r.SurveySubQuestion, 'subquestionid', 'surveyquestionid'),
  sfa_survey_answer: table(r.SurveyAnswer, 'surveyanswerid', 'surveyquestionid'),
  sfa_survey_target: table(r.SurveyTarget, 'surveytargetid', 'surveyid'),
  sfa_expense_cost: table(r.ExpenseCostDetails, 'id', 'rolecode'),
  sfa_expense_headers: table(r.ExpenseHeaders, 'expensecode'),
  sfa_expense_ta_calc: table(r.ExpenseTAParameter, 'id', 'rolecode'),
  sfa_cqm_answer_details: table(r.CqmAnswerDetails, 'answerid', 'questionid'),

  sfa_attendance_lock_approval: table(r.AttendanceApproval, 'id', 'requestorcode'),
  sfa_call_planner_lock_approval: table(r.CallPlannerLockData, 'id', 'requestorcode'),
  sfa_expense_approval_data: table(r.ExpenseApproval, 'id', 'claimbatchid'),
  sfa_camp_master: table(r.CampaignManagementMaintenance, 'id', 'campcode'),

  server_activity: table(r.EventActivity, 'caseid', 'assignto', { serverOnly: true }),
  server_activity_follower: table(r.EventActivityFollowers, 'id', 'caseid followercode', { serverOnly: true }),
  server_activity_message: table(r.ActivityChatMessage, 'id', 'chatid', { serverOnly: true }),
  server_payment: table(r.InvoicePayment, 'paymentid invoicenumber', '', { serverOnly: true }),
  server_invitation: table(r.EventAttendees, 'attendeeid', 'attendeecode', { serverOnly: true }),

  ...sent('MASTER_SYNC_UPLOAD', {
    osp_city: table(r.City, 'citycode'),
    osp_location: table(r.Location, 'areacode'),
    cm_postal_address: table(r.PostalAddress, 'id', 'addressownerid'),
    cm_phone: table(r.Phone, 'id', 'addressownerid'),
    cm_email_address: table(r.EmailAddress, 'id', 'addressownerid'),
    sfa_customer: table(r.Customer, 'customercode'),
    sfa_customer_anniversary: table(r.CustomerAnniversary, 'id', 'customercode'),
    sfa_customer_available_time: table(r.CustomerAvailableTime, 'id', 'customercode'),
    sfa_customer_contact: table(r.CustomerContact, 'id', 'customercode'),
    sfa_customer_education: table(r.CustomerEducation, 'id', 'customercode'),
    sfa_customer_brand_pref: table(r.CustomerBrandPref, 'id', 'customercode'),
    sfa_customer_hospital_map: table(r.CustomerHospitalMap, 'id', 'customercode hospitalcode'),
    sfa_cust_acctmgr_map: table(r.CustomerAcccountManagerMap, 'id', 'customercode accountmanagercode'),
    sfa_hospital_bed_details: table(r.HospitalBedDetailsData, 'id', 'hospitalcode'),
    sfa_hospital_master: table(r.HospitalMasterData, 'hospitalid'),
    sfa_dealer_detail: table(r.DealerDetail, 'dealercode', '', { answer: 'versionno' }),
    sfa_dealer_customer_map: table(r.DealerCustomerMap, 'id', 'dealercode customercode accountmanagercode'),
    sfa_dealer_sub_dealer_map: table(r.DealerSubDealerMap, 'id', 'dealercode subdealercode'),
    sfa_dealer_stockist_map: table(r.DealerStockistMap, 'id', 'dealercode stockistcode accountmanagercode'),
    sfa_dealer_deciding_history_change: table(r.DealerDecidingHistoryChange, 'id', 'dealercode'),
    sfa_dealer_contact_person_details: table(r.DealerContactPersonDetailsData, 'id', 'dealercode'),
    sfa_dealer_favourite_product_details: table(r.DealerFavouriteProductDetails, 'id', 'dealercode'),
    sfa_stockist_master_data: table(r.StockistMasterData, 'stockistcode'),
    sfa_stockist_sub_stockist_map: table(r.StockistSubstockistMap, 'id', 'stockistcode substockistcode'),
    sfa_wholeseller_master: table(r.WholesellerMaster, 'wholesellerid', '', { answer: 'versionno' }),
    sfa_wholeseller_stockist_map: table(r.WholesellerStockistMap, 'id', 'wholesellerid'),
    sfa_whole_saler_invoice_details: table(r.WholeSalerInvoiceDetails, 'id', 'wholesalercode'),
    sfa_cqm_details: table(r.CqmData, 'questionid', 'customercode'),
  }),

  ...sent('HR_SYNC_UPLOAD', {
    hr_employee_attendance: table(r.EmployeeAttendance, 'employeecode workdate', '', { day: 'workdate' }),
    hr_leave_transaction: table(r.LeaveTransaction, 'leavetxnid', 'employeecode', { answer: 'approvedon approvedby previousapprovestatus status remarks' }),
    hr_leave_balance: table(r.LeaveBalance, 'id', 'employeecode'),
  }),

  ...sent('CALL_MANAGER_SYNC_UPLOAD', {
    cm_event: table(r.Event, 'eventid', 'startdate partycode accountmanagercode,startdate'),
    cm_event_attendees: table(r.EventAttendees, 'attendeeid', 'eventid attendeecode'),
    sfa_call_attendance: table(r.CallAttendance, 'id', 'eventid partycode calldate'),
    sfa_call_approval: table(r.CallManagerApprovalData, 'approvalid'),
    sfa_unlisted_customer_and_chemist: table(r.UnlistedCustomerAndChemistData, 'id', 'eventid'),
    sfa_detailing_calllog: table(r.DetailingCalllog, 'id', 'eventid partycode'),
    sfa_content_feedback: table(r.ContentFeedback, 'id', 'eventid'),
    sfa_content_trp: table(r.ContentTrp, 'id', 'eventid'),
    sfa_brand_activity_outcome: table(r.BrandActivityOutCome, 'id', 'eventid partycode'),
    sfa_followup_details: table(r.FollowUpData, 'id', 'eventid partycode'),
    sfa_pob_details: table(r.PersonalOrderBookingData, 'id', 'eventid'),
    sfa_short_expiry: table(r.ShortExpireData, 'id', 'eventid'),
    sfa_intrested_product_list_data: table(r.IntrestedProductData, 'id', 'eventid'),
    sfa_rcpa: table(r.Rcpa, 'rcpaid', 'eventid'),
    sfa_rcpa_detail: table(r.RcpaDetail, 'id', 'rcpaid'),
    sfa_rcpa_competitor_details: table(r.RcpaCompetitorDetails, 'id', 'rcpaid eventid'),
    sfa_rcpa_own_competitor_details: table(r.RcpaCompetitorDetails, 'id', 'rcpaid eventid'),
    sfa_purchase_order_master: table(r.PurchaseOrderMaster, 'orderid', 'eventid partycode', { more: 'productname productcode remarks declinereason invoicenumber invoicestatus deliverystatus' }),
    sfa_purchase_order_item: table(r.PurchaseOrderItem, 'itemid', 'orderid', { more: 'availablequantity#' }),
    sfa_purchase_order_confirmation_file_details: table(r.PurchaseOrderConfirmationFileDetails, 'fileid', 'orderid'),
    sfa_customer_image_map: table(r.CustomerImageMap, 'id', 'ownerid', { more: 'remarks' }),
    sfa_customer_modification_price: table(r.ProductCustomerModificationPrice, 'id', 'partycode productcode'),
    sfa_customer_support_order: table(r.PurchaseOrderMaster, 'orderid', 'partycode'),
    sfa_simple_app_datas: table(r.SimpleAppDatas, 'id', 'customercode'),
    sfa_stockist_stock_review: table(r.StockistStockReview, 'id', 'stockistcode'),
    sfa_invoice_payment: table(r.InvoicePayment, 'paymentid', 'stockistcode'),
  }),

  ...sent('CALL_PLANNING_SYNC_UPLOAD', {
    sfa_callplanner_status: table(r.CallPlanDetail, 'id', 'employeecode accountmanagercode'),
    sfa_callplanner_daywise: table(r.CallPlannerDayWise, 'id', 'accountmanagercode'),
    sfa_weekly_planner: table(r.WeeklyPlanner, 'id', 'accountmanagercode'),
    sfa_customer_grouping: table(r.CustomerGroupingData, 'id', 'groupid accountmanagercode'),
    sfa_customer_grouping_map: table(r.CustomerGroupMapping, 'id', 'groupid customercode'),
    sfa_camp_activity_details: table(r.CampActivityDetails, 'id', 'campcode'),
    sfa_camp_approval_status: table(r.CampaignApproval, 'id', 'campactid'),
  }),

  ...sent('ITEM_MASTER_SYNC_UPLOAD', {
    sfa_mm_item_transaction: table(r.ItemTransaction, 'id', 'eventid itemdispatchid customercode'),
    sfa_mm_item_master_dispatch: table(r.ItemMasterDispatch, 'itemdispatchid', 'itemcode employeeid'),
    sfa_mm_item_master_cycle_transactiion_details: table(r.ItemMasterCycleTransactionDetails, 'id', 'itemcode'),
  }),

  ...sent('SURVEY_SYNC_UPLOAD', {
    sfa_survey_doctor_answer: table(r.SurveyDoctorAnswer, 'id', 'eventid surveyid customercode'),
    sfa_survey_jccinput: table(r.JCCInput, 'id', 'eventid surveyid customercode'),
  }),

  ...sent('EXPENSE_SYNC_UPLOAD', {
    sfa_expense_dailyclaimsmaster_detail: table(r.DailyExpenseMasterData, 'claimid', 'employeecode claimdate'),
    sfa_expense_dailyclaimsitem_detail: table(r.DailyExpenseItemData, 'itemid', 'claimid'),
    sfa_expense_dailyclaimsmaster_document: table(r.DailyExpenseDocumentsData, 'id', 'claimid'),
    sfa_expense_dailyclaims_ta_detail: table(r.ExpenseDailyClaimTADetails, 'id', 'claimid'),
  }),
}

export type TableName = keyof typeof tables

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
