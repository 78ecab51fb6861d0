import { toStartOfDay } from '../../framework/dates.ts'
import { is } from '../../framework/text.ts'
import type { EventActivity, MomPlanner } from '../../records/meetings.ts'
import type { EmployeeDetail } from '../../records/people.ts'
import { type FieldCheck, findFault, missing, when } from '../../shell/widgets/field-checks.ts'

export const levels = ['high', 'medium', 'low'] as const
export type Level = (typeof levels)[number]

/** The periods go by the same words as the levels: due today, within a week, later. */
const periods = { high: 'TODAY_', medium: 'WEEK_', low: 'AFTER_WEEK_' }

/** The answer's list of a level, as a whole or of one period. */
export const listKey = (level: Level, period?: Level): string =>
  `${period ? periods[period] : ''}${level.toUpperCase()}_RESOLUTION_LIST`

const isPast = (date: Date | undefined, today: Date): boolean => !!date && toStartOfDay(date) < today

/** What a new activity lacks: of its own, and of its people and its day. */
export function creationFaults(entered: EventActivity, hasPriority: boolean, today: Date): string[] {
  const own: FieldCheck<EventActivity>[] = [
    missing('activitytitle', 'Please Enter Activity Title'),
    ...when(hasPriority, missing<EventActivity>('priority', 'Please Select Activity Priority')),
  ]
  const others: FieldCheck<EventActivity>[] = [
    missing('assignto', 'Please Select Assign To'),
    missing('raisedby', 'Please Select Raised By'),
    ['assignto', ({ assignto, raisedby }) => assignto === raisedby, 'Assigned To and Raised By Should Not be Same'],
    missing('targetdate', 'Please Select Target Date'),
    ['targetdate', ({ targetdate }) => isPast(targetdate, today), 'TargetDate Must be Greater than Equal Today Date'],
  ]
  return [own, others].flatMap(checks => findFault(entered, checks)?.[2] ?? [])
}

/** What the user may change of an activity: the assignee some of it, the raiser all. */
export type EditMode = 'assignee' | 'raiser' | undefined

export function editMode({ assignToEmpCode, raisedBy }: MomPlanner, employeeCode: string): EditMode {
  const own = employeeCode.toLowerCase()
  if (is(assignToEmpCode, own)) return 'assignee'
  return is(raisedBy, own) ? 'raiser' : undefined
}

export function infoFaults({ endDate, remark, conclusion }: MomPlanner, mode: EditMode, today: Date): string[] {
  const isRaiser = mode === 'raiser'
  return [
    ...(isRaiser && isPast(endDate, today) ? ['Target date must be greater than or equal today date'] : []),
    ...(mode && !remark?.trim() ? ['Please Enter the Remarks'] : []),
    ...(isRaiser && !conclusion?.trim() ? ['Please Enter the Conclusion'] : []),
  ]
}

/** For whom employees are searched. Only followers can be several. */
export type Purpose = 'ASSIGNTO' | 'RAISEDBY' | 'FOLLOWER'

/** What keeps a search from starting; the first one always may. */
export function searchFaults(
  listed: readonly EmployeeDetail[] | undefined,
  { employeeCode, employeeName }: EmployeeDetail,
): string[] {
  if (!listed) return []
  const known = listed.flatMap(row => {
    if (employeeCode && row.employeeCode === employeeCode) return ['Employee Code Already Exists']
    return employeeName && row.employeeName === employeeName ? ['Employee Name Already Exists'] : []
  })
  return employeeCode || employeeName ? known : ['Please Enter EmployeeName or EmployeeCode']
}
