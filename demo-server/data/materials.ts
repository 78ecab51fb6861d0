import { formatDate } from '../../src/framework/dates.ts'
import { getFirstDateOfMonth } from '../../src/framework/days.ts'
import { stepMonth } from '../../src/framework/month-grid.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { people } from './people.ts'

/** What representatives leave with doctors. */
export const items = table(
  'code type product name',
  `
  IT01  SAMPLE  PR01  Corvelin 5 mg Sample
  IT02  SAMPLE  PR04  Glucaben 500 Sample
  IT03  SAMPLE  PR09  Brevoxa 10 mg Sample
  IT04  SAMPLE  PR11  Gastamir 40 mg Sample
  IT05  SAMPLE  PR15  Vitarunda Sample
  IT06  INPUT   -     Pen Stand
  IT07  INPUT   -     Writing Pad
  IT08  INPUT   -     Diet Chart Poster
  IT09  INPUT   -     Heart Model`,
)

/** What the firm sends somebody of an item for a month. */
export const parcelOf = (
  { code: employeeId, territory, role }: (typeof people)[number],
  { code: itemCode, type }: (typeof items)[number],
  month: Date,
) => ({
  itemDispatchId: `DP${formatDate(month, 'yyyyMM')}-${employeeId}-${itemCode}`,
  itemCode,
  itemTypeCode: type,
  divsionCode: 'DIV1',
  roleId: role,
  employeeId,
  accountManagerCode: territory,
  fromMonth: month.getMonth() + 1,
  toMonth: month.getMonth() + 1,
  year: month.getFullYear(),
})

export const rows: Area = (today, isNew) => ({
  sfa_mm_item_master: items.map(({ code, type, product, name }) => ({
    itemCode: code,
    itemName: name,
    itemTypeCode: type,
    productCode: product || undefined,
    divisionCode: 'DIV1',
  })),
  // Each month everybody gets some of everything; the last parcel is still to be confirmed.
  sfa_mm_item_master_dispatch: (isNew ? [-2, -1, 0] : [0]).flatMap(months => {
    const month = stepMonth(getFirstDateOfMonth(today), months)
    const number = `${month.getFullYear()}${month.getMonth() + 1}`
    return people.flatMap(person =>
      items.map((item, i) => {
        const isReceived = months < 0 || i < items.length - 1
        const quantity = item.type === 'SAMPLE' ? 60 : 30
        return {
          ...parcelOf(person, item, month),
          dispatchDate: month,
          dispatchQuantity: quantity,
          invoiceNo: `IN${number}${person.code}`,
          lrNumber: `LR${number}${isReceived ? 1 : 2}`,
          status: isReceived ? 'Received' : 'Pending',
          ...(isReceived && { receivedDate: month, receivedQuantity: quantity }),
        }
      }),
    )
  }),
})
