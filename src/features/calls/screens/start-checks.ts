import { toStartOfDay } from '../../../framework/dates.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import type { Position } from '../../../platform/index.ts'
import { metresBetween, positionOf } from '../../../platform/places.ts'
import type { CallManagerData, CallPlanDetail } from '../../../records/calls.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { daysBetween } from '../../../shell/dates.ts'
import { listHolds, type SystemParameters } from '../../../shell/parameters.ts'
import type { Remark, RemarkOptions } from '../../../shell/widgets/questions.ts'
import { isReverseJoint } from '../call-rows.ts'
import { type DayCounts, isMet } from './call-status.ts'

/** What the checks tell the user, ask them, and look up. An undefined answer means that the user has been told. */
export interface StartHelp {
  toast(text: string, milliseconds?: number): void
  alert(text: string): void
  ask(question: string): Promise<boolean | undefined>
  askRemark(title: string, options: RemarkOptions): Promise<Remark | undefined>
  choose(title: string, texts: readonly string[]): Promise<string | undefined>
  /** The month's visits to the party so far. */
  countVisits(call: CallManagerData): Promise<number | undefined>
  isGroupUsedUp(call: CallManagerData): Promise<boolean | undefined>
  /** The status of the territory's leave for unplanned calls on the day, or the question whether to ask for it. */
  findApproval(call: CallManagerData): Promise<{ status?: string | undefined; question?: string }>
  requestApproval(call: CallManagerData): Promise<void>
  /** The device's position is looked for again. */
  renewPosition(): void
}

/** A call that is about to start, from the list of a day. */
export interface CallStart {
  /** The list's own record stays as it is: checks write on this one. */
  call: CallManagerData
  /** Who starts it, under the real name. */
  user: EmployeeDetail
  joined: Date | undefined
  /** Whose day the list shows; the user's own entry on their own day. */
  member: EmployeeDetail
  /** The list offers other people's days too. */
  hasTeam: boolean
  day: Date
  today: Date
  isAttendanceMarked: boolean
  isExpenseClaimed: boolean
  counts: DayCounts
  /** Where the device is, as far as it knows. */
  position: Pick<Position, 'latitude' | 'longitude'> | undefined
  /** The month's plan of the territory. */
  plan?: CallPlanDetail | undefined
  /** Who may make how many unplanned calls on chemists, and the month's so far. */
  chemistRule?: ListValue | undefined
  chemistsMet?: number | undefined
  locationRemarks: readonly ListValue[]
  deviationRemarks: readonly ListValue[]
  parameters: SystemParameters
  help: StartHelp
}

/** False stops the start, and the user has been told why. */
export type Check = (start: CallStart) => boolean | Promise<boolean>

/** The first check that fails ends the start. */
export async function passes(start: CallStart, checks: readonly Check[]): Promise<boolean> {
  for (const check of checks) if (!(await check(start))) return false
  return true
}

const is = (text: string | undefined, ...values: string[]): boolean => values.includes(text?.toLowerCase() ?? '')
const isPlanned = (call: CallManagerData): boolean => is(call.typeOfEvent, 'planned event')
const isUnplanned = (call: CallManagerData): boolean => is(call.typeOfEvent, 'unplanned event')
const isDoctor = (call: CallManagerData): boolean => is(call.partyType, 'customer')

const isTeamDay = ({ hasTeam, member, user }: CallStart): boolean =>
  hasTeam && !!member.employeeCode && member.employeeCode !== user.employeeCode

/** The user has no part in it yet. */
const isTheirs = ({ call, user }: CallStart): boolean => !!call.attendeeCode && call.attendeeCode !== user.employeeCode

export const isPartnerPending = ({ jccPersonStatus = '' }: CallManagerData): boolean =>
  jccPersonStatus.split(',').some(part => is(part.slice(part.lastIndexOf('-') + 1).trim(), 'pending'))

const independentCalls = ({ parameters }: CallStart) => parameters.group('CALL_MANAGER', 'JCC_INDEPENDENT_CALL')[0]

/** Makes it the user's own visit, apart from the one that it was to join. */
function toIndependent(start: CallStart): void {
  const { call, user } = start
  call.with({
    eventId: undefined,
    attendeeId: undefined,
    jccPersonNames: undefined,
    jccPersonStatus: undefined,
    jccPersonCode: undefined,
    eventStatus: undefined,
    accountManagerCode: user.accountManagerCode,
    attendeeCode: user.employeeCode,
    attendeeName: user.employeeName,
    jccStatus: independentCalls(start)?.value,
    versionNo: 0,
    jccTabEnable: false,
    callType: 'INDEPENDENT',
    typeOfEvent: 'UnPlanned Event',
  })
}

const refuse = ({ help }: CallStart, text: string, milliseconds?: number): boolean => {
  help.toast(text, milliseconds)
  return false
}

const mateText = 'Jcc call not yet started by your team mate!!!'

/** Where the firm allows it, the user may go alone when the mate hasn't started. */
async function goAlone(start: CallStart, refusal: () => void): Promise<boolean> {
  if (independentCalls(start)?.value?.toLowerCase() !== 'true') {
    refusal()
    return false
  }
  const question = ' Your Team mate has not started the call yet. Do You Want to Start as Independent Call ?'
  if (!(await start.help.ask(question))) return false
  toIndependent(start)
  return true
}

/** Whether the user may join, afterwards, a visit that a team member has reported without them. */
export const canJoinLater = (
  call: CallManagerData,
  { user, member, hasTeam, parameters }: Pick<CallStart, 'user' | 'member' | 'hasTeam' | 'parameters'>,
): boolean =>
  parameters.isOn('CALL_MANAGER', 'REVERSE_JCC', 'REQUIRED') &&
  hasTeam &&
  member.employeeCode !== user.employeeCode &&
  isMet(call) &&
  call.attendeeCode !== user.employeeCode &&
  !call.jccPersonCode?.includes(user.employeeCode ?? '')

const asJoint = 'Joint Call'

/** The user joins the team member's visit, or makes one of their own. */
export const joinedLater: Check = async start => {
  const { call, user, member, help } = start
  if (!canJoinLater(call, start)) return true
  const chosen = await help.choose('Start Call', [asJoint, 'Independent Call'])
  if (!chosen) return false
  if (chosen !== asJoint) {
    toIndependent(start)
    call.setPropertyValue('RevIndependent', 'Independent')
    return true
  }
  call.setPropertyValue('revjcctype', 'jcc').with({
    employeeCode: user.employeeCode,
    employeeName: user.employeeName,
    attendeeId: undefined,
    attendeeCode: user.employeeCode,
    attendeeName: user.employeeName,
    accountManagerCode: user.accountManagerCode,
    jccTabEnable: true,
    callType: 'JCC',
  })
  if (!call.jccPersonNames)
    call.with({
      jccPersonNames: member.employeeName,
      jccPersonCode: member.employeeCode,
      jccPersonStatus: 'Pending',
    })
  return true
}

/** What has been met can't be cancelled. */
const notMet: Check = ({ call, help }) => {
  if (!isMet(call) || !call.partyName) return true
  help.alert(` This ${call.partyType ?? 'Customer'} ${call.partyName} is already executed..`)
  return false
}

export const notExecuted: Check = start =>
  // A hospital is entered again for each party there.
  isReverseJoint(start.call) || is(start.call.partyType, 'hospital') || notMet(start)

/** What is planned with others, or by them, begins with them. `tell` is how the user hears of it on their own day. */
export const mateStarted =
  (tell: 'toast' | 'alert'): Check =>
  start => {
    const { call, hasTeam, help, isAttendanceMarked } = start
    if (!hasTeam || isReverseJoint(call) || !(isTheirs(start) || isPartnerPending(call))) return true
    if (isTheirs(start) || (isTeamDay(start) && isPlanned(call))) {
      if (!isAttendanceMarked) return refuse(start, 'You have not marked the attendance for selected date')
      return goAlone(start, () => help.toast(mateText))
    }
    return !call.jccTabEnable || goAlone(start, () => help[tell](mateText))
  }

/** How often a doctor may be visited in a month: a limit, or one that the user may pass. */
export const visitsLeft: Check = async ({ call, parameters, help }) => {
  const limit = (key: string) => parameters.getSystemParameter('CALL_MANAGER', 'START_CALL_VISIT_COUNT_CHECK', key)
  const [fixed, asked] = [limit('VALIDATION'), limit('CONFIRMATION')]
  const isFixed = is(fixed?.value, 'true')
  if (!isDoctor(call) || call.jccTabEnable !== false || !(isFixed || is(asked?.value, 'true'))) return true
  const met = await help.countVisits(call)
  if (met === undefined) return false
  const norm = call.noOfVisitPerMonth
  const standard = Number.parseInt((isFixed ? fixed : asked)?.dataType ?? '', 10)
  const most = Number.isNaN(standard) ? norm : standard
  if (norm === undefined || most === undefined || met < most) return true
  const text = `Customer met count exceeded than ${Number.isNaN(standard) ? 'visit' : 'Default visit'} count`
  if (!isFixed) return Boolean(await help.ask(`${text}.Do you want to continue ?`))
  help.alert(text)
  return false
}

/** Unplanned calls on chemists have a monthly limit for some roles, and may need a leave for the day. */
export const unplannedChemist: Check = async start => {
  const { call, user, chemistRule: rule, chemistsMet, help } = start
  if (!rule || !isUnplanned(call) || !is(call.partyType, 'chemist')) return true
  const isConcerned = (rule.description ?? '').split(',').some(role => role.trim() === user.roleCode)
  if (!isConcerned) return true
  const most = Number.parseInt(rule.domainDescription ?? '', 10)
  if (chemistsMet !== undefined && chemistsMet >= most)
    return refuse(
      start,
      'You cannot start this call..Chemist met count exceeded than Overall UnPlan Chemist visit count',
    )
  if (!is(rule.dataType, 'true')) return true
  const { status, question } = await help.findApproval(call)
  if (question) {
    if (await help.ask(question)) await help.requestApproval(call)
    return false
  }
  if (status === 'ap001') return true
  return status === 'ap002'
    ? refuse(start, "You can't Execute  this call..Call Request has been Rejected", 4000)
    : refuse(start, "You can't start this call..Request has not been Approved", 4000)
}

const planSwitch = ({ parameters }: CallStart) => {
  const parameter = parameters.getSystemParameter('CALL_MANAGER', 'CALL_PLAN_STATUS_CHECK', 'STATUS_CHECK')
  return is(parameter?.value, 'true') ? parameter : undefined
}

/** New people may work before their first plan. */
const daysWithoutPlan = 60

/** Calls wait for the approval of the month's plan. */
export const planApproved: Check = start => {
  const { plan, user, joined, day } = start
  if (!listHolds(planSwitch(start), 'dataType', user.roleCode ?? '')) return true
  if (!plan)
    return (
      !joined || daysBetween(day, joined) <= daysWithoutPlan || refuse(start, 'You are not planned for this month ')
    )
  return (
    !is(plan.processStatus, 'wip', 'review') ||
    refuse(start, "Your call Plan is waiting for Approval, so you didn't execute call.")
  )
}

/** The customer's group may be visited on so many days a month. */
export const groupTarget: Check = async start => {
  const { call, plan, help } = start
  const counts = is(plan?.processStatus, '', 'wip', 'review', 'approved')
  if (!planSwitch(start) || !isUnplanned(call) || !counts) return true
  const isUsedUp = await help.isGroupUsedUp(call)
  if (isUsedUp) help.toast('Group Visit Count Target Was Already Reached..!!!')
  return isUsedUp === false
}

/** A doctor is visited where the firm knows them to be; elsewhere the user gives a reason, or can't start. */
export const near: Check = async ({ call, parameters, position, locationRemarks, help }) => {
  const [rule] = parameters.group('CALL_MANAGER', 'START_CALL_DISTANCE_CHECK')
  if (!rule?.value || !isDoctor(call)) return true
  if (!position && is(rule.dataType, 'true')) {
    help.renewPosition()
    help.alert('Please on the GPS or location and internet ')
    return false
  }
  const hasPlace = !!positionOf(call)
  const isThere = Math.round(metresBetween(call, position) ?? Infinity) <= Number(rule.value)
  if (!isThere && hasPlace && is(rule.dataFormat, 'mandatory')) {
    help.alert('The location should be reached, then only you will be allowed to call ...!!')
    return false
  }
  if (!isThere) {
    const { partyType } = call
    const message = hasPlace
      ? 'The Location is not reached. Do you want to continue ? '
      : `The selected ${partyType} is not having location. If you want to tag location for  the  ${partyType} go to menu on 'CustomerLocationTagging' or Do you want to continue ? `
    const choices = hasPlace ? locationRemarks : []
    const remark = await help.askRemark('Remarks', { message, choices, required: true })
    if (!remark) return false
    call.setPropertyValue('REMARKS', remark.choice?.description ?? remark.text)
  }
  if (position)
    call
      .setPropertyValue('LATITUDE', String(position.latitude))
      .setPropertyValue('LONGITUDE', String(position.longitude))
  return true
}

/** Completes what a call of the list may lack. */
export const withDefaults: Check = ({ call, user, member, day }) => {
  call.with({
    startDate: call.startDate ?? day,
    attendeeCode: call.attendeeCode ?? user.employeeCode,
    divisionCode: call.divisionCode ?? member.divisionID,
    attendeeName: call.attendeeName ?? user.employeeName,
    attendeeType: call.attendeeType ?? 'Employee',
    typeOfEvent: call.typeOfEvent ?? 'UnPlanned Event',
    title: member.employeeName,
    accountManagerCode: user.accountManagerCode,
  })
  return true
}

const newCallDefaults: Check = start => !!start.call.eventId || withDefaults(start)

export const ownPlan: Check = start =>
  !isTeamDay(start) || !isPlanned(start.call) || refuse(start, 'You cannot execute your Team plan!!!')

export const notFuture: Check = start =>
  toStartOfDay(start.call.startDate ?? start.day) <= start.today ||
  refuse(start, "You can't start the call for future date")

/** Where calls stay drafts until the day is completed, a met call tells that it has been. */
export const dayOpen: Check = start => {
  const { call, counts, parameters } = start
  const isOver =
    !parameters.isOn('CALL_MANAGER', 'DISABLE_DRAFT_CALL', 'DISABLE') &&
    !call.jccTabEnable &&
    counts.met > counts.jointMet &&
    !isTeamDay(start)
  return !isOver || refuse(start, 'You cannot start this call. Because you have completed the selected day')
}

export const attendanceMarked: Check = start =>
  start.isAttendanceMarked || refuse(start, 'You have not marked the attendance for selected date')

export const expenseOpen: Check = start =>
  !start.isExpenseClaimed ||
  refuse(start, 'You cannot start this call. Because you have sumbitted your expense for the selected day')

/** Who leaves the month's plan to go alone gives a reason. */
export const deviation: Check = async ({ call, plan, deviationRemarks: choices, help }) => {
  // Only calls that were made independent have it.
  if (!plan || !call.jccStatus || !isUnplanned(call)) return true
  if (!(await help.ask('You Deviating plan.Do you want to continue?'))) return false
  const remark = await help.askRemark('Remarks', { choices, choiceLabel: 'Dev.Remarks', text: true, required: true })
  if (!remark) return false
  call
    .setPropertyValue('UNPLANNED_CALL_REMARKS', remark.choice?.description)
    .setPropertyValue('UNPLAN_TEXT_DEV_REMARKS', remark.text || undefined)
  return true
}

/** The doctors' and chemists' list. */
export const dailyChecks: readonly Check[] = [
  joinedLater,
  notExecuted,
  mateStarted('alert'),
  newCallDefaults,
  visitsLeft,
  unplannedChemist,
  planApproved,
  groupTarget,
  near,
]

const dayChecks: readonly Check[] = [notFuture, dayOpen, attendanceMarked, expenseOpen]

export const hospitalChecks: readonly Check[] = [
  withDefaults,
  notExecuted,
  ownPlan,
  mateStarted('toast'),
  ...dayChecks,
  deviation,
]

/** Within a hospital's visit the user may go alone where a colleague has planned to. */
const planOrAlone: Check = start =>
  !isTeamDay(start) ||
  !isPlanned(start.call) ||
  goAlone(start, () => start.help.toast('You cannot execute your Team plan!!!'))

/** The doctors and chemists at a hospital, to which the user has perhaps come alone. */
export const hospitalVisitChecks = (isAlone: boolean): readonly Check[] => [
  withDefaults,
  notExecuted,
  planOrAlone,
  ...(isAlone ? [] : [mateStarted('toast')]),
  ...dayChecks,
  deviation,
]

/** Before a call is cancelled. */
export const dailyCancelChecks: readonly Check[] = [newCallDefaults, notMet, ownPlan]
export const hospitalCancelChecks: readonly Check[] = [withDefaults, notMet, ownPlan, ...dayChecks]
