import { expect, test } from 'vitest'
import { CallManagerData } from '../../records/calls.ts'
import { EmployeeDetail } from '../../records/people.ts'
import { buildAttendance, buildEvent, chemist, doctor, placeAttendees, type Visit } from './visit-records.ts'

const colleague = new EmployeeDetail().with({ employeeCode: 'E2', userId: 'EV', hqName: 'Pune' })

function call(values: Partial<CallManagerData>, entries: Record<string, string> = {}): CallManagerData {
  const own = { attendeeId: 'AT1', attendeeCode: 'E1', employeeCode: 'E1', accountManagerCode: 'AM1' }
  const record = new CallManagerData().with({ ...own, partyCode: 'D1', latitude: '1.5', longitude: '2.5', ...values })
  for (const [key, value] of Object.entries({ DISABLE_DRAFT_CALL_SYS: 'true', ...entries }))
    record.setPropertyValue(key, value)
  return record
}

const planned = { typeOfEvent: 'Planned Event', eventStatus: 'Pending' }
const unplanned = { typeOfEvent: 'UnPlanned Event' }
const draft = { DISABLE_DRAFT_CALL_SYS: 'false' }

test.each<[string, typeof doctor, CallManagerData, Partial<Visit>, string]>([
  ['planned', doctor, call(planned), {}, 'own E1 met'],
  ['planned, as a draft', doctor, call(planned, draft), {}, 'own E1 draft'],
  ['to be continued', doctor, call({ ...planned, defaultStatus: 'WIP' }), {}, 'own E1 WIP'],
  [
    'planned, with a colleague',
    doctor,
    call(planned),
    { partners: [colleague] },
    'own E1 met, E2 Planned Event Pending',
  ],
  [
    'a planned draft, with a colleague',
    doctor,
    call({ ...planned, eventStatus: 'draft' }, draft),
    { partners: [colleague] },
    'own E1 draft, E2 Pune Pending',
  ],
  [
    'planned, with a colleague who had no part in it',
    doctor,
    call(planned),
    { partners: [new EmployeeDetail().with({ employeeCode: 'E3' })] },
    'own E1 met, E3 UnPlanned Event Pending',
  ],
  ['unplanned', doctor, call(unplanned), {}, 'E1 UnPlanned Event met'],
  ['unplanned, at a chemist', chemist, call(unplanned), {}, 'E1 UnPlanned Event met'],
  ['joined', chemist, call({ ...planned, jccTabEnable: true }, draft), {}, 'own E1 met'],
  [
    "joined on the team member's plan",
    doctor,
    call({ ...planned, jccTabEnable: true, attendeeCode: 'E9' }, { revjcctype: 'JCC' }),
    { partners: [colleague] },
    'E2 UnPlanned Event Pending, E1 UnPlanned Event met',
  ],
  [
    'a draft at a chemist, with one colleague more',
    chemist,
    call({ ...planned, eventStatus: 'draft' }, draft),
    { partners: [colleague, new EmployeeDetail().with({ employeeCode: 'E3' })] },
    'own E1 draft, E2 Pune Pending, E3 Planned Event Pending',
  ],
  [
    'reported for colleagues, too',
    doctor,
    call(unplanned),
    { partners: [colleague], partnersMet: true },
    'E2 UnPlanned Event met, E1 UnPlanned Event met',
  ],
  [
    'drafted for colleagues, too',
    doctor,
    call(planned, draft),
    { partners: [colleague], partnersMet: true },
    'own E1 draft, E2 Planned Event draft',
  ],
  ['of no known kind', doctor, call({}), {}, ''],
])('who took part in a call that is %s', (_, family, record, more, expected) => {
  const visit = { call: record, partners: [], ...more }
  const { own, added = [] } = placeAttendees(family, visit, buildEvent(family, visit))
  const rows = added.map(row => `${row.attendeeCode} ${row.typeOfEvent} ${row.eventStatus}`)
  expect([...(own ? [`own ${own.attendeeCode} ${own.eventStatus}`] : []), ...rows].join(', ')).toBe(expected)
})

test.each([
  ['where the phone is', { latitude: 3, longitude: 4 }, {}, ['3', '4']],
  ['where it was at the start', { latitude: 0, longitude: 0 }, { LATITUDE: '5.5', LONGITUDE: '6.5' }, ['5.5', '6.5']],
  ['nowhere, rather than where the doctor should be', undefined, { LATITUDE: '0.0', LONGITUDE: '0.0' }, []],
])('a call takes place %s', (_, position, entries, expected) => {
  const { latitude, longitude } = buildEvent(doctor, { call: call(planned, entries), partners: [], position })
  expect([latitude, longitude].filter(Boolean)).toEqual(expected)
})

test.each([doctor, chemist])(
  'why a call deviates from the plan goes with it, also when that was only typed',
  family => {
    const of = call(unplanned, { UNPLAN_TEXT_DEV_REMARKS: 'Road closed' })
    expect(buildEvent(family, { call: of, partners: [] }).deviationTextRemarks).toBe('Road closed')
  },
)

test('the party was met by the user, and each colleague was there', () => {
  const visit = { call: call(planned, draft), partners: [colleague] }
  const rows = buildAttendance(doctor, visit, buildEvent(doctor, visit))
  expect(rows.map(row => [row.employeeCode, row.partyType, row.partyCode, row.createdOn])).toEqual([
    ['E1', 'Customer', 'D1', undefined],
    ['E2', 'Employee', 'E2', undefined],
  ])
})
