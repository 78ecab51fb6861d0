import { getToday } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { CustomerGroupingData, WeeklyPlanner } from '../../../records/call-planning.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { askPlanner } from './planner-host.ts'

/** Gives a customer group its day in the weekly pattern out of which plans are made. */
export class WeeklyPlanGroupMapScreen extends PageContainer {
  /** The mapping of the chosen week, day and group that is in force. */
  #known: WeeklyPlanner | undefined
  readonly #form: Form<WeeklyPlanner>
  #groups: CustomerGroupingData[] = []
  #loads = 0

  constructor() {
    super('WEEKLYGROUPMAPMOBILESCREEN')
    this.head('Weekly Plan group Map', [['resources/images/save.png', 'Save', () => this.#save()]])
    this.#form = new Form<WeeklyPlanner>([
      {
        kind: 'choice',
        key: 'Week',
        hint: 'Week Selection',
        missing: 'Please select week selection',
        shows: 'description',
        keeps: 'code',
      },
      {
        kind: 'choice',
        key: 'Day',
        hint: 'Day Selection',
        missing: 'Please select day selection',
        shows: 'description',
        keeps: 'code',
      },
      {
        kind: 'choice',
        key: 'groupid',
        hint: 'Group Selection',
        missing: 'Please select group selection',
        shows: 'groupName',
        keeps: 'groupID',
      },
      {
        kind: 'date',
        key: 'Startdate',
        hint: 'Start Date',
        missing: 'Please select start date ',
        check: date =>
          !this.#known && date < getToday() ? 'Start date should not be less than today date.' : undefined,
      },
      {
        kind: 'date',
        key: 'Enddate',
        hint: 'End Date',
        missing: 'Please select end date ',
        check: date => (date < this.#start ? 'End date should not be less than start date.' : undefined),
      },
    ])
    this.#form.on('value', key => {
      if (['Week', 'Day', 'groupid'].includes(key)) this.#findMapping()
    })
    this.setPageContent(this.#form)
    this.#load()
  }

  get #start(): Date {
    return this.#form.read(new WeeklyPlanner()).Startdate ?? new Date(0)
  }

  async #load(): Promise<void> {
    const answer = await askPlanner('WEEKLY_PLANNER_GROUP_MAP_ONLOAD_SERVICE_DATA')
    this.#form.offer('Week', answer.list(ListValue, 'WEEK_PLANNER_LIST'))
    this.#form.offer('Day', answer.list(ListValue, 'WEEK_DAYS_LIST'))
    this.#groups = answer.list(CustomerGroupingData, 'CUSTOMER_GROUP_DETAILS_LIST')
    this.#form.offer('groupid', this.#groups)
  }

  /** Once all three are chosen: their mapping is changed, or a new one begins. */
  async #findMapping(): Promise<void> {
    const load = ++this.#loads
    const chosen = this.#form.read(new WeeklyPlanner())
    const { Week, Day, groupid } = chosen
    const answer =
      Week && Day && groupid
        ? await askPlanner('GROUP_SELECTION_CHANGE_GET_ALREADY_DETAILS', {
            WEEK_SELECT_INPUT_DATA: new ListValue().with({ code: Week }),
            DAY_SELECT_INPUT_DATA: new ListValue().with({ code: Day }),
            GROUP_SELECT_INPUT_DATA: new CustomerGroupingData().with({ groupID: groupid }),
          })
        : undefined
    if (load !== this.#loads) return
    const before = this.#known
    this.#known = answer?.list(WeeklyPlanner, 'QUERY_DATA_LIST')[0]
    const { Startdate, Enddate } = this.#known ?? (before ? {} : chosen)
    this.#form.fill(chosen.with({ Startdate, Enddate }))
    this.#form.enableField('Startdate', !this.#known)
  }

  #save(): Promise<void> {
    return this.once(async () => {
      const fault = this.#form.fault()
      if (fault) return showToast(fault, 2000)
      const mapping = this.#form.read(new WeeklyPlanner())
      const id = this.#known?.id ?? newPrefixedRecordId('PLAN_ID')
      // Who holds two territories has groups in both.
      const { accountManagerCode: Accountmanagercode = getLoggedInEmployee().accountManagerCode } =
        this.#groups.find(({ groupID }) => groupID === mapping.groupid) ?? {}
      mapping.with({ id, Accountmanagercode }).setPropertyValue('PRIMARY_KEY', 'id')
      const service = 'SAVE_WEEKLY_PLANNER_GROUP_MAP'
      const options = { handles: ['DUBLICATE'], saving: this.saving, countsByItself: !this.#known }
      const answer = await askPlanner(service, { WEEKLY_PLANNER_INPUT_DATA: mapping }, options)
      if (answer.code === 'DUBLICATE') return showToast('The Group has been already mapped with the given date', 2000)
      if (!answer.ok) return
      showToast('The Weekly planner group has been maped successfully !!! ', 2000)
      this.#known = undefined
      this.#form.fill(new WeeklyPlanner())
      this.#form.enableField('Startdate', true)
    })
  }
}
