import { lacksCalls, noCalls } from '../../business/claims/claim-rules.ts'
import { Event } from '../../records/calendar.ts'
import { listHolds, type SystemParameters } from '../../shell/parameters.ts'

const distanceTable = ['EXPENSE', 'SFC_BASED_EXPENSE', 'REQUIRED'] as const

/** The firm pays the distances of its own table. */
export const usesDistanceTable = (parameters: SystemParameters): boolean => parameters.isOn(...distanceTable)

/** Whether the role chooses its places from that table. */
export function choosesFromTable(parameters: SystemParameters, roleCode: string): boolean {
  const table = parameters.getSystemParameter(...distanceTable)
  return usesDistanceTable(parameters) && (!table?.dataFormat || listHolds(table, 'dataFormat', roleCode))
}

/** What is known of the day when the user wants to claim it. */
export interface WantedClaim {
  typeOfWork: string | undefined
  openCalls: number
  metCalls: number
  /** When the phone last heard from the server. */
  since: Date | undefined
}

export interface Circumstances {
  now: Date
  connection: string
  parameters: SystemParameters
  roleCode: string
}

export const wrongClock = 'Please check current date in your device... '

/** Why the day can't be claimed, and for how many milliseconds that is shown; undefined when it can. */
export function refuseClaim(wanted: WantedClaim, around: Circumstances): [why: string, time: number] | undefined {
  if (wanted.since && around.now < wanted.since) return [wrongClock, 2000]
  if (around.connection === 'none') return ['Please check your internet connection !!!', 2000]
  if (wanted.openCalls > 0) return ["You can't claim the expense before complete the day.", 5000]
  return lacksCalls(wanted, around) ? [noCalls, 5000] : undefined
}

/** The day's chemists: how many were to be visited and were, and of how many the competitors' sales are due and noted. */
export interface ChemistCounts {
  planned: number
  met: number
  due: number
  noted: number
}

/** The counts travel in an event. */
export const writeCounts = ({ planned, met, due, noted }: ChemistCounts): Event =>
  new Event().with({ noOfVisitsPerMonth: planned, priority: met, agendaCount: due, executionOrder: noted })

const readCounts = ({ noOfVisitsPerMonth, priority, agendaCount, executionOrder }: Event): ChemistCounts => ({
  planned: noOfVisitsPerMonth ?? 0,
  met: priority ?? 0,
  due: agendaCount ?? 0,
  noted: executionOrder ?? 0,
})

const refused = "Can't claim expense..  you have not"

/** What is missing of the day's visits to chemists, where the firm wants the competitors' sales noted there. */
export function refuseChemistCalls([count]: readonly Event[]): string {
  if (!count) return `${refused} executed expected no. of chemist call with competitor brand quantity`
  const { planned, met, due, noted } = readCounts(count)
  if (met < planned) return `${refused} executed expected no. of chemist call `
  return noted < due ? `${refused} submitted expected no.of competitor brand quantity` : ''
}

/** Three chemists may go without. */
export function lacksQuantities([count = new Event()]: readonly Event[]): boolean {
  const { due, noted } = readCounts(count)
  return due - noted > 3
}
