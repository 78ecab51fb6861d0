import { expect, test } from 'vitest'
import { addDays, getToday } from '../../framework/days.ts'
import { EventActivity, MomPlanner } from '../../records/meetings.ts'
import { EmployeeDetail } from '../../records/people.ts'
import { activityRequest } from './activity-records.ts'
import { creationFaults, editMode, infoFaults, listKey, searchFaults } from './activity-rules.ts'

const today = getToday()
const yesterday = addDays(today, -1)
const whole = { activitytitle: 'Count', priority: 'P1', assignto: 'E2', raisedby: 'E1', targetdate: today }

test.each<[string, Partial<EventActivity>, string[]]>([
  ['for today', {}, []],
  [
    'with a blank title, for nobody',
    { activitytitle: ' ', assignto: undefined },
    ['Please Enter Activity Title', 'Please Select Assign To'],
  ],
  ['without a priority', { priority: undefined }, ['Please Select Activity Priority']],
  ['for oneself', { assignto: 'E1' }, ['Assigned To and Raised By Should Not be Same']],
  ['without a day', { targetdate: undefined }, ['Please Select Target Date']],
  ['for yesterday', { targetdate: yesterday }, ['TargetDate Must be Greater than Equal Today Date']],
])('an activity %s', (_, values, faults) => {
  expect(creationFaults(new EventActivity().with({ ...whole, ...values }), true, today)).toEqual(faults)
})

test('who was assigned an activity may change less of it than who raised it', () => {
  const activity = new MomPlanner().with({ assignToEmpCode: 'e1', raisedBy: 'E3', endDate: yesterday })
  const modes = ['E1', 'E3', 'E2'].map(code => editMode(activity, code))
  expect(modes).toEqual(['assignee', 'raiser', undefined])
  expect(modes.map(mode => infoFaults(activity, mode, today))).toEqual([
    ['Please Enter the Remarks'],
    ['Target date must be greater than or equal today date', 'Please Enter the Remarks', 'Please Enter the Conclusion'],
    [],
  ])
})

test('only the first search may ask for everybody', () => {
  const employee = (employeeCode?: string, employeeName?: string) =>
    new EmployeeDetail().with({ employeeCode, employeeName })
  const listed = [employee('E1', 'ASHA'), employee('E2', 'RAVI')]
  expect(searchFaults(undefined, employee())).toEqual([])
  expect(searchFaults(listed, employee())).toEqual(['Please Enter EmployeeName or EmployeeCode'])
  expect(searchFaults(listed, employee('E1', 'RAVI'))).toEqual([
    'Employee Code Already Exists',
    'Employee Name Already Exists',
  ])
  expect(searchFaults(listed, employee('E3'))).toEqual([])
})

test('a new activity names the assignee first, then the raiser', () => {
  const [assignee, raiser] = ['E2', 'E1'].map(code =>
    new EmployeeDetail().with({ employeeCode: code, employeeName: code }),
  )
  const { data, lists } = activityRequest(
    new EventActivity().with(whole),
    assignee as EmployeeDetail,
    raiser as EmployeeDetail,
  )
  expect(lists.ACTIVITY_SAVE_DATA_INPUT_LIST).toMatchObject([
    {
      attendeesFollowerList: [
        { followercode: 'E2', followerType: 'ASSIGNTO' },
        { followercode: 'E1', followerType: 'RAISEDBY' },
      ],
    },
  ])
  expect(lists.EVENT_ATTENDEES_BEAN_LIST).toMatchObject([{ employeeCode: 'E2' }, { employeeCode: 'E1' }])
  expect(data.ACTIVITY_MAIL_INFO?.getPropertyValue('targetDate')).toMatch(/^\d\d\/\d\d\/\d{4}$/)
  expect([listKey('low'), listKey('low', 'medium')]).toEqual(['LOW_RESOLUTION_LIST', 'WEEK_LOW_RESOLUTION_LIST'])
})
