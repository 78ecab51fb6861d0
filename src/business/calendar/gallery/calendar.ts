import { addDays } from '../../../framework/days.ts'
import { stepMonth } from '../../../framework/month-grid.ts'
import { EmployeeAttendance, LeaveTransaction, LocationCalender } from '../../../records/people.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { DcrCalendarWidget } from '../day-calendar.ts'

const calendar = new LocationCalender().with({ saturday: true, sunday: true })

function month(date: Date) {
  const first = stepMonth(date, 0)
  const leave = (day: number, status: string, days = 0) =>
    new LeaveTransaction().with({
      leaveType: 'Casual',
      leaveDescription: 'Casual leave',
      status,
      startDate: addDays(first, day - 1),
      endDate: addDays(first, day - 1 + days),
    })
  const holiday = new LeaveTransaction().with({
    leaveType: 'Holiday',
    leaveDescription: 'Harvest festival',
    startDate: addDays(first, 14),
  })
  return { holidays: [holiday], leaves: [leave(9, 'rts002', 1), leave(19, 'rts001'), leave(24, 'rts003')] }
}

function dayCalendar() {
  const widget = new DcrCalendarWidget(
    { loadAttendanceStatus: () => {}, showExpenseNeed: () => {} },
    {
      dayData: async () => ({
        lastAttendance: new EmployeeAttendance().with({ workDate: new Date() }),
        lastExpense: undefined,
        lastSync: undefined,
        leaves: [],
        holidays: [],
        lock: undefined,
      }),
      calendar: async (_, date) => ({ calendar, holidays: month(date).holidays }),
      leaves: async (_, date) => month(date).leaves,
    },
  )
  widget.refreshDcrCalendar()
  widget.on('value', day => showToast(day.toDateString(), 2000))
  return widget
}

export default () => {
  const week = dayCalendar()
  week.foldToWeek()
  return { 'Day calendar': dayCalendar(), 'Folded to the week of the day': week }
}
