import { formatDate, toStartOfDay } from '../../framework/dates.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import { is } from '../../framework/text.ts'
import type { ItemMasterDispatch } from '../../records/inventory.ts'

/** Whether parcels are received by their LR numbers, each with the cycles in which it comes. */
export const isByReceipt = (setting: ListValue | undefined): boolean => is(setting?.dataType, 'true')

/** What was sent on one day, or by one LR number, and is received together. */
export interface Parcel {
  key: string
  lines: ItemMasterDispatch[]
}

export function groupLines(lines: readonly ItemMasterDispatch[], byReceipt: boolean): Parcel[] {
  const parcels = new Map<string, Parcel>()
  for (const line of lines) {
    if (line.dispatchQuantity === undefined) line.with({ dispatchQuantity: 0, receivedQuantity: 0 })
    const { status, dispatchDate, invoiceNo, lrNumber, itemTypeCode } = line
    const day = dispatchDate && formatDate(dispatchDate, 'yyyyMMdd')
    const key = (byReceipt ? [invoiceNo, lrNumber, status, day, itemTypeCode] : [status, day]).join('|')
    const parcel = parcels.get(key) ?? { key, lines: [] }
    parcels.set(key, parcel)
    parcel.lines.push(line)
  }
  return [...parcels.values()]
}

/** What is wrong with the day on which a parcel came. */
export function dateFault(received: Date, dispatched: Date | undefined, today: Date): string {
  const day = toStartOfDay(received)
  if (dispatched && day < toStartOfDay(dispatched))
    return 'Received Date Must Be greater than or equal to Dispatch Date'
  return day > today ? 'Received Date Must less than  or equal to Today Date' : ''
}

/** The reasons for receiving more, and less, than was sent. */
const accepted = { excess: ['RMK001'], shortage: ['RMK002', 'RMK003'] }

/** Whether something else came than was sent, which takes a remark. */
export const differs = ({ dispatchQuantity, receivedQuantity }: ItemMasterDispatch): boolean =>
  receivedQuantity !== undefined && receivedQuantity !== dispatchQuantity

/** What keeps a line from being received, and the field in which it lies. */
export function lineFault(
  line: ItemMasterDispatch,
  reasons: readonly ListValue[],
): ['receivedQuantity' | 'remarks', string] | undefined {
  const { itemName, dispatchQuantity = 0, receivedQuantity, remarks } = line
  if (receivedQuantity === undefined) return ['receivedQuantity', `Please enter received quantity for item ${itemName}`]
  if (!differs(line)) return undefined
  const kind = receivedQuantity > dispatchQuantity ? 'excess' : 'shortage'
  if (!remarks) return ['remarks', `You have received ${kind} quantity provide remarks for item ${itemName}`]
  if (accepted[kind].includes(remarks.toUpperCase())) return undefined
  const named = accepted[kind].flatMap(code => reasons.find(reason => reason.code === code)?.description ?? [])
  return [
    'remarks',
    `You have received ${kind} quantity .Please select ${named.join(' or ')} option from remarks field for item ${itemName}`,
  ]
}
