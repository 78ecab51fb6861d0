import { worksOffline } from '../../framework/client-manager.ts'
import { isSameDay, toStartOfDay } from '../../framework/dates.ts'
import { getToday } from '../../framework/days.ts'
import { newPrefixedRecordId } from '../../framework/ids.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import { positionTexts } from '../../platform/places.ts'
import { AttendanceApproval, EmployeeAttendance, type LeaveTransaction } from '../../records/people.ts'
import { loginSession } from '../../shell/login-session.ts'
import { parameters } from '../../shell/parameters.ts'
import { findPosition, phone } from '../../shell/phone.ts'
import { request } from '../../shell/request.ts'
import { uploadGroups } from '../../shell/upload.ts'
import type { Remark } from '../../shell/widgets/questions.ts'
import { showToast } from '../../shell/widgets/toast.ts'
import { ask, tell } from '../../toolkit/message-box.ts'
import { findDayToMark, loadDaysOff } from '../calendar/calendars.ts'
import { earliestNow, loadDcrDayData, lockPeriod, opensByDay } from '../calendar/day-data.ts'
import { dayOff } from '../calendar/days-off.ts'
import { findDayToClaim } from '../claims/claimable-day.ts'
import { isPositionWanted } from '../day/start-checks.ts'
import { isAttendanceLocked, type MissedDay, missedDays, requestEachDay, requestPeriod } from './lock-rules.ts'
import { checkDay, type Marking } from './marking-rules.ts'

const startOf = (date: Date | undefined): Date | undefined => date && toStartOfDay(date)
const toast = (text: string): void => showToast(text, 5000)

/** The position to be stored with the attendance; undefined when one is wanted and there is none, and the user is told. */
async function locate(): Promise<Partial<EmployeeAttendance> | undefined> {
  if (!isPositionWanted(parameters)) return {}
  const position = await findPosition()
  if (position) return positionTexts(position)
  await tell('Please on the GPS or location to  mark the attendance, after open the app.')
  return undefined
}

/** The request to mark this day late, if there was one. */
async function findRequest(fromDate: Date): Promise<AttendanceApproval | undefined> {
  const asked = new AttendanceApproval().with({ requestorCode: loginSession.sessionEmployeeCode, fromDate })
  const answer = await request('HR', 'HR_ATTENDANCE_LOCK_STATUS', { ATTENDANCE_DATE: asked })
  return answer.output(AttendanceApproval, 'ATTENDANCE_SELECTED_DATE')
}

/** Keeps whose request was sent last, when, and from which day on: its rows only come with the next download. */
const lastRequest = 'ATTENDANCE_LOCK_REQUEST'

/** Asks the manager once a day to open the missed days; whether the request was sent, now or before. */
async function askManager(missed: readonly MissedDay[], when: Marking['asksManager']): Promise<boolean> {
  const sending = [loginSession.sessionEmployeeCode, missed[0]?.date, getToday()].join()
  if (sending === (await phone.store.get(lastRequest))) {
    if (when === 'instead') toast('Attendance Lock request already sent')
    return true
  }
  const question = 'You have missed too many days. Do you want to ask your manager to open them for you ?'
  if (!(await ask(question))) return false
  const today = getToday()
  const { sessionEmployeeCode: employeeCode, sessionUserName } = loginSession
  const newRequest = () =>
    new AttendanceApproval().with({
      requestedDate: today,
      requestorCode: employeeCode,
      requestorName: sessionUserName,
      createdOn: today,
      createdBy: employeeCode,
      reporttoStatus: 'rts001',
    })
  const list = opensByDay() ? requestEachDay(missed, newRequest) : undefined
  const answer = await request(
    'HR',
    'HR_ATTENDANCE_LOCK_REQUEST_ACTION',
    {
      ATTENDANCE_LOCK_REQUEST_DATA: list ? list.at(-1) : requestPeriod(missed, newRequest()),
      ATTENDANCE_LOCK_PERIOD: list && lockPeriod(),
    },
    {
      lists: { ATTENDANCE_LOCK_REQUEST_DATA_LIST: list },
      remote: true,
      action: true,
      saving: sending,
      countsByItself: true,
    },
  )
  if (!answer.ok) return false
  await phone.store.set(lastRequest, sending)
  toast(`Attendance Lock request sent.${worksOffline() ? ' Synchronize when your manager has agreed.' : ''}`)
  return true
}

/** A day that may be marked. */
export interface OpenDay {
  date: Date
  off: LeaveTransaction | undefined
  employeeCode: string
  /** Names its marking, for the `saving` of the request. */
  saving: string
}

/** The day whose marking got no answer: the firm may have it, so that by now another one is next. */
let unheard: OpenDay | undefined

/** Checks the day by the firm's rules; undefined when it can't be marked, or the user doesn't want to. */
export async function openDay(date: Date): Promise<OpenDay | undefined> {
  const employeeCode = loginSession.sessionEmployeeCode
  if (unheard?.employeeCode === employeeCode && isSameDay(unheard.date, date)) return unheard
  const reported = await loadDcrDayData(employeeCode)
  if (!reported) return undefined
  const since = earliestNow(reported)
  if (since && new Date() < since) return void showToast('Please check current date in your device... ', 2000)
  if (!(await locate())) return undefined
  const { lastAttendance, lastExpense, lock } = reported
  const lastMarked = startOf(lastAttendance?.workDate)
  const lastClaimed = startOf(lastExpense?.claimDate)
  const [month, next, request] = await Promise.all([
    loadDaysOff(employeeCode, date),
    findDayToMark(employeeCode, lastMarked),
    opensByDay() ? findRequest(date) : undefined,
  ])
  const nextRequest = opensByDay() && next && !isSameDay(next, date) ? await findRequest(next) : undefined
  const today = getToday()
  const missed = missedDays(lastMarked, today, { ...month, leaves: reported.leaves, holidays: reported.holidays })
  const off = dayOff(date, month)
  const toClaim = isSameDay(lastMarked, lastClaimed) ? undefined : await findDayToClaim()
  if (toClaim === null) return undefined
  const { refusal, question, asksManager } = checkDay({
    day: date,
    today,
    next,
    joined: startOf(loginSession.sessionEmployee?.joinDate),
    off,
    lastMarked,
    lastClaimed,
    toClaim,
    isLocked: isAttendanceLocked(missed, lockPeriod()?.value, lock, today),
    opensByDay: opensByDay(),
    lock,
    request,
    nextRequest,
  })
  if (refusal) toast(refusal)
  if (refusal || (question && !(await ask(question)))) return undefined
  if (asksManager && (!(await askManager(missed, asksManager)) || asksManager === 'instead')) return undefined
  return { date, off, employeeCode, saving: newPrefixedRecordId('') }
}

/** Marks the day; whether that worked. If not, the user has been told. */
export async function saveAttendance(day: OpenDay, type: ListValue, remark: Remark): Promise<boolean> {
  const { date, off, employeeCode, saving } = day
  const position = await locate()
  if (!position) return false
  const now = new Date()
  const attendance = new EmployeeAttendance().with({
    employeeCode,
    workDate: date,
    attendance: opensByDay() ? date : now,
    typeOfWork: type.description,
    status: type.code,
    isWorkingHoliday: String(Boolean(off)),
    clientCreatedOn: now,
    secondAttendance: remark.choice?.code,
    remarks: remark.text || undefined,
    ...position,
  })
  const data = {
    SAVE_ATTENDANCE_DATA: attendance,
    EMPLOYEE_ATTENDANCE: attendance,
    ATTENDANCE_LOCK_DETAILS: lockPeriod(),
    LEAVE_TRANSACTION: off,
  }
  const saved = await request('HR', 'SAVE_ATTENDANCE_SERVICE', data, { saving, countsByItself: true })
  unheard = saved.isUnanswered ? day : undefined
  if (saved.ok) void uploadGroups()
  return saved.ok
}
