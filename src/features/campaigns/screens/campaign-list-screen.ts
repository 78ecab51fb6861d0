import '../../../shell/widgets/questions.css'
import './campaigns.css'
import { type PartyListOptions, PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { formatDate } from '../../../framework/dates.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { CampaignManagementMaintenance } from '../../../records/campaigns.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { asking } from '../../../shell/widgets/questions.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { RowPanel } from '../../../toolkit/panel.ts'

export const periodText = (from: Date | undefined, to: Date | undefined, pattern: string): string =>
  [from, to].map(date => (date ? formatDate(date, pattern) : '')).join(' to ')

/** A range of days, as a campaign's own; without days the whole list is wanted. */
const askPeriod = (before: CampaignManagementMaintenance): Promise<CampaignManagementMaintenance | undefined> =>
  asking('Filter', (dialog, answer) => {
    const form = new Form<CampaignManagementMaintenance>([
      { kind: 'date', key: 'startDate', hint: 'From Date' },
      { kind: 'date', key: 'endDate', hint: 'To Date' },
    ])
    form.fill(before)
    const ok = new MobileButton('ok')
    ok.on('click', () => {
      const { startDate, endDate = startDate } = form.read(new CampaignManagementMaintenance())
      const days = new CampaignManagementMaintenance().with({ startDate: startDate ?? endDate, endDate })
      if (startDate && endDate && endDate < startDate)
        return showToast('Please Select Camp  To Date as after From Date', 3000)
      answer(days)
    })
    const cancel = new MobileButton('Cancel', () => dialog.hidePopup()).asSecond()
    dialog.add(form, new RowPanel('dialog-buttons').add(ok, cancel))
  })

interface CampaignListOptions<R extends BusinessData> extends Omit<PartyListOptions<R>, 'load' | 'tools'> {
  /** Asks for all, or for what falls into the range. */
  load: (range?: CampaignManagementMaintenance) => Promise<FrameworkContext>
  /** Stands in place of a filtered list without entries. */
  noneFound?: string
}

/** Campaigns or their plans, which can be narrowed to a range of days. */
export class CampaignListScreen<R extends BusinessData> extends PartyListScreen<R> {
  /** Forgets the range of days. */
  readonly showAll: () => Promise<void>

  constructor(options: CampaignListOptions<R>) {
    const { load, empty, noneFound = empty } = options
    let days = new CampaignManagementMaintenance()
    super({
      ...options,
      load: () => load(days.startDate && days),
      get empty() {
        return days.startDate ? noneFound : empty
      },
      tools: () => [['resources/images/filter.png', 'Filter', () => narrow()]],
    })
    const narrow = async (): Promise<void> => {
      days = (await askPeriod(days)) ?? days
      this.reload()
    }
    this.showAll = () => {
      days = new CampaignManagementMaintenance()
      return this.reload()
    }
  }
}
