import './campaigns.css'
import { getToday } from '../../../framework/days.ts'
import {
  CampActivityDetails,
  type CampActivityDetailsExt,
  CampaignManagementMaintenance,
  CampaignManagerExt,
} from '../../../records/campaigns.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { uploadGroups } from '../../../shell/upload.ts'
import { findFault } from '../../../shell/widgets/field-checks.ts'
import { Form, type FormField } from '../../../shell/widgets/form.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { TickPage } from '../../../shell/widgets/tick-page.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { picture } from '../../../toolkit/icons.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { ask, tell } from '../../../toolkit/message-box.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { activityChecks, activityOf } from '../activity-rules.ts'
import { CampaignListScreen, periodText } from './campaign-list-screen.ts'

const saved: Record<string, string> = {
  EXECUTION: 'Campaign Plan executed successfully',
  UNPLANNED: 'Un-Planned Campaign executed successfully',
}

const doctorTexts = ({ customerName, specialityName, custQualification }: CampaignManagerExt): Panel =>
  rowTexts(customerName, [specialityName, custQualification].filter(Boolean).join(' · '))

/** Ticks the doctors who take part. Those who were chosen before and aren't offered stay chosen. */
class CampSpecialityCustomerScreen extends TickPage<CampaignManagerExt> {
  constructor(
    { campName = '', startDate, endDate }: CampaignManagementMaintenance,
    offered: readonly CampaignManagerExt[],
    chosen: readonly CampaignManagerExt[],
    done: (doctors: CampaignManagerExt[]) => void,
  ) {
    const among = (list: readonly CampaignManagerExt[]) => (doctor: CampaignManagerExt) =>
      list.some(({ customerCode }) => customerCode === doctor.customerCode)
    const isOffered = among(offered)
    super({
      pageId: 'Camp Speciality Customer',
      title: campName,
      heading: startDate ? periodText(startDate, endDate, 'dd-MM-yy') : '',
      rows: offered,
      key: ({ customerCode }) => customerCode,
      text: ({ customerName }) => customerName,
      row: doctorTexts,
      ticked: among(chosen),
      match: 'STARTSWITH',
      empty: 'No data retrived',
      confirm: ['resources/images/nextMonth.png', 'Next'],
      done: ticked => done([...chosen.filter(doctor => !isOffered(doctor)), ...ticked]),
    })
  }
}

/** Plans something for a campaign, changes such a plan, or reports what took place; the plan's `campType` says which. */
export class CampaignPlanningDetailsScreen extends PageContainer {
  readonly #plan: CampaignManagementMaintenance
  readonly #stored: CampActivityDetailsExt | undefined
  readonly #form: Form<CampActivityDetails>
  readonly #list = new Panel('camp-doctors')
  #doctors: readonly CampaignManagerExt[] = []
  #campaigns: readonly CampaignManagerExt[]

  constructor(
    plan: CampaignManagementMaintenance,
    stored?: CampActivityDetailsExt,
    doctors: readonly CampaignManagerExt[] = [],
  ) {
    super('Campaign Planning Details')
    this.#plan = plan
    this.#stored = stored
    const { campName = '', campCode, specialityCode, startDate, endDate, campType } = plan
    this.#campaigns = [new CampaignManagerExt().with({ campCode, campName, specialityCode, startDate, endDate })]
    this.head(campName, [['resources/images/save.png', 'Save', () => this.save()]])
    const count: FormField<CampActivityDetails> = { kind: 'number', key: 'noOfDoctors', hint: 'no of doctors' }
    this.#form = new Form<CampActivityDetails>([
      { kind: 'choice', key: 'campCode', hint: 'Camp Name', shows: 'campName' },
      { kind: 'date', key: 'campPlanFromDate', hint: 'From Date' },
      { kind: 'date', key: 'campPlanToDate', hint: 'To Date' },
      ...(campType === 'PLANNED' ? [] : [count]),
      { kind: 'wholeRupees', key: 'estimationCost', hint: 'Cost' },
      { kind: 'text', key: 'plannedPlace', hint: 'Place' },
      { kind: 'lines', key: 'remarks', hint: 'Remarks' },
    ])
    this.#form.offer('campCode', this.#campaigns)
    this.#form.fill(stored ?? new CampActivityDetails().with({ campCode }))
    if (campType === 'EXECUTION')
      for (const key of ['campCode', 'estimationCost', 'plannedPlace'] as const) this.#form.enableField(key, false)

    const add = new Widget(
      element('button', 'movra_vko_button camp-add', 'ADD CUSTOMER', picture('resources/images/add.png')),
    )
    add.on('click', () => this.#chooseDoctors())
    this.setPageContent(
      new ColumnPanel('camp-activity').add(
        add,
        this.#list,
        new WidgetLabel('Camp Details', 'camp-heading'),
        this.#form,
      ),
    )
    this.#showDoctors(doctors)
    this.#loadCampaigns()
  }

  save(): Promise<void> {
    return this.once(async () => {
      const { campType = '' } = this.#plan
      const entered = this.#form.read(new CampActivityDetails())
      const fault = findFault(entered, activityChecks(campType, this.#doctors.length, getToday()))
      if (fault) {
        await tell(fault[2])
        return this.#form.markField(fault[0], fault[2])
      }
      if (!(await ask('Do you want to save the details ? '))) return
      entered.specialityCode = this.#chosen(entered.campCode).specialityCode
      const activity = activityOf(this.#plan, entered, this.#doctors, this.#stored)
      const { employeeCode: empCode, employeeName: empName } = getLoggedInEmployee()
      activity.with({ empCode, empName })
      const data = { CAMP_ACTIVITY_DETAILS_INSERT_DATA: activity }
      const options = { saving: this.saving, countsByItself: true }
      const answer = await request('CAMP', 'CAMP_ACTIVITY_SAVE_DATA', data, options)
      if (!answer.ok) return
      showToast(saved[campType] ?? answer.message, 2000)
      void uploadGroups()
      pageNavigator.goBackTo(campType === 'PLANNED' ? 'Campaign Planning' : 'Campaign Execution')
      const list = pageNavigator.currentPage
      if (list instanceof CampaignListScreen) await list.showAll()
    })
  }

  /** The campaign that is chosen now. */
  #chosen(campCode: string | undefined): CampaignManagementMaintenance {
    return this.#campaigns.find(campaign => campaign.campCode === campCode) ?? this.#plan
  }

  /** Others that run today can be chosen too. */
  async #loadCampaigns(): Promise<void> {
    const now = new Date()
    const asked = new CampaignManagementMaintenance().with({
      startDate: now,
      endDate: now,
      divisionCode: getLoggedInEmployee().divisionID,
    })
    const answer = await request('CAMP', 'CAMP_NAME_ONLOAD_DATA', { CAMP_DETAILS_ONLOAD_DATA: asked })
    const running = answer.list(CampaignManagerExt, 'CAMP_NAME_LIST')
    // Servers may leave out for which speciality they are.
    for (const campaign of running)
      if (campaign.campCode === this.#plan.campCode) campaign.specialityCode ??= this.#plan.specialityCode
    const own = this.#campaigns.filter(({ campCode }) => !running.some(other => other.campCode === campCode))
    this.#campaigns = [...own, ...running]
    this.#form.offer('campCode', this.#campaigns)
  }

  async #chooseDoctors(): Promise<void> {
    const { campCode } = this.#form.read(new CampActivityDetails())
    const campaign = this.#chosen(campCode)
    const answer = await request('CAMP', 'CAMP_CUSTOMER_DATA_ACTION', { CAMP_CUSTOMER_DATA: campaign })
    if (!answer.ok) return
    const offered = answer.list(CampaignManagerExt, 'SPECIALITY_BASED_CUSTOMER_LIST')
    const done = (doctors: CampaignManagerExt[]): void => this.#showDoctors(doctors)
    pageNavigator.openPage(new CampSpecialityCustomerScreen(campaign, offered, this.#doctors, done))
  }

  #showDoctors(doctors: readonly CampaignManagerExt[]): void {
    this.#doctors = doctors
    const rows = doctors.map(doctor => {
      const row = new FourCellRowPanel()
      const remove = (): void => this.#showDoctors(this.#doctors.filter(other => other !== doctor))
      row.setRowMiddleContent(doctorTexts(doctor))
      row.setRowTrailingIcon(new MobileImage('resources/images/closeButton.png', 'Remove', remove))
      return row
    })
    this.#list.showOnly(...rows)
  }
}
