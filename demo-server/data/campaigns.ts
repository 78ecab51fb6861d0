import { formatDate } from '../../src/framework/dates.ts'
import { addDays, getFirstDateOfMonth, getLastDateOfMonth } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { doctors, specialities } from './parties.ts'
import { people } from './people.ts'
import { areas } from './places.ts'

/** The campaigns of every month. */
const campaigns = table(
  'id speciality name',
  `
  CM  SPCAR  Heart Check Camp
  CD  SPDIA  Diabetes Awareness Days`,
)

/** What each representative has planned for them; approved ones can be reported. */
const plans = table(
  'id campaign cost status remarks',
  `
  CA  CM  4500   APPROVED  -
  CB  CM  7200   PENDING   Free ECG for everybody above 40
  CC  CD  18000  PENDING   Hall and projector are booked
  CE  CD  60000  REJECTED  Evening with dinner`,
)

export const rows: Area = today => {
  const first = getFirstDateOfMonth(today)
  const last = getLastDateOfMonth(today)
  const month = formatDate(first, 'yyyyMM')
  const manager = people.find(({ role }) => role === 'ABM')
  const planned = people
    .filter(({ role }) => role === 'MR')
    .flatMap(({ code, territory, firstName, lastName }) =>
      plans.map((plan, i) => {
        const campaign = campaigns.find(({ id }) => id === plan.campaign)
        const guests = doctors
          .filter(doctor => doctor.territory === territory && doctor.speciality.code === campaign?.speciality)
          .slice(i, i + 2)
        return {
          status: plan.status,
          createrName: `${firstName} ${lastName}`,
          activity: {
            id: `${plan.id}${month}${code}`,
            campCode: `${plan.campaign}${month}`,
            specialityCode: campaign?.speciality,
            customerCode: guests.map(doctor => doctor.code).join(),
            customerName: guests.map(doctor => doctor.name).join(),
            empCode: code,
            plannedPlace: areas.find(area => area.code === guests[0]?.area)?.name,
            campPlanFromDate: addDays(first, i),
            campPlanToDate: last,
            estimationCost: `${plan.cost}.00`,
            remarks: plan.remarks || undefined,
            campType: 'PLANNED',
            campStatus: 'PENDING',
            campApprovalStatus: plan.status,
          },
        }
      }),
    )
  return {
    sfa_camp_master: campaigns.map(({ id, speciality, name }) => ({
      id: `${id}${month}`,
      campCode: `${id}${month}`,
      campName: name,
      campType: 'Screening',
      divisionCode: 'DIV1',
      specialityCode: speciality,
      specialityName: specialities.find(({ code }) => code === speciality)?.name,
      startDate: first,
      endDate: last,
    })),
    sfa_camp_activity_details: planned.map(({ activity }) => activity),
    sfa_camp_approval_status: planned.map(({ status, createrName, activity }) => ({
      id: `S${activity.id}`,
      campActId: activity.id,
      campCode: activity.campCode,
      specialityCode: activity.specialityCode,
      customerCode: activity.customerCode,
      customerName: activity.customerName,
      createrCode: activity.empCode,
      createrName,
      approverCode: manager?.code,
      approverName: manager?.firstName,
      hierachyLevel: '1',
      approverStatus: status,
      approvalDate: first,
    })),
  }
}
