import { toStartOfDay } from '../../framework/dates.ts'
import { ListValue } from '../../framework/records/foundation.ts'

// A month's plan is made by its owner, sent to the manager, and approved or returned.

/** What can stand in a month's status and what can be done with it, by their codes. */
export const planEntries = {
  APPROVE: 'Approve',
  APPROVED: 'Approved',
  RETURN: 'Return',
  REVIEW: 'In Review',
  SEND_FOR_APPROVAL: 'Send for Approval',
  WIP: 'In Planning',
}
type Entry = keyof typeof planEntries

/** What follows a status: for the owner of the plan, and for the manager. */
const steps: Partial<Record<string, { own: Entry[]; managed: Entry[] }>> = {
  WIP: { own: ['SEND_FOR_APPROVAL'], managed: [] },
  RETURN: { own: ['SEND_FOR_APPROVAL'], managed: [] },
  REVIEW: { own: [], managed: ['APPROVE', 'RETURN'] },
  APPROVED: { own: [], managed: [] },
}

/** The actions that are open to who looks at a month of this status. */
export const nextSteps = (status = '', own = false): Entry[] =>
  steps[status.toUpperCase()]?.[own ? 'own' : 'managed'] ?? []

/** The month's status and the actions after it, as choices; none for a month without a status. */
export function statusEntries(status = '', own = false, returnFirst = false): ListValue[] {
  const current = status.toUpperCase()
  if (!steps[current]) return []
  const next = [...nextSteps(status, own)]
  if (returnFirst) next.reverse()
  return [current as Entry, ...next].map(code => {
    const description = code === 'RETURN' && code === current ? 'Returned' : planEntries[code]
    return new ListValue().with({ code, description })
  })
}

/** Into which status an action leads. */
export const statusAfter: Partial<Record<string, Entry>> = {
  SEND_FOR_APPROVAL: 'REVIEW',
  APPROVE: 'APPROVED',
  RETURN: 'RETURN',
}

/** Whether plans may be added, moved and deleted: by the owner until the month is sent, then by the manager. */
export const mayChange = (status = '', own = false): boolean => !status || nextSteps(status, own).length > 0

/** The days of the month from today on, by their start, that are neither off nor planned: the month may have begun. */
export function daysWithoutPlan(
  daysOff: ReadonlyMap<number, boolean>,
  planned: readonly (Date | undefined)[],
  today: Date,
): number[] {
  const done = new Set(planned.map(day => day && toStartOfDay(day).getTime()))
  return [...daysOff]
    .filter(([time, off]) => !off && !done.has(time) && time >= today.getTime())
    .map(([time]) => time)
    .toSorted((a, b) => a - b)
    .map(time => new Date(time).getDate())
}
