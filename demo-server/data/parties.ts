import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { address, areas, centreOf, place } from './places.ts'

export const specialities = table(
  'code name qualification',
  `
  SPCAR  Cardiology        DM
  SPDIA  Diabetology       MD
  SPGEN  General Medicine  MBBS
  SPPAE  Paediatrics       DCH
  SPORT  Orthopaedics      MS
  SPDER  Dermatology       MD`,
)

const firstNames =
  'Anil Kavita Suresh Leela Mohan Nisha Prakash Rekha Vijay Sunita Arun Geeta Harish Usha Deepak Radha Naveen Lata Rohan Maya'.split(
    ' ',
  )
const lastNames =
  'Mehta Kulkarni Reddy Joshi Menon Bhat Sharma Pillai Desai Verma Naidu Shetty Gupta Kamath Patil'.split(' ')

const territoryOf = (area: string): string => (area.startsWith('KSP') ? 'AM1' : 'AM2')
const visited = areas.slice(0, 10)

/** Six in each area, one of each speciality. */
export const doctors = visited.flatMap(({ code: area }, a) =>
  specialities.map((speciality, s) => {
    const n = a * specialities.length + s
    const name = `Dr ${firstNames[n % 20]} ${lastNames[(n + Math.floor(n / 20) * 4) % 15]}`
    return { code: `DR${String(n + 1).padStart(2, '0')}`, name, area, territory: territoryOf(area), speciality, n }
  }),
)

const chemistNames =
  'Shanti,Lotus,City,Sunrise,Care Plus,Green Cross,Anand,Star,Wellness,New Life,Ganga,Royal,Family,Apex,Janata,Sai,Metro,Noble,Krishna,Reliable,Durga,Prime,Sevak,Lakshmi,Om'.split(
    ',',
  )
export const chemists = chemistNames.map((name, n) => {
  const area = visited[n % 10]?.code ?? ''
  return {
    code: `CH${String(n + 1).padStart(2, '0')}`,
    name: `${name} Medicals`,
    area,
    territory: territoryOf(area),
    n,
  }
})

const dealerNames =
  'Bharat,Modern,Kaveri,Friends,Daily Needs,Mahalaxmi,Value,Corner,Nandi,Village,Fresh,Seva,Bazaar,Rainbow,Annapurna,Sagar,Market,Happy,Central,Gokul'.split(
    ',',
  )
const dealerTypes = ['RTGRO', 'RTSUP', 'RTCOS']
export const dealers = dealerNames.map((name, n) => ({
  code: `RT${String(n + 1).padStart(2, '0')}`,
  name: `${name} ${['Stores', 'Supermarket', 'Beauty Shop'][n % 3]}`,
  area: visited[n % 10]?.code ?? '',
  type: dealerTypes[n % 3],
  n,
}))

export const hospitals = table(
  'code area name beds type',
  `
  HO01  KSP1  Kesarpur General Hospital    220  Government
  HO02  KSP3  Lake View Heart Centre       60   Private
  HO03  KSP5  Asha Nursing Home            25   Private
  HO04  NLG1  Nilganga District Hospital   180  Government
  HO05  NLG3  Garden Children's Clinic     30   Private
  HO06  NLG5  College Road Ortho Hospital  45   Private`,
).map((hospital, n) => ({ ...hospital, territory: territoryOf(hospital.area), n }))

/** The super stockists supply the others. */
export const stockists = table(
  'code area type name contact',
  `
  SK01  KSP1  STDIS  Kesarpur Pharma Distributors  Ramesh Kini
  SK02  KSP2  STDIS  Old Market Agencies           Vinod Pai
  SK03  KSP4  STDIS  Mill Colony Traders           Farah Khan
  SK04  NLG1  STDIS  River Side Distributors       Joseph Dsouza
  SK05  NLG2  STDIS  Clock Tower Agencies          Sheela Rao
  SK06  NLG4  STDIS  New Colony Pharma             Manoj Jain
  SK07  KSP1  STSUP  Suvarna Super Stockists       Indira Hegde
  SK08  MHR1  STSUP  Vindhara Depot                Tarun Sen`,
)

const status = 'Active'
const two = (n: number): string => String(n % 100).padStart(2, '0')

export const rows: Area = today => ({
  sfa_customer: doctors.map(({ code, name, area, speciality, n }) => ({
    customerCode: code,
    customerName: name,
    gender: n % 2 ? 'Female' : 'Male',
    // A birthday or a wedding day in every week of the year.
    dateOfBirth: new Date(1958 + (n % 30), 0, 1 + Math.round((n % 30) * 12.17)),
    maritalStatus: 'Married',
    customerType: 'Doctor',
    customerCategory: ['A', 'B', 'C'][n % 3],
    qualification: speciality.qualification,
    registrationNo: `REG${41000 + n * 37}`,
    speciality: speciality.name,
    specialityCode: speciality.code,
    clinicName: `${name.split(' ').at(-1)} Clinic`,
    practiceType: 'Clinic',
    potential: 40 + (n % 5) * 15,
    status,
    // Somebody has still to find out where a few of them are.
    latitude: n % 20 === 7 ? undefined : place(area, n % 6).latitude,
    longitude: n % 20 === 7 ? undefined : place(area, n % 6).longitude,
    location: area,
  })),
  sfa_customer_anniversary: doctors.map(({ code, n }) => ({
    customerCode: code,
    typeOfAnniversary: 'Wedding',
    anniversaryDate: new Date(1988 + (n % 20), 0, 7 + Math.round((n % 30) * 12.17)),
  })),
  cm_phone: doctors.map(({ code, n }) => ({
    addressOwnerType: 'Customer',
    addressOwnerID: code,
    addressType: 'Office',
    phoneNo: `90000002${two(n)}`,
    status,
  })),
  cm_email_address: doctors.map(({ code }) => ({
    addressOwnerType: 'Customer',
    addressOwnerID: code,
    addressType: 'Office',
    emailID: `${code.toLowerCase()}@clinics.example.com`,
    status,
  })),
  cm_postal_address: [
    ...doctors.map(({ code, area, n }) => address('Customer', code, area, n % 6)),
    ...chemists.map(({ code, area, n }) => address('Chemist', code, area, 6 + (n % 5))),
    ...dealers.map(({ code, area, n }) => address('Chemist', code, area, 11 + (n % 5))),
    ...hospitals.map(({ code, area }) => address('Hospital', code, area, 16)),
    ...stockists.map(({ code, area, type }) => address('Stockist', code, area, type === 'STSUP' ? 18 : 17)),
  ],
  // The manager sees to the first doctor of each area, too.
  sfa_cust_acctmgr_map: doctors.flatMap(({ code, territory, n }) =>
    [territory, ...(n % 6 ? [] : ['AM3'])].map(accountManagerCode => ({
      customerCode: code,
      accountManagerCode,
      divisionCode: 'DIV1',
    })),
  ),
  sfa_call_target: doctors.flatMap(({ code, name, territory, speciality, n }) =>
    [territory, ...(n % 6 ? [] : ['AM3'])].map(accountmanagerCode => ({
      id: `TG-${accountmanagerCode}-${code}`,
      customercode: code,
      customerName: name,
      speciality: speciality.name,
      accountmanagerCode,
      divisionCode: 'DIV1',
      noOfVisitsPerMonth: accountmanagerCode === 'AM3' ? 1 : 3 + (n % 2),
    })),
  ),
  // A group for each area and what the representative visits there.
  sfa_customer_grouping: visited.map(({ code, name }) => ({
    groupID: `GR-${code}`,
    groupName: name,
    groupType: 'Customer',
    accountManagerCode: territoryOf(code),
    divisionCode: 'DIV1',
    hqStationCode: `ST-${code}`,
    stationType: 'stmode001',
    location: code,
    ...centreOf(code),
    status,
    approvalStatus: 'Approved',
  })),
  sfa_customer_grouping_map: [...doctors, ...hospitals].map(({ code, area }) => ({
    groupID: `GR-${area}`,
    customerCode: code,
    status,
  })),
  sfa_station_mapping: visited.map(({ code, town }) => ({
    hqcode: `HQ-${town}`,
    groupcode: `GR-${code}`,
    travelstation: 'stmode001',
    visitcount: 6,
  })),
  sfa_hq_distance_mapping: visited.map(({ code, town }) => ({ hqcode: `HQ-${town}`, groupcode: `GR-${code}` })),

  sfa_hospital_master: hospitals.map(({ code, area, name, beds, type }) => {
    const { town, latitude, longitude, area: quarter } = place(area, 16)
    return {
      hospitalId: code,
      hospitalName: name,
      hospitalType: type,
      totalNoOfBeds: +beds,
      place: town.name,
      cityCode: town.code,
      cityName: town.name,
      stateCode: town.state,
      locationCode: area,
      locationName: quarter.name,
      status,
      latitude,
      longitude,
    }
  }),
  sfa_customer_hospital_map: hospitals.flatMap(({ code, area, territory }) =>
    doctors
      .filter(doctor => doctor.area === area)
      .slice(0, 4)
      .map(doctor => ({ customerCode: doctor.code, hospitalCode: code, accountManagerCode: territory })),
  ),

  sfa_dealer_detail: [
    ...chemists.map(chemist => ({ ...chemist, type: 'RTPHA', category: 'CTPHA', at: 6 + (chemist.n % 5) })),
    ...dealers.map(dealer => ({ ...dealer, category: 'CTRET', at: 11 + (dealer.n % 5) })),
  ].map(({ code, name, area, type, category, at }) => ({
    dealerCode: code,
    dealerName: name,
    dealerType: type,
    category,
    place: place(area, at).town.name,
    latitude: place(area, at).latitude,
    longitude: place(area, at).longitude,
    status: 'Approved',
  })),
  sfa_dealer_customer_map: [
    ...chemists.flatMap(({ code, area, territory, n }) =>
      [n % 6, (n + 2) % 6].map(seat => ({
        dealerCode: code,
        customerCode: doctors.filter(doctor => doctor.area === area)[seat]?.code,
        accountmanagerCode: territory,
      })),
    ),
    ...dealers.map(({ code }) => ({ dealerCode: code, accountmanagerCode: 'AM4' })),
  ],
  sfa_dealer_contact_person_details: [...chemists, ...dealers].map(({ code, n }) => ({
    dealercode: code,
    contactpersoncode: `CP-${code}`,
    contactpersonname: `${firstNames[(n + 7) % 20]} ${lastNames[(n + 3) % 15]}`,
    contactpersonmobile: `90000003${two(n)}`,
  })),
  // Some dealers buy from a larger one.
  sfa_dealer_sub_dealer_map: dealers
    .slice(10, 14)
    .map(({ code }, i) => ({ dealerCode: dealers[i]?.code, subDealerCode: code })),

  sfa_stockist_master_data: stockists.map(({ code, area, type, name, contact }, n) => {
    const { town, latitude, longitude } = place(area, type === 'STSUP' ? 18 : 17)
    return {
      stockistCode: code,
      stockistName: name,
      stockistType: type,
      stockistCategory: type === 'STSUP' ? 'Super Stockist' : 'Distributor',
      contactPersonName: contact,
      contactPersonPhNumber: `90000004${two(n)}`,
      stockistPhNumber: `90000005${two(n)}`,
      hqCode: `HQ-${town.code === 'NLG' ? 'NLG' : 'KSP'}`,
      isCFormAvail: false,
      place: town.name,
      status,
      ...(n === 3 ? {} : { latitude, longitude }),
    }
  }),
  sfa_dealer_stockist_map: stockists.flatMap(({ code, area }) =>
    [area.startsWith('NLG') ? 'AM2' : 'AM1', 'AM4'].map(accountManagerCode => ({
      stockistCode: code,
      accountManagerCode,
    })),
  ),
  sfa_stockist_sub_stockist_map: stockists
    .filter(({ type }) => type === 'STDIS')
    .flatMap(({ code }) => ['SK07', 'SK08'].map(stockistCode => ({ stockistCode, subStockistCode: code }))),
  sfa_stockist_stock_review: stockists.map(({ code, name }, n) => ({
    id: `STOCK-${code}-${today.getFullYear()}${today.getMonth() + 1}`,
    stockistCode: code,
    stockistName: name,
    openingStock: 400 + n * 25,
    currentSales: 260 + n * 20,
    closeStock: 140 + n * 5,
    totalStock: `${(140 + n * 5) * 85}.00`,
    orderDate: new Date(today.getFullYear(), today.getMonth(), 1),
  })),
})
