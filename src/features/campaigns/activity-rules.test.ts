import { expect, test } from 'vitest'
import { addDays, getToday } from '../../framework/days.ts'
import { Decimal } from '../../framework/decimal.ts'
import { ListValue } from '../../framework/records/foundation.ts'
import { CampActivityDetails } from '../../records/campaigns.ts'
import { findFault } from '../../shell/widgets/field-checks.ts'
import { activityChecks } from './activity-rules.ts'
import { approvalLevel } from './services/activity-saves.ts'

const today = getToday()
const limits = { '02': '50000', '01': '10000' }

test.each([
  ['0', '01'],
  ['10000.00', '01'],
  ['10000.01', '02'],
  ['60000', '3'],
])('a cost of %s needs level %s', (cost, level) => {
  const values = Object.entries(limits).map(([code, description]) => new ListValue().with({ code, description }))
  expect(approvalLevel(values, Decimal.from(cost))).toBe(level)
})

const entry = (values: Partial<CampActivityDetails> = {}) =>
  new CampActivityDetails().with({
    campCode: 'C1',
    campPlanFromDate: today,
    campPlanToDate: today,
    estimationCost: Decimal.from(20_000),
    plannedPlace: 'Town Hall',
    ...values,
  })
const yesterday = addDays(today, -1)
const tomorrow = addDays(today, 1)

test.each<[string, string, Partial<CampActivityDetails>, number, string | undefined]>([
  ['a plan for today', 'PLANNED', {}, 2, undefined],
  [
    'nothing but a campaign',
    'PLANNED',
    { campPlanFromDate: undefined, plannedPlace: undefined },
    0,
    'Please Select Camp From Date ',
  ],
  [
    'a plan for yesterday',
    'PLANNED',
    { campPlanFromDate: yesterday },
    2,
    'Camp From  Date should not be less than Today Date.',
  ],
  [
    'an end before the beginning',
    'PLANNED',
    { campPlanFromDate: tomorrow },
    2,
    'Please Select Campaign To Date as after From Date',
  ],
  [
    'another number of doctors',
    'UNPLANNED',
    { noOfDoctors: 3 },
    4,
    'Please check your customer and the number of doctors ',
  ],
  ['no cost', 'PLANNED', { estimationCost: Decimal.zero }, 2, 'Please enter cost value is greater than zero '],
  ['a blank place', 'PLANNED', { plannedPlace: ' ' }, 2, 'Please enter Place'],
  [
    'an execution of tomorrow',
    'EXECUTION',
    { campPlanFromDate: tomorrow, campPlanToDate: tomorrow },
    2,
    'Camp Execution From  Date should not be greater than Today Date.',
  ],
  ['no doctors', 'PLANNED', {}, 0, 'Please click the add button to add the customers '],
])('%s', (_, mode, values, doctors, fault) => {
  expect(findFault(entry(values), activityChecks(mode, doctors, today))?.[2]).toBe(fault)
})
