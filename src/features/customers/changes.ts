import type { BusinessData } from '../../framework/record.ts'
import { noteChanges } from '../../framework/record-sql.ts'
import type { Sent } from './customer-master.ts'

/** What tells the records of a list apart, where it isn't their id. */
const names: Record<string, string> = {
  CUSTOMER_CHEMIST_MAPPING: 'dealerCode',
  DATA_THREE: 'cometitorsBrandCode',
  DATA_FOUR: 'productCode',
}

const made = <R extends BusinessData>(row: R): R => new (row.constructor as new () => R)()

function noted(row: BusinessData, before = made(row)): BusinessData {
  const number = ['phoneNo', 'emailID'].find(key => row.columnList.includes(key))
  if (!number) return noteChanges(row, before)
  // A new phone number or e-mail address takes the place of all that a colleague has changed of the old one.
  const isSame = row.getPropertyValue(number) === before.getPropertyValue(number)
  return noteChanges(row, isSame ? row : made(row))
}

/**
 * The request, with each record saying what was changed since the form was opened: then it would have been `before`. What
 * isn't there any more goes as an emptied record.
 */
export const changesSince = (sent: Sent, before: Sent): Sent => ({
  data: Object.fromEntries(
    Object.entries(sent.data).map(([key, row]) => {
      const known = before.data[key]
      const now = row ?? (known && made(known))
      return [key, now && noted(now, known)]
    }),
  ),
  lists: Object.fromEntries(
    Object.entries(sent.lists).map(([key, rows = []]) => {
      const property = names[key] ?? 'id'
      const name = (row: BusinessData): unknown => row.getPropertyValue(property)
      const known = new Map(before.lists[key]?.map(row => [name(row), row]))
      const gone = [...known.values()].filter(row => !rows.some(other => name(other) === name(row)))
      const emptied = gone.map(row => made(row).setPropertyValue(property, name(row)))
      return [key, [...rows, ...emptied].map(row => noted(row, known.get(name(row))))]
    }),
  ),
})
