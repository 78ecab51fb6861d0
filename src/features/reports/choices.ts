import type { Criteria } from '../../business/figures/report-criteria.ts'
import { parseDate } from '../../framework/dates.ts'
import { getMonthYearText } from '../../framework/days.ts'
import { EmployeeDetail } from '../../records/people.ts'
import { FrequencyVisitReport } from '../../records/reports-visits.ts'
import { endsEarly, missing } from '../../shell/widgets/field-checks.ts'

/** What a month field offers: the months' texts as `metDate`. */
export const monthChoices = (months: readonly Date[]): FrequencyVisitReport[] =>
  months.map(startDate => new FrequencyVisitReport().with({ startDate, metDate: getMonthYearText(startDate) }))

/** The first day of the month that the text names. */
export const monthOf = (text = ''): Date | undefined => parseDate(`01-${text}`, 'dd-MMM-yyyy')

/**
 * Names whom the report is about, by the territory that was chosen: an employee can stand in the team's list once more,
 * for a territory that is vacant since.
 */
export const ofChosen = (asked: FrequencyVisitReport, team: readonly EmployeeDetail[]): FrequencyVisitReport => {
  const entry = team.find(({ accountManagerCode }) => accountManagerCode === asked.accCode)
  return asked.with({ empCode: entry?.employeeCode ?? asked.empCode }).setPropertyValue('ACC_CODE', asked.accCode)
}

interface Range {
  startDate: Date | undefined
  endDate: Date | undefined
}

/** The checks that each report of a range of days makes first. */
export const rangeChecks = [
  missing<Range>('startDate', 'Select From Date from Date Field'),
  missing<Range>('endDate', 'Select To Date from Date Field'),
  endsEarly<Range>('startDate', 'endDate', 'Start Date Must Be Less than End Date'),
]

/** Asks between which days a report counts. */
export const rangeOfDays = (startDate: Date, endDate: Date): Criteria<EmployeeDetail> => ({
  record: EmployeeDetail,
  fields: [
    { kind: 'date', key: 'startDate', hint: 'From Date' },
    { kind: 'date', key: 'endDate', hint: 'To Date' },
  ],
  start: { startDate, endDate },
  checks: rangeChecks,
  button: 'Search',
})
