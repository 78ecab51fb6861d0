import { toStartOfDay } from '../../framework/dates.ts'
import {
  CampActivityDetails,
  type CampaignManagementMaintenance,
  type CampaignManagerExt,
} from '../../records/campaigns.ts'
import { type FieldCheck, missing, when } from '../../shell/widgets/field-checks.ts'

/** What an entry needs before it is saved; "PLANNED" is for a plan, the others for what took place. */
export function activityChecks(
  mode: string | undefined,
  doctors: number,
  today: Date,
): FieldCheck<CampActivityDetails>[] {
  const before = (date: Date | undefined, other: Date | undefined): boolean =>
    !!date && !!other && toStartOfDay(date) < toStartOfDay(other)
  return [
    missing('campCode', 'Please select Camp Name'),
    missing('campPlanFromDate', 'Please Select Camp From Date '),
    [
      'campPlanFromDate',
      entry => before(entry.campPlanFromDate, today),
      'Camp From  Date should not be less than Today Date.',
    ],
    missing('campPlanToDate', 'Please Select Camp To Date '),
    [
      'campPlanToDate',
      entry => before(entry.campPlanToDate, today),
      'Camp To  Date should not be less than Today Date.',
    ],
    [
      'campPlanToDate',
      entry => before(entry.campPlanToDate, entry.campPlanFromDate),
      'Please Select Campaign To Date as after From Date',
    ],
    [
      'noOfDoctors',
      entry => entry.noOfDoctors !== undefined && entry.noOfDoctors !== doctors,
      'Please check your customer and the number of doctors ',
    ],
    missing('estimationCost', 'Please enter the cost '),
    [
      'estimationCost',
      entry => (entry.estimationCost?.sign ?? 0) <= 0,
      'Please enter cost value is greater than zero ',
    ],
    missing('plannedPlace', 'Please enter Place'),
    ...when<FieldCheck<CampActivityDetails>>(mode !== 'PLANNED', [
      'campPlanFromDate',
      entry => before(today, entry.campPlanFromDate),
      'Camp Execution From  Date should not be greater than Today Date.',
    ]),
    ['customerCode', () => !doctors, 'Please click the add button to add the customers '],
  ]
}

/** The record to be saved. The form has the same fields for a plan and for what took place. */
export function activityOf(
  { campType, campCode: planned }: CampaignManagementMaintenance,
  entered: CampActivityDetails,
  doctors: readonly CampaignManagerExt[],
  stored?: CampActivityDetails,
): CampActivityDetails {
  const { campCode, campPlanFromDate, campPlanToDate, estimationCost, plannedPlace, noOfDoctors, remarks } = entered
  const { specialityCode } = entered
  const activity = new CampActivityDetails().with({
    id: stored?.id,
    approverActId: stored?.approverActId,
    approverCode: stored?.approverCode,
    approverStatus: stored?.approverStatus,
    campType,
    specialityCode,
    customerCode: doctors.map(({ customerCode }) => customerCode).join(),
    customerName: doctors.map(({ customerName }) => customerName).join(),
    remarks,
  })
  const plan = { campPlanFromDate, campPlanToDate, estimationCost, plannedPlace }
  if (campType === 'PLANNED')
    return activity.with({
      ...plan,
      campCode,
      actualCampCode: stored && campCode,
      campStatus: 'PENDING',
      campApprovalStatus: 'PENDING',
    })
  return activity.with({
    campCode: stored && planned,
    campPlanFromDate: stored?.campPlanFromDate,
    campPlanToDate: stored?.campPlanToDate,
    estimationCost: stored?.estimationCost,
    plannedPlace: stored?.plannedPlace,
    actualCampCode: campCode,
    actualPlace: plannedPlace,
    actualCost: estimationCost,
    campExeFromDate: campPlanFromDate,
    campExeToDate: campPlanToDate,
    noOfDoctors,
    campStatus: 'COMPLETED',
  })
}
