import { getClaimBatchId } from '../../src/business/claims/claim-batch.ts'
import { getMonthYearText } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { isAway } from './attendance.ts'
import { people } from './people.ts'
import { lastWorkdayBefore, towns } from './places.ts'

/** What can be claimed: each day ("freqmode002") or once a month. */
const heads = table(
  'code short name frequency',
  `
  exhead001  TA          Travel Allowance    freqmode002
  exhead002  DA          Daily Allowance     freqmode002
  exhead003  PARKING     Parking and Toll    freqmode002
  exhead004  PHONE       Phone and Internet  freqmode001
  exhead005  STATIONERY  Stationery          freqmode001`,
)

/** What the heads are worth: by kilometre, fixed, or up to a limit; "stmode005" holds at every station. */
const rules = table(
  'head station type limit edit',
  `
  exhead001  stmode005  calcmode001  0     edit002
  exhead002  stmode001  calcmode002  250   edit002
  exhead002  stmode002  calcmode002  400   edit002
  exhead002  stmode003  calcmode002  900   edit002
  exhead003  stmode005  calcmode003  200   edit001
  exhead004  stmode005  calcmode002  500   edit002
  exhead005  stmode005  calcmode003  300   edit001`,
)

const rates = { stmode001: '3.00', stmode002: '3.50', stmode003: '4.00' }

export const rows: Area = (today, isNew) => {
  // The last working day is still to be claimed.
  const claimDate = lastWorkdayBefore(lastWorkdayBefore(today))
  const claims = isNew ? people.filter(({ code }) => !isAway(code, claimDate, today)) : []
  const roles = [...new Set(people.map(({ role }) => role))]
  return {
    sfa_expense_headers: heads.map(({ code, short, name, frequency }, i) => ({
      expenseCode: code,
      expenseShortName: short,
      expenseName: name,
      frequency,
      orderby: i + 1,
    })),
    sfa_expense_cost: roles.flatMap(roleCode =>
      rules.map(({ head, station, type, limit, edit }) => ({
        id: `EC-${roleCode}-${head}-${station}`,
        roleCode,
        expenseCode: head,
        travelStation: station,
        calcType: type,
        limitAmount: `${limit}.00`,
        maxRange: 0,
        editAllowed: edit,
        frequency: heads.find(({ code }) => code === head)?.frequency,
        metroType: 'metro003',
      })),
    ),
    sfa_expense_ta_calc: roles.flatMap(roleCode =>
      Object.entries(rates).map(([travelStation, amountPerKM]) => ({
        id: `ET-${roleCode}-${travelStation}`,
        roleCode,
        travelStation,
        amountPerKM,
        additionalAllowanceByCompany: 0,
        additionalAllowanceByEmployee: 0,
      })),
    ),
    sfa_expense_dailyclaimsmaster_detail: claims.map(({ code, town }) => {
      const { name, latitude, longitude } = towns.find(other => other.code === town) ?? {}
      return {
        claimID: `CL-${code}`,
        employeeCode: code,
        claimDate,
        claimMonth: getMonthYearText(claimDate),
        claimBatchID: getClaimBatchId(claimDate, code),
        travelMode: 'TM01',
        travelStation: 'stmode001',
        fromAddress: `Hq-${name}`,
        toAddress: `Hq-${name}`,
        toLatitude: latitude,
        toLongitude: longitude,
        totalDistance: '8.00',
      }
    }),
    sfa_expense_dailyclaimsitem_detail: claims.flatMap(({ code }) =>
      [
        ['exhead001', 'Travel Allowance', '24.00'],
        ['exhead002', 'Daily Allowance', '250.00'],
      ].map(([expenseCode, expenseShortName, expenseAmount]) => ({
        itemID: `CL-${code}-${expenseCode}`,
        claimID: `CL-${code}`,
        claimBatchID: getClaimBatchId(claimDate, code),
        expenseCode,
        expenseShortName,
        expenseAmount,
      })),
    ),
  }
}
