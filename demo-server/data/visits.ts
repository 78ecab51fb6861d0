import { formatDate } from '../../src/framework/dates.ts'
import { getLastDateOfMonth } from '../../src/framework/days.ts'
import { stepMonth } from '../../src/framework/month-grid.ts'
import type { Bindable } from '../../src/framework/sql.ts'
import type { Area, DemoRows } from '../data.ts'
import { isAway, isMarked } from './attendance.ts'
import { items } from './materials.ts'
import { chemists, dealers, doctors, hospitals } from './parties.ts'
import { people } from './people.ts'
import { areas, lastWorkdayBefore, place, workdays } from './places.ts'
import { beats } from './planner.ts'
import { brands, products } from './products.ts'

type Person = (typeof people)[number]
type Doctor = (typeof doctors)[number]

interface Meeting {
  partyType: 'Customer' | 'Chemist' | 'Hospital'
  party: { code: string; name: string; area: string }
  doctor?: Doctor
  planned: boolean
}

interface Visit extends Meeting {
  id: string
  person: Person
  day: Date
  /** Which of the day's visits it is. */
  k: number
  /** Their manager comes along. */
  joint: boolean
  status: string
}

const manager = people.find(({ role }) => role === 'ABM')

/** An area a day: some of its doctors by turns and its chemists, and a hospital; now and then a doctor from elsewhere. */
function partiesOf({ code, territory, role }: Person, n: number): Meeting[] {
  const round = Math.floor(n / 5)
  if (role === 'TSR')
    return [0, 1, 2, 3].flatMap(i => {
      const party = dealers[(n * 4 + i) % dealers.length]
      return party ? [{ partyType: 'Chemist', party, planned: true }] : []
    })
  const own = areas.filter(({ town }) => town === people.find(person => person.code === code)?.town)
  const inArea = (step: number) => {
    const area = own[(n + step) % 5]?.code
    return <T extends { area: string }>(parties: T[]): T[] => parties.filter(party => party.area === area)
  }
  const here = inArea(0)
  const further = n % 5 === 2 ? inArea(1)(doctors).slice(round % 6, (round % 6) + 1) : []
  const doctor = (planned: boolean) => (party: Doctor) => ({
    partyType: 'Customer' as const,
    party,
    doctor: party,
    planned,
  })
  return [
    ...here(doctors)
      .filter((_, i) => (i + round) % 3 !== 0)
      .map(doctor(true)),
    ...here(chemists)
      .filter(chemist => chemist.territory === territory)
      .slice(0, 2)
      .map(party => ({ partyType: 'Chemist' as const, party, planned: true })),
    ...hospitals
      .filter(hospital => hospital.territory === territory)
      .filter((_, i) => i === n % 3)
      .map(party => ({ partyType: 'Hospital' as const, party, planned: true })),
    ...further.map(doctor(false)),
  ]
}

function visitsOn(person: Person, day: Date, n: number, today: Date, isNew: boolean): Visit[] {
  // Asha has closed her last working day, which she can claim.
  const isDraftDay = isNew && day.getTime() === (person.code === 'E1' ? today : lastWorkdayBefore(today)).getTime()
  const joins = person.role === 'MR' && (n + people.indexOf(person)) % 2 === 0
  return partiesOf(person, n).flatMap((made, k) => {
    const x = n * 7 + k
    if (!made.planned && day >= today) return []
    // The first call of a new firm's first day is over already.
    const isOver = day < today || (isNew && k === 0 && isMarked(day, person.code, today))
    let status = isOver ? 'met' : 'Pending'
    if (isDraftDay && k === 2 && made.planned && made.partyType === 'Customer') status = 'draft'
    else if (day < today && made.planned) {
      if (x % 13 === 5) status = 'Missed'
      else if (x % 17 === 3) status = 'not met'
    }
    const id = `EV${formatDate(day, 'yyyyMMdd')}${person.code}-${k + 1}`
    return [{ id, person, day, k, joint: joins && !!made.doctor && k < 2, status, ...made }]
  })
}

const pick = <T>(list: readonly T[], n: number): T => list[n % list.length] as T

/** Samples for the doctor of a visit. */
const itemRow = ({ id, person, day, doctor, status }: Visit, itemcode: string) => ({
  id: `${id}-0`,
  eventid: id,
  employeecode: person.code,
  customercode: doctor?.code,
  divisioncode: person.division,
  itemcode,
  issuedate: day,
  status,
})

/** What a visit left behind: brands shown, samples, orders, answers, or what the chemist has sold. */
function entriesOf(visit: Visit): DemoRows {
  const { id, person, day, party, partyType, doctor, status } = visit
  const x = Number(formatDate(day, 'dd')) + visit.k
  const createdOn = status === 'draft' ? null : day
  const employee = { employeeCode: person.code }
  const line = (n: number, values: Record<string, Bindable>) => ({ id: `${id}-${n}`, createdOn, ...values })
  const pob = {
    sfa_pob_details: [x, x + 5].map((n, i) => ({
      ...line(i, employee),
      eventId: id,
      requestorType: partyType,
      requestorId: party.code,
      productCode: pick(products, n).code,
      productName: pick(products, n).name,
      quantity: 5 + (n % 4) * 5,
      date: day,
      status: 'Pending',
    })),
  }
  if (doctor) {
    const { code: partyCode } = doctor
    const suited = brands.filter(({ speciality }) => !speciality || speciality === doctor.speciality.code)
    const shown = [pick(suited, x), pick(suited, x + 1)]
    const product = pick(
      products.filter(({ brand }) => brand === shown[0]?.code),
      x,
    )
    const item = pick(items, x)
    return {
      sfa_detailing_calllog: shown.map((brand, i) => ({
        ...line(i, employee),
        eventID: id,
        partyType,
        partyCode,
        detailCode: brand.code,
        detailType: 'E-Detailing',
        status: 'Sucess',
        callDate: day,
      })),
      sfa_brand_activity_outcome: [
        line(0, {
          eventId: id,
          partyCode,
          brandCode: shown[0]?.code,
          activity: `AC0${1 + (x % 3)}`,
          outCome: `OC0${1 + (x % 3)}`,
          nextFollowUp: `NF0${1 + (x % 3)}`,
        }),
      ],
      sfa_content_feedback: [
        line(0, {
          eventId: id,
          topicCode: product.code,
          topic: 'Brand',
          providedBy: partyType,
          providerID: partyCode,
          likes: pick(['Will try it', 'Prescribes already', 'Wants more data'], x),
        }),
      ],
      sfa_mm_item_transaction: [{ ...itemRow(visit, item.code), issuequantity: 2, plannedquantity: 0, createdOn }],
      ...(x % 3 === 0 && {
        sfa_followup_details: [
          line(0, {
            eventid: id,
            partycode: partyCode,
            accountmanagerCode: person.territory,
            description: `FU0${1 + (x % 4)}`,
            remarks: pick(['Asked for the study on long use', 'Wants samples for five patients', 'Call before ten'], x),
          }),
        ],
      }),
      ...(x % 4 === 0 && pob),
      ...(x % 5 === 0 && {
        sfa_survey_doctor_answer: ['SQ1', 'SQ3'].map((question, i) => ({
          ...line(i, employee),
          eventId: id,
          surveyId: 'SV1',
          surveyQuestionId: question,
          surveyAnswerId: `${question}-A${1 + (x % 2)}`,
          customerCode: partyCode,
          surveyDate: day,
        })),
      }),
      ...(visit.joint && {
        sfa_survey_jccinput: [
          line(0, {
            eventId: id,
            surveyId: 'SV3',
            surveyQuestionId: 'SQ7',
            surveyAnswerId: `SQ7-A${1 + (x % 2)}`,
            customerCode: partyCode,
            fromjccempcode: manager?.code,
            toJCCEmpCode: person.code,
            jccInputDate: day,
          }),
        ],
      }),
    }
  }
  if (partyType !== 'Chemist' || person.role !== 'MR') return {}
  const [first, second] = doctors.filter(({ area }) => area === party.area)
  const rcpaId = `RC${id}`
  return {
    sfa_rcpa: [
      { rcpaId, eventId: id, ...employee, providerType: 'Chemist', providerCode: party.code, rcpaDate: day, createdOn },
    ],
    sfa_rcpa_detail: [first, second].map((prescriber, i) => ({
      ...line(i, { rcpaID: rcpaId, prescribedBy: prescriber?.code }),
      productCode: pick(brands, x + i).code,
      soldQuantity: 20 + (x % 6) * 5,
      compQuantity: 12 + (x % 5) * 4,
    })),
    sfa_rcpa_competitor_details: [
      line(0, {
        rcpaId,
        eventId: id,
        brandCode: pick(brands, x).code,
        brandName: pick(brands, x).name,
        customerCode: first?.code,
        customerName: first?.name,
        competitorCode: 'CO1',
        competitorBrandCode: `CO1-${pick(brands, x).code}`,
        competitorBrandName: `Nor${pick(brands, x).short}`,
        quantity: 12 + (x % 5) * 4,
      }),
    ],
    ...(x % 3 === 0 && pob),
  }
}

/** A visit as it stands in the calendar. */
export const eventRow = (
  eventID: string,
  { territory }: Person,
  startDate: Date,
  partyType: Meeting['partyType'],
  party: Meeting['party'],
) => ({
  eventID,
  title: `Meet ${partyType === 'Customer' ? 'Doctor' : partyType}`,
  eventType: 'CALLPLAN',
  startDate,
  endDate: startDate,
  partyType,
  partyCode: party.code,
  partyName: party.name,
  accountManagerCode: territory,
  location: party.area,
})

/** Somebody who has made a visit. */
export const attendeeRow = (eventID: string, { code, firstName, territory }: Person, startDate: Date) => ({
  attendeeID: `${eventID}-${code}`,
  eventID,
  attendeeType: 'Employee',
  attendeeCode: code,
  attendeeName: firstName,
  accountManagerCode: territory,
  typeOfEvent: 'UnPlanned Event',
  eventStatus: 'met',
  startDate,
})

function rowsOf(visit: Visit, today: Date): DemoRows {
  const { id, person, day, k, partyType, party, planned, joint, status } = visit
  const createdOn = day < today || status === 'met' ? day : undefined
  const stamps = createdOn ? { createdOn } : {}
  const attending = [person, ...(joint && manager ? [manager] : [])]
  const isOver = status === 'met' || status === 'not met' || status === 'draft'
  const beat = beats.find(({ areas }) => areas.includes(party.area))
  const groupCode = person.role === 'TSR' ? beat?.code : `GR-${party.area}`
  const entries = status === 'met' || status === 'draft' ? entriesOf(visit) : {}
  // Some samples are set aside for a doctor who is still to be visited.
  const isReserved = status === 'Pending' && k === 1 && visit.doctor && day <= getLastDateOfMonth(today)
  return {
    cm_event: [
      {
        ...eventRow(id, person, day, partyType, party),
        groupCode,
        reminder: status === 'met' ? 'met' : undefined,
        calltype: status === 'met' ? 'CT01' : undefined,
        startTime: createdOn && new Date(day.getTime() + (9.5 + k * 0.75) * 3_600_000),
        latitude: status === 'met' ? place(party.area, k + 3).latitude : undefined,
        longitude: status === 'met' ? place(party.area, k + 3).longitude : undefined,
        ...stamps,
      },
    ],
    cm_event_attendees: attending.map(attendee => ({
      ...attendeeRow(id, attendee, day),
      typeOfEvent: planned ? 'Planned Event' : 'UnPlanned Event',
      eventStatus: attendee === person || status === 'met' ? status : status.replace('draft', 'Pending'),
      groupCode,
      ...stamps,
    })),
    sfa_call_attendance: (isOver ? attending : []).map(attendee => ({
      id: Number(formatDate(day, 'yyyyMMdd')) * 1000 + (people.indexOf(person) * 4 + people.indexOf(attendee)) * 20 + k,
      eventID: id,
      employeeCode: attendee.code,
      partyType,
      partyCode: party.code,
      callDate: day,
      status: status.replace('draft', 'met'),
      reason: status === 'not met' ? (partyType === 'Customer' ? 'CR02' : 'HR02') : undefined,
      createdOn: status === 'draft' ? null : day,
    })),
    ...entries,
    ...(isReserved && {
      sfa_mm_item_transaction: [{ ...itemRow(visit, 'IT01'), issuequantity: 0, plannedquantity: 2 }],
    }),
  }
}

export const rows: Area = (today, isNew) => {
  const all: Record<string, Record<string, Bindable>[]> = {}
  const add = (more: DemoRows): void => {
    for (const [table, list] of Object.entries(more)) {
      all[table] ??= []
      all[table].push(...list)
    }
  }
  const months = isNew ? [-2, -1, 0, 1] : [0, 1]
  const travelling = people.filter(({ role }) => role !== 'ABM')
  for (const month of months) {
    const days = workdays(today, month)
    // Whoever starts on a Sunday finds a plan, too.
    if (month === 0 && !days.some(day => day.getTime() === today.getTime())) days.push(today)
    for (const person of travelling)
      for (const [n, day] of days.entries())
        if ((isNew || day >= today) && !isAway(person.code, day, today))
          for (const visit of visitsOn(person, day, n, today, isNew)) add(rowsOf(visit, today))
  }
  add({
    sfa_callplanner_status: people.flatMap(({ code, territory }, i) =>
      months.map(step => {
        const at = stepMonth(today, step)
        return {
          id: Number(formatDate(at, 'yyyyMM')) * 10 + i,
          employeeCode: code,
          accountManagerCode: territory,
          month: at.getMonth() + 1,
          year: at.getFullYear(),
          // Ravi has sent his next month to Meera; the others still plan theirs.
          processStatus: step <= 0 ? 'APPROVED' : code === 'E2' ? 'REVIEW' : 'WIP',
        }
      }),
    ),
  })
  return all
}
