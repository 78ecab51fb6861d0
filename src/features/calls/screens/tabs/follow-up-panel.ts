import { callRow } from '../../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../../framework/context.ts'
import { BrandDetailsData } from '../../../../records/call-products.ts'
import { FollowUpData } from '../../../../records/follow-ups.ts'
import { tickRow } from '../../../../shell/widgets/tick-row.ts'
import { MobileTextArea } from '../../../../toolkit/text-area.ts'
import type { TabEntries, TabHost } from '../call-tab.ts'
import { ListTab } from './list-tab.ts'

/** What is to be done until the next visit, with one remark for all of it. */
export class FollowUpPanel extends ListTab<BrandDetailsData, true> {
  protected readonly service = 'LOAD_FOLLOW_UP_DETAILS'
  protected override readonly callKey = 'FOLLOW_UP_DETAILS_DATA'
  readonly #remarks = new MobileTextArea()

  constructor() {
    // Servers answer the kinds of follow-up as brands.
    super({ rows: BrandDetailsData, code: 'brandCode', name: 'brandName', empty: 'No Follow-Up' })
    this.#remarks.setFieldPlaceholder('Remarks')
    this.#remarks.el.classList.add('call-remarks')
    this.add(this.#remarks)
  }

  getFollowUpRecords(): FollowUpData[] {
    const { call } = this
    return this.list.entries().map(([{ brandCode }]) =>
      callRow(new FollowUpData(), call, {
        eventid: call.eventId,
        partycode: call.partyCode,
        accountmanagerCode: call.accountManagerCode,
        description: brandCode,
        remarks: this.beside,
      }),
    )
  }

  override entries(): TabEntries {
    return { followUps: this.getFollowUpRecords() }
  }

  protected override get beside(): string {
    return this.#remarks.getTextFieldText() ?? ''
  }

  protected override set beside(text: string) {
    this.#remarks.setTextFieldValue(text)
  }

  protected override offered(answer: FrameworkContext, visit: TabHost): BrandDetailsData[] {
    const kinds = super.offered(answer, visit)
    this.beside = kinds.find(kind => kind.givenremarks)?.givenremarks ?? ''
    this.#remarks.setFieldEnabled(!this.locked)
    return kinds
  }

  protected stored({ eventId }: BrandDetailsData): true | undefined {
    return eventId ? true : undefined
  }

  protected row(kind: BrandDetailsData, entry: true | undefined, set: (entry?: true) => void) {
    return tickRow(this.nameOf(kind), {
      id: kind.brandCode,
      ticked: !!entry,
      enabled: !this.locked,
      toggled: on => set(on || undefined),
    })
  }
}
