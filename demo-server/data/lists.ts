import type { Area } from '../data.ts'
import { specialities } from './parties.ts'

/** For lists whose codes say it all. */
const sameText = (codes: string): Record<string, [string, string]> =>
  Object.fromEntries(codes.split(',').map(code => [code, [code, code]]))

/**
 * Lists to choose from: a domain, and its codes with what the user reads, some with a data type. Many are looked up by the
 * code alone.
 */
const lists: Record<string, Record<string, string | [description: string, dataType: string]>> = {
  ACTIVITY_PRIORITY: { ACTIVITY_PRIORITY101: 'Urgent', ACTIVITY_PRIORITY102: 'Normal' },
  ACTIVITY_RESOLUTION: {
    ACTIVITY_RESOLUTION101: 'High',
    ACTIVITY_RESOLUTION102: 'Medium',
    ACTIVITY_RESOLUTION103: 'Low',
  },
  ACTIVITY_STATUS: { ACTIVITY_STATUS101: 'Open', ACTIVITY_STATUS102: 'In Progress', ACTIVITY_STATUS103: 'Closed' },
  ACTIVITY_TYPE: { ACTIVITY_TYPE101: 'Task' },
  ATTENDANCE_REMARKS_LIST_VALUE: { AR01: 'First Half', AR02: 'Second Half' },
  ATTENDANCE_TYPE: { AT01: 'Field Working Day', AT02: 'Meeting', AT03: 'Training', AT04: 'Transit' },
  BED_TYPE: { BDGEN: 'General Ward', BDICU: 'Intensive Care', BDPRI: 'Private Room' },
  CALL_PLANNER_PLAN_TYPES: { PLAN001: 'Field Work', PLAN002: 'Meeting', PLAN003: 'Training' },
  // Representatives plan every working day before they send a month.
  CALL_PLAN_MONTHLY_PLAN_COUNT: { MPCOUNT: ['MR', 'true'] },
  CALL_TYPE: { CT01: 'Regular Call', CT02: 'Reminder Call', CT03: 'Phone Call' },
  // The highest cost of a campaign that one manager may approve, and two of them.
  CAMP_APPROVAL_TYPE: { '01': '10000', '02': '50000' },
  CHEMIST_REASON: { HR01: 'Shop closed', HR02: 'Owner away', HR03: 'Stock taking' },
  CHEMIST_TYPE: { CHOWN: 'Own', CHADJ: 'Adjacent' },
  CONTENT_FEEDBACK: {
    CF01: 'Prescribes already',
    CF02: 'Will try it',
    CF03: 'Wants more data',
    CF04: 'Not interested',
  },
  CUSTOMER_REASON: { CR01: 'Doctor on leave', CR02: 'Doctor busy', CR03: 'Clinic closed' },
  CUSTOMER_TYPE: { CYDOC: 'Doctor', CYKOL: 'Key Opinion Leader' },
  DEVIATION_REMARKS: { DV01: 'Doctor asked for another day', DV02: 'Route changed', DV03: 'Urgent call' },
  EDETAILING_BRAND_PROMOTION_CATAGORY_LIST: {
    EC01: 'Speciality Wise',
    EC02: 'Customer Brand',
    EC03: 'Focused Brand',
    EC04: 'Selected Brand',
  },
  EDETAILING_WELCOME_SCREEN: { EW01: 'Welcome' },
  exhead003: { ER01: 'Parking', ER02: 'Toll', ER03: 'Parking and toll' },
  EXPENSE_ROUND_TRIP: { ERT1: '4' },
  EXPENSE_STATION_MODE: { stmode001: 'HQ', stmode002: 'Ex-HQ', stmode003: 'Outstation' },
  EXPENSE_TRAVAL_MODE: { TM01: 'Two Wheeler', TM02: 'Car', TM03: 'Bus', TM04: 'Train' },
  FMCG_NORMAL_CALL_TYPE: {
    1: 'INTERESTED IN PRODUCT',
    2: 'NOT INTERESTED',
    3: 'CALL AGAIN LATER',
    4: 'SHOP CLOSED',
    5: 'PURCHASED PRODUCT',
  },
  FMCG_RETAILER_TYPES: {
    Chemist: 'New Chemists',
    RTPHA: 'Pharmacy',
    RTGRO: 'Grocery',
    RTSUP: 'Supermarket',
    RTCOS: 'Cosmetics',
    // Registered retailers are found by this type when somebody takes an order.
    Retailer: 'Registered',
  },
  FOLLOW_UP_DATA: { FU01: 'Send literature', FU02: 'Bring samples', FU03: 'Arrange a lecture', FU04: 'Call again' },
  GENDER: { GEF: 'Female', GEM: 'Male', GEO: 'Other' },
  // The roles below which the dashboards show nobody.
  HIERARCHY_SALES_EMP: { MR: 'MR,TSR' },
  HOSPITAL_CATEGORY: { HCMUL: 'Multi Speciality', HCSIN: 'Single Speciality' },
  HOSPITAL_SUB_CATEGORY: { HSTEA: 'Teaching', HSCOM: 'Community' },
  HOSPITAL_TYPE: { HTGOV: 'Government', HTPRI: 'Private', HTTRU: 'Trust' },
  LEAVE_TYPE: { lt001: 'Casual Leave', lt002: 'Sick Leave', lt003: 'Earned Leave' },
  LOCATION_REMARKS: { LR01: 'Doctor met elsewhere', LR02: 'Poor reception', LR03: 'Address has changed' },
  LR_EDITIABLE: { LRED: ['Receipt by LR number', 'false'] },
  MARITAL_STATUS: { MSMAR: 'Married', MSSIN: 'Single' },
  NEXT_FOLLOW_UP: { NF01: 'Next visit', NF02: 'Within a week', NF03: 'Within a month' },
  ORDER_SCREEN_ORDER_BY_SIZE: sameText('4 ml,5 g,10 g,50 g,100 g,200 g,500 g,1 kg'),
  ORDER_STATUS: { ORDER_STATUS0: 'Pending', ORDER_STATUS1: 'Approved', ORDER_STATUS2: 'Returned' },
  PAYMENT_MODE: { PAY1: 'Cash', PAY2: 'Cheque', PAY3: 'Bank Transfer' },
  PLAN002: { PM01: 'Cycle Meeting', PM02: 'Review with Manager', PM03: 'Stockist Meeting' },
  PLAN003: { PN01: 'Product Training', PN02: 'Sales Skills' },
  PLAN_TYPE: { PLAN: 'Planned', ALL: 'All' },
  PRACTISE_TYPE: { PTCLI: 'Clinic', PTHOS: 'Hospital', PTBOT: 'Clinic and Hospital' },
  PROGRAMME_ENGAGEMENT: { PEHIG: 'High', PEMED: 'Medium', PELOW: 'Low' },
  REQUEST_STATUS: { rts001: 'Pending', rts002: 'Approved', rts003: 'Cancel' },
  SAMPLE_REMARKS: { RMK001: 'Excess received', RMK002: 'Short received', RMK003: 'Damaged on the way' },
  // The columns of a stockist's statement, by what they show.
  SECONDARY_SALES_COLUMNS: sameText(
    'productName,openingQuantity,receipts,closingQuantity,salesQuantity,actualAvailableQty,price,closingValue,salesValue',
  ),
  SFA_ACTIVITY_TYPE: { AC01: 'Detailed', AC02: 'Reminded', AC03: 'Sampled' },
  SFA_OUT_COME: { OC01: 'Will prescribe', OC02: 'Needs time', OC03: 'Prefers another brand' },
  SPECIALITY: Object.fromEntries(specialities.map(({ code, name }) => [code, name])),
  STOCKIST_TYPE: { STDIS: 'Distributor', STSUP: 'Super Stockist' },
  SUB_SCHEME_TYPE: {
    schemeType1: 'Discount',
    schemeType2: 'Free Goods',
    schemeType3: 'Other Free Goods',
    schemeType4: 'Gift',
  },
  UNLISTED_CUSTOMER_TYPE: { UC01: 'Customer', UC02: 'Chemist' },
  WEEK_DAYS: {
    WD0: 'Sunday',
    WD1: 'Monday',
    WD2: 'Tuesday',
    WD3: 'Wednesday',
    WD4: 'Thursday',
    WD5: 'Friday',
    WD6: 'Saturday',
  },
  WEEK_PLANNER: { WK01: '1', WK02: '2', WK03: '3', WK04: '4', WK05: '5', WK06: '6' },
}

export const rows: Area = () => ({
  fw_list_value: [
    ...Object.entries(lists).flatMap(([domain, values]) =>
      Object.entries(values).map(([code, value], i) => {
        const [description, dataType] = [value].flat()
        return { domain, code, description, dataType, orderByValue: i + 1 }
      }),
    ),
    // On so many chemists may representatives call in a month without a plan.
    { domain: 'UNPLANNED_CALLS', code: 'CHEMIST_CALL_CHECK', description: 'MR', domainDescription: '60' },
  ],
})
