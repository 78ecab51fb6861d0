import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getFirstDateOfMonth, getLastDateOfMonth, getToday, within } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { dayText, type Sql, sql, validOn } from '../../../framework/sql.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { FrequencyVisitReport } from '../../../records/reports-visits.ts'
import { reportedEmployee } from '../../../shell/team.ts'
import { callsOn, territoriesOf, vacantTerritory, validWithin } from './scope.ts'

interface Month {
  employeeCode: string
  vacant: EmployeeDetail | undefined
  first: Date
  last: Date
}

async function monthOf(context: FrameworkContext, db: Database): Promise<Month> {
  const asked = context.input(FrequencyVisitReport, 'FREQUNECY_VISIT_INPUT_DATA')
  const day = asked?.startDate ?? getToday()
  return {
    employeeCode: await reportedEmployee(context, db, asked?.empCode),
    vacant: await vacantTerritory(context, db, asked?.getPropertyValue('ACC_CODE') as string | undefined),
    first: getFirstDateOfMonth(day),
    last: getLastDateOfMonth(day),
  }
}

const callsOf = (customer: Sql, { first, last }: Month): Sql =>
  sql`${callsOn(customer)} and ${within('call.calldate', first, last)}`

/**
 * The employee's customers that are to be visited in the month: how often, and on how many days they were. Each who takes
 * part in a joint call reports it, and two phones of one user may report one visit. Of several targets the latest counts: by
 * a rule of SQLite's own, the other columns are those of the row that has the `max`.
 */
const customersOf = (month: Month): Sql => {
  const { employeeCode, vacant, first, last } = month
  return sql`
    select target.customercode, target.noofvisitspermonth as plan, max(target.startdate) as latest,
      (select count(distinct ${dayText('call.calldate')}) from ${callsOf(sql`target.customercode`, month)}) as times
    from sfa_call_target target join sfa_cust_acctmgr_map map on map.customercode = target.customercode
      and map.accountmanagercode = target.accountmanagercode and ${validWithin('map', first, last)}
    join sfa_customer doctor on doctor.customercode = target.customercode
    where target.accountmanagercode in (${territoriesOf(employeeCode, first, last, vacant)})
      and ${validWithin('target', first, last)}
    -- Whom the firm has ended isn't to be visited any more, but still counts where somebody has met them.
    group by target.customercode having ${validOn('doctor', last)} or times > 0`
}

/** By the number of planned visits: how many customers, and how many of them were visited once, twice and so on. */
async function countVisits(context: FrameworkContext, db: Database): Promise<void> {
  const month = await monthOf(context, db)
  const rows = await db.select(
    FrequencyVisitReport,
    sql`
    select plan as metcount, plan as totaldoctorscount, count(*) as totaltimesmetcount, sum(times = 0) as nometdoctorscount,
      sum(times = 1) as onetimevisit, sum(times = 2) as twotimevisit, sum(times = 3) as threetimevisit,
      sum(times = 4) as fourtimevisit, ${month.employeeCode} as empcode,
      ifnull(${month.vacant?.employeeName}, (select firstname from hr_employee
        where employeecode = ${month.employeeCode})) as employeename
    from (${customersOf(month)}) group by plan order by plan desc`,
  )
  context.addOutputListData('VISIT_TYPE_DETAILS', rows)
  context.addOutputListData('VISIT_COUNT_DETAILS', rows)
}

export const frequencyServices: Services = {
  FREQUENCY_VISIT_SERVICE: countVisits,

  /** The customers who were visited so many times, with the day of each call; without calls those who were not. */
  async CUSTOMER_VISIT_TYPE_SERVICE(context, db) {
    const month = await monthOf(context, db)
    const { metCount = 0, visitType } = context.input(FrequencyVisitReport, 'CUSTOMER_VISIT_TYPE_DETAILS') ?? {}
    const rows = await db.select(
      FrequencyVisitReport,
      sql`
      select customer.customercode as custcode, customer.customername, customer.speciality, visited.plan as visittype,
        call.calldate as startdate
      from (${customersOf(month)}) visited join sfa_customer customer on customer.customercode = visited.customercode
      left join (select partycode, max(calldate) as calldate from ${callsOf(sql`call.partycode`, month)}
        group by partycode, ${dayText('calldate')}) call
        on call.partycode = visited.customercode
      where visited.times = ${metCount} and visited.plan = ifnull(${visitType}, visited.plan)
      order by customer.customername collate nocase, call.calldate`,
    )
    context.addOutputListData('CUSTOMER_DETAILS', rows)
  },

  /** The same for the charts: who was met and who was not, and the visits by plan. */
  async DOCTOR_COVERAGE_SERVICE(context, db) {
    await countVisits(context, db)
    const rows = context.list(FrequencyVisitReport, 'VISIT_COUNT_DETAILS')
    const sum = (of: (row: FrequencyVisitReport) => number | undefined): number =>
      rows.reduce((total, row) => total + (of(row) ?? 0), 0)
    const totalDoctors = sum(row => row.totalDrs)
    const missed = sum(row => row.noMetDoctorsCount)
    context.addOutputListData('FREQUENCY_VISIT_DETAILS', rows)
    if (totalDoctors)
      context.addOutputListData('DOCTOR_COVERAGE_DATA', [
        new FrequencyVisitReport().with({ status: 'Met', metCount: totalDoctors - missed, totalDoctors }),
        new FrequencyVisitReport().with({ status: 'Not Met', metCount: missed, totalDoctors }),
      ])
  },
}
