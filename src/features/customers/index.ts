import type { Feature } from '../../shell/features.ts'
import type { GroupedParty } from './screens/customer-grouping-screen.ts'

const customerMaster = async (online: boolean) =>
  new (await import('./screens/customer-master-screen.ts')).CustomerMasterScreen(online)
const grouping = async (type: GroupedParty) =>
  new (await import('./screens/customer-grouping-screen.ts')).CustomerGroupingScreen(type)
const hospitals = () => import('./screens/hospital-master-screen.ts')
const chemists = () => import('./screens/chemist-lists.ts')
const profiles = () => import('./screens/doctor-profile-lists.ts')
const programme = () => import('./screens/programme-masters.ts')
const reports = () => import('./screens/party-report-screen.ts')

export const feature: Feature = {
  screens: {
    OF420: () => customerMaster(false),
    menu000: () => customerMaster(true),
    'OF0036*': async () => new (await import('./screens/customer-master-list.ts')).CustomerMasterListScreen(),
    'HOS10001*': () => grouping('Customer'),
    'HOS10002*': () => grouping('Chemist'),
    'HOS10003*': () => grouping('Hospital'),
    '0F04205*': async () => new (await profiles()).DoctorProfileListScreen(),
    '149921*': async () => new (await profiles()).ProfileCustomerListScreen(),
    '2425*': async () => new (await hospitals()).HospitalMasterScreen(),
    'OF0040*': async () => new (await hospitals()).HospitalMasterOnlineScreen(),
    'OF0037*': async () => new (await chemists()).ChemistMasterListScreen(),
    'OF0038*': async () => new (await chemists()).ChemistListScreen(),
    'PLVCUS*': async () => new (await programme()).ProgrammeCustomerMasterScreen(),
    'PLVHOS*': async () => new (await programme()).ProgrammeHospitalMasterScreen(),
    'menu054*': async () => (await reports()).newCustomerReport(),
    'menu055*': async () => (await reports()).newDealerReport(),
    '0F0271993': async () => (await reports()).newHospitalReport(),
    'PLVCUSCALL*': async () => new (await import('./screens/programme-lists.ts')).ProgrammeCustomerCallListScreen(),
  },
  services: {
    CALL_MANAGER: async () => ({
      'GET_HOSPITAL_ADDRESS_DETAILS*': (await import('./services/hospital-address.ts')).getHospitalAddress,
      ...(await import('./services/masters.ts')).customerMasterLists,
      ...(await import('./services/party-reports.ts')).dealerSearch,
    }),
    COMMON: async () => (await import('./services/grouping.ts')).groupingServices,
    CRM: async () => (await import('./services/masters.ts')).customerSaves,
    CUSTOMER_PROGRAMME: async () => (await import('./services/programmes.ts')).programmeServices,
    'FMCG*': async () => {
      const { partyReports, partyReportsForOtherCallers } = await import('./services/party-reports.ts')
      return { ...partyReports, ...partyReportsForOtherCallers }
    },
    'HOSPITAL_DATA*': async () => (await import('./services/masters.ts')).hospitalSaves,
    'HOSPITAL_MASTER*': async () => (await import('./services/masters.ts')).hospitalLists,
  },
}
