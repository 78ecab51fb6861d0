import { getToday } from '../../../framework/days.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { EventActivityStatus, MomPlanner } from '../../../records/meetings.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { tell } from '../../../toolkit/message-box.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { loadActivityInfo, saveActivityInfo } from '../activity-requests.ts'
import { type EditMode, editMode, infoFaults } from '../activity-rules.ts'

const changeable = {
  assignee: ['resolution', 'remark'],
  raiser: ['resolution', 'remark', 'status', 'conclusion', 'endDate'],
} as const

/** An activity's details, which its assignee and its raiser can change. */
export class ActivityInfoScreen extends PageContainer {
  readonly #activity: MomPlanner
  readonly #form = new Form<MomPlanner>([
    { kind: 'choice', key: 'resolution', label: 'Resolution : *', shows: 'description', keeps: 'code' },
    { kind: 'choice', key: 'status', label: 'Status : *', shows: 'description', keeps: 'code' },
    { kind: 'text', key: 'assignTo', label: 'Assign To:' },
    { kind: 'text', key: 'firstname', label: 'Host Name:' },
    { kind: 'date', key: 'startDate', label: 'Created On:' },
    { kind: 'date', key: 'endDate', label: 'Target Date:' },
    { kind: 'text', key: 'activityType', label: 'Activity Title:' },
    { kind: 'lines', key: 'followerName', label: 'participants:' },
    { kind: 'lines', key: 'remark', label: 'Remark : *' },
    { kind: 'lines', key: 'conclusion', label: 'Conclusion : *' },
  ])
  #mode: EditMode

  constructor(activity: MomPlanner, editable: boolean) {
    super('INFO_SCREEN')
    this.#activity = activity
    this.head('Activity Info')
    this.#form.enabled = false
    this.setPageContent(this.#form)
    this.#load(editable)
  }

  async #load(editable: boolean): Promise<void> {
    const answer = await loadActivityInfo(this.#activity)
    const [info] = answer.list(MomPlanner, 'ACTIVITY_INFO_RESULT')
    if (!answer.ok || !info) return
    for (const key of ['resolution', 'status'] as const) {
      const offered = answer.list(ListValue, `ACTIVITY_${key.toUpperCase()}_LIST`)
      this.#form.offer(key, offered)
      info[key] = offered.find(({ description }) => is(description, info[key]))?.code
    }
    this.#activity.with({ TargetDate: info.endDate, lastModifiedOn: info.lastModifiedOn })
    this.#form.fill(info)
    this.#mode = editable ? editMode(this.#activity, loginSession.sessionEmployeeCode) : undefined
    if (!this.#mode) return
    for (const key of changeable[this.#mode]) this.#form.enableField(key, true)
    this.showTools([['resources/images/save.png', 'Save', () => this.save()]])
  }

  save(): Promise<void> {
    return this.once(async () => {
      if (this.#form.fault()) return
      const entered = this.#form.read(new MomPlanner())
      const faults = infoFaults(entered, this.#mode, getToday())
      if (faults.length) return tell(faults.join('\n'))
      const { resolution, status, remark: remarks, conclusion, endDate } = entered
      const changed = new EventActivityStatus().with({ resolution, status, remarks, conclusion })
      const answer = await saveActivityInfo(this.#activity, changed, endDate, this.saving)
      if (!answer.ok) return
      showToast('The activity is saved.', 2000)
      this.goBack()
    })
  }
}
