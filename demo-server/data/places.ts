import { addDays, getDatesBetween, getLastDateOfMonth } from '../../src/framework/days.ts'
import { stepMonth } from '../../src/framework/month-grid.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'

const country = 'IN'
export const company = 'UMB'

const states = table(
  'code name',
  `
  SUV  Suvarna
  VIN  Vindhara`,
)

export const towns = table(
  'code name state latitude longitude',
  `
  KSP  Kesarpur   SUV  17.6100  77.5200
  NLG  Nilganga   SUV  17.8900  77.6900
  MHR  Meherabad  VIN  18.4300  78.2100`,
)

/** Quarters of the towns; the representatives visit one a day. */
export const areas = table(
  'code town name',
  `
  KSP1  KSP  Station Road
  KSP2  KSP  Old Market
  KSP3  KSP  Lake View
  KSP4  KSP  Mill Colony
  KSP5  KSP  Temple Street
  NLG1  NLG  River Side
  NLG2  NLG  Clock Tower
  NLG3  NLG  Garden Lane
  NLG4  NLG  New Colony
  NLG5  NLG  College Road
  MHR1  MHR  Transport Nagar`,
)

/** The day, the calendar that has it, and its name: one in every month. */
const holidays = table(
  'month day calendar name',
  `
  1   1   NAT  New Year's Day
  2   16  SUV  Founders' Day
  3   22  SUV  Spring Festival
  4   14  SUV  Harvest Day
  5   1   NAT  Labour Day
  6   21  SUV  Rain Festival
  7   17  SUV  River Day
  8   15  NAT  National Day
  9   5   SUV  Teachers' Day
  10  20  NAT  Festival of Lights
  11  12  SUV  Children's Day
  12  25  NAT  Christmas Day`,
)

export const isWorkday = (date: Date): boolean =>
  date.getDay() % 6 !== 0 && !holidays.some(h => date.getMonth() + 1 === +h.month && date.getDate() === +h.day)

/** The working days of the month that lies so many months from the day's. */
export function workdays(day: Date, months: number): Date[] {
  const first = stepMonth(day, months)
  return getDatesBetween(first, getLastDateOfMonth(first)).filter(isWorkday)
}

export function lastWorkdayBefore(day: Date): Date {
  const before = addDays(day, -1)
  return isWorkday(before) ? before : lastWorkdayBefore(before)
}

/** Where somebody is to be found: the n-th house of an area. */
export function place(areaCode: string | undefined, n: number) {
  const index = areas.findIndex(({ code }) => code === areaCode)
  const area = areas[index]
  const town = towns.find(({ code }) => code === area?.town)
  if (!area || !town) throw new RangeError(`There is no area ${areaCode}`)
  const near = (centre: string, of: (angle: number) => number): string =>
    (Number(centre) + of(index * 1.2566) * 0.015 + of(n * 2.4) * 0.0009 * (1 + (n % 4))).toFixed(5)
  return { area, town, latitude: near(town.latitude, Math.cos), longitude: near(town.longitude, Math.sin) }
}

/** Where an area counts as being, for the ways of those who visit it. */
export function centreOf(areaCode: string) {
  const { latitude, longitude } = place(areaCode, 0)
  return { latitude, longitude }
}

const postalCode = ({ code, town }: (typeof areas)[number]): string =>
  `58${towns.findIndex(({ code }) => code === town) + 1}10${code.at(-1)}`

export function address(addressOwnerType: string, addressOwnerID: string, areaCode: string | undefined, n: number) {
  const { area, town, latitude, longitude } = place(areaCode, n)
  return {
    addressOwnerType,
    addressOwnerID,
    addressType: 'Office',
    address1: `${n * 7 + 3} ${area.name}`,
    address2: town.name,
    location: area.code,
    city: town.code,
    state: town.state,
    country,
    postalCode: postalCode(area),
    latitude,
    longitude,
    status: 'Active',
  }
}

export const rows: Area = today => ({
  osp_country: [{ countryCode: country, countryName: 'India', status: 'Active' }],
  osp_state: states.map(({ code, name }) => ({
    stateCode: code,
    stateName: name,
    countryCode: country,
    calendar: 'SUV',
    status: 'Active',
  })),
  osp_district: states.map(({ code, name }) => ({
    districtCode: `${code}D`,
    districtName: `${name} Central`,
    stateCode: code,
    countryCode: country,
  })),
  osp_city: towns.map(({ code, name, state }) => ({
    cityCode: code,
    cityName: name,
    districtCode: `${state}D`,
    stateCode: state,
    countryCode: country,
  })),
  osp_location: areas.map(area => {
    const { code, name, town } = area
    const { state } = place(code, 0).town
    return {
      areaCode: code,
      areaName: name,
      postalCode: postalCode(area),
      cityCode: town,
      districtCode: `${state}D`,
      stateCode: state,
      countryCode: country,
    }
  }),
  osp_company: [{ companyCode: company, companyName: 'Umbrix Healthcare', status: 'Active' }],
  osp_company_division: [
    { companyCode: company, divisionCode: 'DIV1', divisionName: 'Umbrix Pharma', status: 'Active' },
    { companyCode: company, divisionCode: 'DIV2', divisionName: 'Umbrix Trade', status: 'Active' },
  ],
  osp_headquarter: towns.slice(0, 2).map(({ code, name, state, latitude, longitude }) => ({
    hqCode: `HQ-${code}`,
    hqName: name,
    stateCode: state,
    countryCode: country,
    metroType: 'metro001',
    latitude,
    longitude,
    status: 'Active',
  })),
  osp_headquater_station_map: areas.slice(0, 10).map(({ code, town }) => ({
    id: `ST-${code}`,
    hqCode: `HQ-${town}`,
    hqName: place(code, 0).town.name,
    stationName: place(code, 0).town.name,
    stationType: 'stmode001',
    status: 'Active',
  })),
  cm_postal_address: [address('Company', company, 'KSP1', 0)],
  hr_calender: [
    { calenderCode: 'NAT', calenderName: 'National', saturday: true, sunday: true },
    { calenderCode: 'SUV', calenderName: 'Suvarna', baseCalender: 'NAT', saturday: true, sunday: true },
  ],
  hr_calender_holiday: [-1, 0, 1].flatMap(years =>
    holidays.map(({ month, day, calendar, name }) => {
      const date = new Date(today.getFullYear() + years, +month - 1, +day)
      const id = date.getFullYear() * 100 + +month
      return { id, calenderCode: calendar, description: name, date, year: String(date.getFullYear()) }
    }),
  ),
})
