import type { BusinessData } from '../../framework/record.ts'
import { isUnchanged, noteChanges } from '../../framework/sql.ts'
import { EmailAddress, Phone } from '../../records/contact.ts'
import type { Sent } from './customer-master.ts'

/** What tells the records of a list apart, where it isn't their id. */
const names: Record<string, string> = {
  CUSTOMER_CHEMIST_MAPPING: 'dealerCode',
  DATA_THREE: 'cometitorsBrandCode',
  DATA_FOUR: 'productCode',
}

const made = <R extends BusinessData>(row: R): R => new (row.constructor as new () => R)()

function noted(row: BusinessData, before = made(row)): BusinessData {
  noteChanges(row, before)
  // A number that is entered counts from now on, also where somebody has ended the other.
  const isContact = row instanceof Phone || row instanceof EmailAddress
  return isContact && !isUnchanged(row) ? noteChanges(row, made(row)) : row
}

/** The request, with each record saying what was changed since the form was opened: then it would have been `before`. */
export const changesSince = (sent: Sent, before: Sent): Sent => ({
  data: Object.fromEntries(Object.entries(sent.data).map(([key, row]) => [key, row && noted(row, before.data[key])])),
  lists: Object.fromEntries(
    Object.entries(sent.lists).map(([key, rows]) => {
      const name = (row: BusinessData) => row.getPropertyValue(names[key] ?? 'id')
      const known = new Map(before.lists[key]?.map(row => [name(row), row]))
      return [key, rows?.map(row => noted(row, known.get(name(row))))]
    }),
  ),
})
