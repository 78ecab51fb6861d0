import { figureList, withUnit } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { dayOf, formatDate, isSameDay } from '../../../framework/dates.ts'
import { getToday } from '../../../framework/days.ts'
import { Event } from '../../../records/calendar.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { CallCoverageData } from '../../../records/reports-coverage.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

/** How many calls each of the user's team has made in a day; the server knows the latest. */
export class MyTeamCallsScreen extends ReportPage<EmployeeDetail> {
  constructor() {
    super({
      pageId: 'MY_TEAM_CALLS',
      title: 'My Team Calls Count Details',
      criteria: {
        record: EmployeeDetail,
        fields: [
          { kind: 'date', key: 'startDate', hint: 'Date' },
          { kind: 'check', key: 'checkBox', label: 'Is JCC?' },
        ],
        start: { startDate: getToday() },
      },
      load: ({ startDate, checkBox }) =>
        request(
          'REPORT',
          'MY_TEAM_CALLS',
          { SELECTED_DATE: new Event().with({ startDate }), IS_JCC: String(checkBox) },
          { remote: true },
        ),
      show(answer, { checkBox }) {
        const rows = answer.list(CallCoverageData, 'TEAM_CALLS_COUNT_OUT_PUT_LIST')
        if (!rows.length) return []
        return [
          figureList(rows, {
            head: 'Employee',
            lines: row => [row.empName, row.accMgr],
            figures: [
              { head: '#Dr', of: row => row.totalDoctorCalls },
              { head: '#Ch', of: row => row.totalChemistCalls },
            ],
            tap: row => pageNavigator.openPage(new MyTeamCallsPartyDetailsScreen(row, checkBox ?? false)),
          }),
        ]
      },
      empty: 'No Data Retrieved...!!!',
    })
  }
}

/** The calls behind one employee's counts, with their times. */
export class MyTeamCallsPartyDetailsScreen extends ReportPage {
  constructor(employee: CallCoverageData, jointOnly: boolean) {
    const day = employee.Startdate && dayOf(employee.Startdate)
    super({
      pageId: 'MyTeamCallsPartyDetailsScreen',
      title: employee.empName ?? '',
      load: () =>
        request(
          'REPORT',
          'MY_TEAM_CALLS_PARTY_DETAILS',
          { SELECTED_EMPLOYEE_DETAILS: employee, IS_JCC: String(jointOnly) },
          { remote: true },
        ),
      show: answer =>
        ['Customer', 'Chemist'].map(head =>
          figureList(answer.list(CallCoverageData, `${head.toUpperCase()}_CALL_LIST`), {
            head,
            lines: ({ empName }) => [empName],
            figures: [
              {
                head: 'Time',
                // A call that was reported on another day has that day's time, and an order has none.
                of: ({ Startdate: time }) =>
                  isSameDay(time, day)
                    ? time && withUnit(formatDate(time, 'hh:mm a'), formatWidgetDate(time))
                    : formatWidgetDate(day),
                width: 8,
              },
            ],
          }),
        ),
      empty: 'No Data Retrieved...!!!',
    })
  }
}
