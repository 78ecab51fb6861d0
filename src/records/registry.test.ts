import { expect, test } from 'vitest'
import { loadRecords } from './index.ts'
import { createBean, createByClassName } from './registry.ts'

/** What servers send, by package. */
const served = `
  common.calendar.data Event EventAgenda EventAttachment EventAttendees
  common.contact.data Contact EmailAddress Phone PostalAddress WebSite
  common.osp.data Branch BranchDivisionMap BranchOperationUnits City Company CompanyAddress CompanyContact
    CompanyDepartment CompanyDivision CompanySection Country Currency District Location OSPCommonData Region State
    StateCountry
  common.webservicesdata Location
  erp.hr.data AttendanceApproval CalendarHoliday Designation DesignationHierarchy Employee EmployeeAdditionData
    EmployeeArcMap EmployeeAttendance EmployeeBranch EmployeeCalendarData EmployeeDesignation EmployeeDivision
    EmployeeHierarchy EmployeeHobbies EmployeeRole LeaveBalance LeaveCountDetails LeaveEligibility LeaveTransaction
    LocationCalender Role RoleAcl RoleHierarchy RoleServices SecUserSessionData WeekendHoliday
  erp.mm.data ItemMaster ItemMasterAllocation ItemMasterCycleTransactionDetails ItemMasterDispatch ItemMasterDispatchExt
    ItemTransaction ItemTransactionExt
  erp.sales.data ApprovalData ApprovalRequiredDetails CustomerBankAccountDetails DealerBranch DealerContact
    DealerContactInfo DealerCustomerMap DealerCustomerMapAUD DealerDetail DealerSubDealerMap InventoryStockItem
    InventoryStockMaster InventoryTransferHistory InvoiceBatchItem InvoiceGenerationData InvoiceItem InvoiceMaster
    InvoicePayment InvoiceSequence InvoiceStatus MarginMaster PreferredCustomerMarginData ProductTaxGroupMap
    ProductWiseSalesData PurchaseOrderConfirmationFileDetails PurchaseOrderItem PurchaseOrderMaster ReplishmentMaster
    ReplishmentReportData SaleOrderStatus SalesOrderItem SalesOrderMaster SalesReturnBatchItem SalesReturnData
    SalesReturnMaster SalesTarget SalesTerritory SalesTerritoryProcessHqMapping SchemeClaimData SecondarySales
    SecondarySalesFileDetails SecondarySalesHistoryMaintains SecondarySalesInvoiceData SecondarySalesMaster ShortageItem
    ShortageMaster ShortageReturnBatchItem StockistMasterData StockistMasterStatus StockistSalesData
    StockistSalesTerritoryMap StockistSubstockistMap StockistWiseProduct TaxGroup TaxGroupMap
  framework.foundation.data ApplicationScreenFactoryData CustomScreenConfig ListValue ListValueAUD MenuDetail
    SubMenuDetail SystemParameterData
  framework.menu.data MenuData MobileMenu ProductInfoData SubMenuData
  framework.mobile.data CommonSyncData MobileAppVersion MobileSetupScript NotificationData NotificationMessage
    SyncDeleteLog SyncDetails UserAppVersion UserDevice UserSyncExceptionHistory UserSyncLog
  framework.security.data ClearData LoginData SecAclData SecAclService SecUserAcl ServiceData ServiceDefinition
    ServiceInput ServiceInputData ServiceOutput ServiceOutputData ServiceRegistration User UserDetail UserSecurity
    UserService UserSession
  kwe.migration.data Customer
  sfa.call.data CallMonthlySummary CallPlanDetail CallPlannerCriteria CoverageDetail
  sfa.callmanager.data BrandActivityOutCome CallAttendance CallManagerApprovalData CallManagerData CallTarget
    DayWiseSyncDetails DetailingCalllog Rcpa RcpaCompetitorDetails RcpaDetail RcpaOwnCompetitorDetails
  sfa.callmanager.data.data DealerContactPersonDetailsData
  sfa.callplanning.data CallPlannerLockData CallPlanningLockConfig CallPlanningMappingData CustomerGroupingData
    CustomerGroupMapping
  sfa.campaign.data CampActivityDetails CampaignApproval CampaignManagementMaintenance
  sfa.common.data AddressDetail Broadcasting BroadcastViewDetails CustomerWisePotentialData DownloadHistory FollowUpData
    HeadQuaterStationMap HospitalBedDetailsData HospitalMasterData LandingScreenDetails LockApprovalDetailsData
    MasterDataDetails MasterUploadData OfflineTableStructureData StationMapping SyncLockApproval
  sfa.cqm.data CqmAnswerDetails CqmData
  sfa.crm.data AccountManager AccountManagerCategoryMap AccountManagerData AccountManagerMapping AccountManagerRelation
    CityClassMap ContentFeedback ContentTrp CouponMaster CustAccMrgMap Customer CustomerAcccountManagerMap
    CustomerAnniversary CustomerAvailableTime CustomerBrandPref CustomerClassification CustomerCompany CustomerContact
    CustomerContactPerson CustomerEducation CustomerHospitalMap CustomerImageMap CustomerProductPref CustomerQuadrant
    CustomerSegment CustomerTag CustomerTagging DealerAcmMap DealerStockistMap PostalAddressData RAFMasterData
    UserSmsManagerData WholesalerBonusMaster WholesalerCouponDetail WholesalerCouponMaster WholesalerCouponPointsDetail
    WholeSalerInvoiceDetails WholeSalerInvoiceReedemPoint WholesalerMonthlyBonusDetail WholesalerProviderPointDetails
    WholeSalerReedemDetails WholesellerMaster WholesellerStockistMap
  sfa.crm.data.data AcmCouponMap
  sfa.expense.data DailyExpenseClaimData DailyExpenseDocumentsData DailyExpenseItemData DailyExpenseMasterData
    ExpeneMonthlyGridData ExpenseAmountChangeHistory ExpenseApproval ExpenseClaimsHOData ExpenseCostDetails
    ExpenseCostDetailsExt ExpenseDailyClaimTADetails ExpenseHeaders ExpenseMonthMapData ExpenseTAParameter
  sfa.expense.data.data HQDistanceMappingdata
  sfa.hr.data EmployeeDetail
  sfa.mom.data ActivityBGProcessData ActivityChat ActivityChatMessage Agenda EventActivity EventActivityFollowers
    EventActivityStatus EventFollowUp MeetingCreation MomPlanner
  sfa.osp.data EmployeeTerritoryMap HeadQuarters Territory TerritoryHierarchy TerritoryLocation TerritoryNode
  sfa.product.data BasePrice BrandDetailsData BrandDivisionMapData BrandSchemeMap BrandTransactionData Competitor
    CompetitorBrand CompetitorBrandMap ContentTrp CoPromotionBrandDivMap Detailing DetailingContent DetailingIcon
    DetailingRelatedInfo DistributorSchemeMap EDetailingDownloadHistory IntrestedProductData MoleculeData
    PersonalOrderBookingData PobProductDetails Product ProductBom ProductBundle ProductCustomerModificationPrice
    ProductDescription ProductGroup ProductGroupMap ProductInfo ProductPriceMap ProductPriceMapExt ProductScheme
    ProductSchemeMap ProductSegment ProductSubSchemes SchemeRegionMap ShortExpireData SpecialityBrandMapData TherapyData
  sfa.report.data AttendanceReportData BrandExposureData CallCoverageData ChartViewData ColumnDetails
    CoverageAnalysisData CoverageAnalysisReportData CoverageData CoverageReportData CustomerAreaGrouping
    CustomerEmployeeMap EmployeeChartDetails ExcelExportRoleDetails FrequencyVisitReport HeaderListData JccDataRecord
    MobilityReports RCPAReportBrandDetailData ReportData RsmandAsmJccAnalysis SalesAnalysisReportData
    SpecialityCoverageData SpecialityCoverageReportData SpecialityDetails
  sfa.survey.data JCCInput SurveyAnswer SurveyDetail SurveyDoctorAnswer SurveyQuestion SurveyQuestionCount SurveyRank
    SurveySubQuestion SurveyTarget SurveyTransactionData
  sfa.tax.data BasePriceMasterData TaxMaster TaxRegionalMap
`

test('every class that servers send makes its record, and twins of one name stay apart', async () => {
  const make = await loadRecords()
  const twins: Record<string, string> = { AddressDetail: 'AddressCard', AcmCouponMap: 'AcmCouponDispatch' }
  const missing: string[] = []
  let folder = ''
  for (const word of served.trim().split(/\s+/)) {
    if (word.includes('.')) folder = word
    else if (make(`zentro.${folder}.${word}`)?.constructor.name !== (twins[word] ?? word)) missing.push(word)
  }
  expect(missing).toEqual([])
})

const placed = 'place latitude longitude accountManagerCode stockistTypeCode distance'

test.each([
  ['zentro.sfa.survey.data.SurveyTransactionData.SurveyTransactionData', 'SurveyTransactionData'],
  ['zentro.sfa.common.data.stationmapping', 'StationMapping'],
  ['ZENTRO.SFA.CQM.DATA.CQMDATA.CQMDATA', 'CqmData'],
  ['zentro.erp.sales.data.StockistMasterData.StockistMasterData', 'StockistMasterData', placed],
  ['zentro.sfa.crm.data.customer', undefined],
  ['Customer', undefined],
  ['', undefined],
])('the class name %s makes %s', (name, made, added = 'versionNo') => {
  const record = createByClassName(name)
  expect(record?.constructor.name).toBe(made)
  if (record) expect(record.columnList.join(' ')).toMatch(new RegExp(`${added}$`))
})

test.each([
  ['', 'USER', 'User'],
  ['HR', 'user', undefined],
  ['', 'SYSTEM_PARAMETER_BEAN', 'SystemParameterData'],
  ['HR', 'system_parameter_bean', undefined],
  ['FMCG', 'system_parameter_bean', 'SystemParameterData'],
  ['fmcg', 'PRODUCT_BUNDLE', undefined],
  ['CALL_MANAGER', 'CALL_MANAGER_BEAN', 'CallManagerData', 'latitude longitude reason'],
  ['dcr_order', 'CALL_MANAGER_BEAN', 'CallManagerData', 'groupType latitude longitude location'],
  ['FMCG', 'CALL_MANAGER_BEAN', 'CallManagerData'],
  ['RETAILER', 'STOCKIST_MASTER_DATA', 'StockistMasterDataExt'],
  ['SYNC', 'stockist_master_data', 'StockistMasterData', placed],
  ['DCR_ORDER', 'STOCKIST_MASTER_DATA', 'StockistMasterData'],
  ['SYNC', 'ITEM_TRANSACTION', 'ItemTransaction'],
  ['CALL_MANAGER', 'ITEM_TRANSACTION', 'ItemTransactionExt'],
  ['CAMP', 'CAMP_ACTIVITY_DATA', 'CampActivityDetailsExt'],
])('module "%s" makes for %s a %s', (module, id, made, added = 'versionNo') => {
  const record = createBean({ module }, id)
  expect(record?.constructor.name).toBe(made)
  if (record) expect(record.columnList.join(' ')).toMatch(new RegExp(`${added}$`))
  if (record) expect(createBean({ module }, id)).not.toBe(record)
})
