import '../../../shell/widgets/questions.css'
import './campaigns.css'
import { CampActivityDetailsExt, CampaignApproval, CampaignApprovalExt } from '../../../records/campaigns.ts'
import { request } from '../../../shell/request.ts'
import { uploadGroups } from '../../../shell/upload.ts'
import { section } from '../../../shell/widgets/collapsible-panel.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { type AnyWidget, ColumnPanel, Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { periodText } from './campaign-list-screen.ts'

interface ApprovalOptions<R> {
  pageId: string
  title: string
  /** Undefined when there was no answer. */
  load: () => Promise<R[] | undefined>
  draw: (waiting: R[], reload: () => void) => AnyWidget[]
  /** Stands there when nothing waits; without it the page is left. */
  none?: string
}

/** What waits for the manager's decision, read anew whenever the page comes into sight. */
class ApprovalPage<R> extends PageContainer {
  readonly #options: ApprovalOptions<R>
  readonly #content = new ColumnPanel('approvals')

  constructor(options: ApprovalOptions<R>) {
    super(options.pageId)
    this.#options = options
    this.head(options.title)
    this.setPageContent(this.#content)
    this.reload()
  }

  override onShownAgain(): void {
    this.reload()
  }

  async reload(): Promise<void> {
    const { load, draw, none } = this.#options
    const waiting = await load()
    if (waiting?.length) this.#content.showOnly(...draw(waiting, () => this.reload()))
    else if (waiting && none) this.#content.showOnly(new WidgetLabel(none, 'empty-list'))
    else if (waiting) this.goBack()
  }
}

async function loadApprovals(): Promise<CampaignApprovalExt[] | undefined> {
  const answer = await request('CAMP', 'APPROVAL_ONLOAD_DATA')
  return answer.ok ? answer.list(CampaignApprovalExt, 'CAMP_APPROVAL_ONLOAD_DETAILS_LIST') : undefined
}

const daysOf = ({ campPlanFromDate, campPlanTodate }: CampaignApprovalExt): string =>
  periodText(campPlanFromDate, campPlanTodate, 'dd-MMM-yyyy')

function tapRow(content: AnyWidget, tap: () => void): FourCellRowPanel {
  const row = new FourCellRowPanel('button')
  row.setRowMiddleContent(content)
  row.on('click', tap)
  return row
}

/** Whose campaigns wait for the manager. */
export class CampaignApprovalScreen extends ApprovalPage<CampaignApprovalExt> {
  constructor() {
    super({
      pageId: 'Campaign Approval ',
      title: 'Campaign Approval',
      load: loadApprovals,
      none: 'No Campaign approvals',
      draw: entries =>
        [...Map.groupBy(entries, ({ createrCode }) => createrCode).values()].map(own => {
          const lines = own.map(entry =>
            new Panel('approval-line').add(new WidgetLabel(`${entry.campName}  -  `), new WidgetLabel(daysOf(entry))),
          )
          const content = new Panel().add(rowTexts(own[0]?.createrName), ...lines)
          return tapRow(content, () => pageNavigator.openPage(new EmpBasedCampApprovalDetailsScreen(own)))
        }),
    })
  }
}

/** One employee's waiting plans by campaign. */
class EmpBasedCampApprovalDetailsScreen extends ApprovalPage<CampaignApprovalExt> {
  constructor([first]: readonly CampaignApprovalExt[]) {
    super({
      pageId: 'Emp based camp screen',
      title: first?.createrName ?? '',
      load: async () => (await loadApprovals())?.filter(({ createrCode }) => createrCode === first?.createrCode),
      draw: entries =>
        [...Map.groupBy(entries, ({ campCode }) => campCode).values()].map(group => {
          const rows = group.map(entry =>
            tapRow(rowTexts(daysOf(entry), entry.customerName), () =>
              pageNavigator.openPage(new CampApprovalRejectionScreen(entry)),
            ),
          )
          return section(group[0]?.campName ?? '', new Panel().add(...rows), true)
        }),
    })
  }
}

const decisions = {
  APPROVED: ['Approve', 'Do you want to approve this campaign?', 'The campaign is approved.'],
  REJECTED: ['Reject', 'Do you want to reject this campaign?', 'The campaign is rejected.'],
} as const

/** What one employee has planned, each plan to be approved or rejected; the one that was opened comes first. */
class CampApprovalRejectionScreen extends ApprovalPage<CampActivityDetailsExt> {
  constructor(entry: CampaignApprovalExt) {
    const decide = async (
      { approverActId: id, lastModifiedOn }: CampActivityDetailsExt,
      approverStatus: keyof typeof decisions,
    ): Promise<boolean> => {
      const [, question, done] = decisions[approverStatus]
      if (!(await ask(question))) return false
      const step = new CampaignApproval().with({ id, approverStatus, lastModifiedOn })
      const options = { saving: `CAMPAIGN ${id}` }
      const answer = await request('CAMP', 'CAMP_REJECT_SERVICE', { CAMP_REJECT_INPUT_DATA: step }, options)
      if (!answer.ok) return false
      showToast(answer.message || done, 2000)
      void uploadGroups()
      return true
    }
    super({
      pageId: 'Camp Approval and Rejection',
      title: entry.createrName ?? '',
      async load() {
        const answer = await request('CAMP', 'APPROVAL_REJECTION_SCREEN_DATA', {
          CAMP_APPROVE_REJECTION_ONLOAD_DATA: entry,
        })
        return answer.ok ? answer.list(CampActivityDetailsExt, 'APPROVAL_REJECTION_ONLOADLIST') : undefined
      },
      draw: (activities, reload) =>
        activities.map((activity, i) => {
          const { campName = '', customerName = '', plannedPlace, estimationCost, remarks } = activity
          const about = facts({
            Period: periodText(activity.campPlanFromDate, activity.campPlanToDate, 'dd-MMM-yyyy'),
            Place: plannedPlace,
            Cost: estimationCost?.toString(),
            Remarks: remarks,
          })
          const buttons = Object.entries(decisions).map(([status, [text]]) => {
            const button = new MobileButton(text)
            if (status === 'REJECTED') button.asSecond()
            button.on('click', async () => {
              if (await decide(activity, status as keyof typeof decisions)) reload()
            })
            return button
          })
          const plan = new ColumnPanel().add(about, new RowPanel('dialog-buttons').add(...buttons))
          return section(campName, section(customerName.replaceAll(',', ', '), plan, true), i === 0)
        }),
    })
  }
}
