import type { Area } from '../data.ts'

const everyone = ''

/** The side menu: its groups, and in each the screens by their ids. Those after a role are for that role only. */
const menus: Record<string, Record<string, Record<string, string>>> = {
  'My Day': {
    [everyone]: {
      'Call Manager': 'OF001',
      'Hospital Calls': 'HCM000001',
      'Stockist Calls': 'STCM001',
      Attendance: 'OF003',
    },
    TSR: { 'Trade Day Plan': 'OF601' },
    ABM: { 'My Team Calls': 'OF0039', 'Trade Day Plan': 'OF601' },
  },
  Planning: {
    [everyone]: {
      'Call Planner': 'OF002',
      'Weekly Planner': 'WF002',
      'Doctor Groups': 'HOS10001',
      'Chemist Groups': 'HOS10002',
      'Groups by Weekday': 'WGP001',
    },
    MR: { 'Plan a Campaign': 'OF0018', Campaigns: 'OF0019' },
    TSR: { 'Trade Planner': 'OF602' },
    ABM: { 'Approve Campaigns': 'OF0021', 'Trade Planner': 'OF602' },
  },
  'E-Detailing': {
    [everyone]: {
      Presentations: 'OF0035',
      'Show to a Doctor': 'OF0020',
      'Content Download': 'OF0011',
      Brands: 'BRAND100',
    },
  },
  Orders: {
    [everyone]: {
      'Order Taking': 'DCR100',
      'Dealer Map': 'OF6325',
      'Price List': 'OF600',
      'Order Summary': 'OF052',
      'Secondary Sales': 'SRI001',
      'Secondary Invoices': '0F0420',
      'Primary Invoices': '0F0421',
      'POB Entry': '149922',
    },
    ABM: { 'Approve Orders': 'FMCG0046', 'Accept Orders': 'OF054' },
    TSR: {
      'Delivery Status': 'ORD001',
      'Shortest Route': 'FMCGDRP01',
      'Order Status': 'KWE1001',
      'Stockist Orders': 'menu007007',
    },
  },
  Customers: {
    [everyone]: {
      'New Doctor': 'OF420',
      Doctors: 'OF0036',
      Chemists: 'OF0037',
      'New Hospital': '2425',
      'Hospital Routes': 'HOS10003',
      Retailers: '0F053',
      Dealers: '0F03777',
      'Customer Map': 'OF0022',
      'Tag a Location': 'CUSLTR1',
      'Customer Questions': 'OF0017',
    },
  },
  'Doctor Programme': {
    MR: {
      'Doctor Profiles': '0F04205',
      'Change a Profile': '149921',
      'New Programme Doctor': 'PLVCUS',
      'New Programme Hospital': 'PLVHOS',
      'Programme Calls': 'PLVCUSCALL',
    },
  },
  'Trade Partners': {
    TSR: {
      'New Wholesaler': 'OWSEL0001',
      Wholesalers: 'OWSEL0002',
      'Wholesaler Invoices': 'OWSEL0004',
      'New Retailer': 'ORE0001',
      'Registered Retailers': 'ORE0002',
      'Retailer Bills': 'ORE0003',
      'Tag a Retailer': 'RETLTR1',
      'Tag a Stockist': 'STLOCTAG',
      'Trade Customers': '0F054',
      'Retailer Report': 'KWE1002',
    },
  },
  'My Claims': {
    [everyone]: { Expenses: 'OF0004', 'Leave Apply': 'OF0006', 'Samples and Inputs': 'OF0009' },
    ABM: { 'Approve Leaves': 'OF0013', 'Cancelled Leaves': 'OF0012' },
  },
  Reports: {
    [everyone]: {
      'All Reports': 'OF0030',
      'Daily Call Report': 'OF9140',
      'Visit Frequency': 'OF0010',
      'Doctor Calls': 'OF0007',
      'Sales Targets': 'OF0015',
      'Sales by Month': 'OF9139',
      Coverage: 'SFAD003',
      'MVD Coverage': 'SFAD004',
      'Brand Detailing': 'SFA50038',
      'Order Details': '0F2728',
      'Expense Report': 'MK0030',
      'Sales Dashboard': 'LOK001',
    },
    ABM: { 'Send Attendance': 'MK0031', 'Joint Calls': 'OJCC01', 'Coverage by ID': 'CL0001' },
    TSR: {
      'Retailer Invoices': 'ORE0004',
      'Customer Report': 'menu054',
      'Dealer Report': 'menu055',
      'Hospital Report': '0F0271993',
    },
  },
  Tools: {
    [everyone]: {
      Synchronize: 'SYNC003',
      'Send Pictures': 'OWSEL0003',
      Activities: 'OM001',
      'New Activity': 'OM002',
      Invitations: 'OM003',
      Quiz: 'QUIZ001',
      Downloads: '0F390989',
      'Sync Lock': 'OF1000',
      'Change Password': 'LANDING',
      'Log Out': 'LOGIN',
    },
  },
}

export const rows: Area = () => ({
  fw_mobile_menu: Object.entries(menus).flatMap(([group, byRole], g) => {
    const groupId = `M${g + 1}`
    const order = (g + 1) * 100
    const items = Object.entries(byRole)
      .flatMap(([role, screens]) =>
        Object.entries(screens).map(([menuName, serviceID]) => ({ role, serviceID, menuName })),
      )
      .map(({ role, serviceID, menuName }, i, all) => ({
        // A screen may stand there for several roles.
        menuID: `${groupId}-${serviceID}${all.slice(0, i).some(other => other.serviceID === serviceID) ? `-${role}` : ''}`,
        parentID: groupId,
        menuName,
        serviceID,
        roleId: role || undefined,
        displayOrder: String(order + i + 1),
      }))
    return [{ menuID: groupId, menuName: group, displayOrder: String(order) }, ...items]
  }),
})
