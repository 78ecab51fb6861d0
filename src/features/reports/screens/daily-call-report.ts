import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { formatDate } from '../../../framework/dates.ts'
import { is } from '../../../framework/text.ts'
import { Event } from '../../../records/calendar.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { oncePerPerson } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { missing } from '../../../shell/widgets/field-checks.ts'
import { rangeChecks } from '../choices.ts'

/** What an employee has called on between two days, alone or with others. */
export class DailyCallReportScreen extends ReportPage<EmployeeDetail> {
  constructor() {
    super({
      pageId: 'Daily Call Report',
      title: 'Daily Call Report ',
      criteria: {
        record: EmployeeDetail,
        fields: [
          { kind: 'date', key: 'startDate', hint: 'START DATE' },
          { kind: 'date', key: 'endDate', hint: 'END DATE' },
          { kind: 'choice', key: 'employeeCode', hint: 'EMPLOYEE NAME', shows: 'employeeName' },
          { kind: 'check', key: 'checkBox', label: 'INDEPENDENT CALL' },
          { kind: 'check', key: 'checkBox1', label: 'JCC CALL' },
        ],
        start: { checkBox: true },
        choices: { employeeCode: oncePerPerson() },
        checks: [
          ...rangeChecks,
          missing('employeeCode', 'Select Employee Name'),
          ['checkBox', ({ checkBox, checkBox1 }) => !checkBox && !checkBox1, 'Check Independent Call Or Jcc Call '],
        ],
        button: 'GO',
      },
      waits: true,
      clearsWhenRefused: true,
      load: asked => request('CALL_MANAGER', 'GET_DAILY_CALL_DETAILS', { EMPLOYEE_DETAILS: asked }),
      show(answer) {
        const calls = answer.list(Event, 'DAILY_CALL_DETAILS')
        if (!calls.length) return []
        const count = (of: (call: Event) => boolean): number => calls.filter(of).length
        const isOf = (type: string) => (call: Event) => is(call.partyType, type)
        return [
          keyFigures(
            { value: count(isOf('customer')), label: 'Doctor calls' },
            { value: count(isOf('chemist')), label: 'Chemist calls' },
            { value: count(({ subType }) => subType === 'JCC'), label: 'Joint calls' },
          ),
          figureList(calls, {
            lines: call => [
              call.partyName,
              [call.partyType, call.partyCode].filter(Boolean).join(' · '),
              call.deviationRemarks,
              call.deviationTextRemarks,
            ],
            figures: [{ head: '', of: ({ startDate }) => startDate && formatDate(startDate, 'MMM d'), width: 6 }],
          }),
        ]
      },
      empty: 'No Calls for selected date',
    })
  }
}
