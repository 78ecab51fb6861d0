import { formatDate } from '../../src/framework/dates.ts'
import { addDays, getFirstDateOfMonth } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { people } from './people.ts'
import { workdays } from './places.ts'
import { brands } from './products.ts'

/** What only reports show: bills of the registered retailers, and how long contents were on show. */
export const rows: Area = (today, isNew) => {
  const first = getFirstDateOfMonth(today)
  const days = isNew ? [...workdays(today, -1), ...workdays(today, 0)].filter(day => day < today) : []
  const travelling = people.filter(({ role }) => role === 'MR')
  return {
    sfa_whole_saler_invoice_details: ['RTL01', 'RTL02'].flatMap((wholeSalerCode, r) =>
      ['Approved', 'Pending', 'Rejected'].map((status, n) => ({
        id: `BILL-${formatDate(first, 'yyyyMM')}-${r}${n}`,
        wholeSalerCode,
        invoiceNumber: `${wholeSalerCode}/${(first.getMonth() + 1) * 10 + n}`,
        invoiceDate: addDays(first, n * 2),
        invoicerType: 'Retailer',
        totalAmount: `${2150 + r * 730 + n * 480}.50`,
        status,
      })),
    ),
    sfa_content_trp: days.flatMap((day, d) =>
      travelling.map(({ code }, p) => ({
        id: Number(formatDate(day, 'yyMMdd')) * 10 + p,
        employeeCode: code,
        detailingCode: brands[(d * 5 + p) % 6]?.code,
        contentType: 'Image',
        timeSpent: 90 + ((d * 7 + p * 3) % 11) * 25,
        date: day,
        createdOn: day,
      })),
    ),
  }
}
