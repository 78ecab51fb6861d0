import { callRow } from '../../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../../framework/context.ts'
import { ListValue } from '../../../../framework/records/foundation.ts'
import { BrandDetailsData } from '../../../../records/call-products.ts'
import { ContentFeedback } from '../../../../records/detailing.ts'
import { rowTexts } from '../../../../shell/widgets/rows.ts'
import { Panel } from '../../../../toolkit/panel.ts'
import type { TabEntries, TabHost } from '../call-tab.ts'
import { ListTab } from './list-tab.ts'
import { valueCombo } from './value-combo.ts'

/** What the doctor says to each product. */
export class ProductFeedbackTab extends ListTab<BrandDetailsData, string> {
  protected readonly service = 'LOAD_PRODUCT_SERVICE'
  #answers: ListValue[] = []

  constructor() {
    super({ rows: BrandDetailsData, code: 'productCode', name: 'productname', empty: 'No Active Product' })
  }

  getProductFeedback(): ContentFeedback[] {
    const { call } = this
    return this.list
      .entries()
      .filter(([, likes]) => likes.trim())
      .map(([{ productCode }, likes]) =>
        callRow(new ContentFeedback(), call, {
          topic: 'Brand',
          topicCode: productCode,
          likes,
          eventId: call.eventId,
          providedBy: call.attendeeName,
          providerID: call.attendeeCode,
        }),
      )
  }

  override entries(): TabEntries {
    return { feedback: this.offersNothing ? undefined : this.getProductFeedback() }
  }

  protected override offered(answer: FrameworkContext, visit: TabHost): BrandDetailsData[] {
    this.#answers = answer.list(ListValue, 'CONTENT_FEEDBACK_FW_LIST')
    return super.offered(answer, visit)
  }

  protected stored({ givenFeedBack }: BrandDetailsData): string | undefined {
    return givenFeedBack
  }

  protected row(product: BrandDetailsData, likes: string | undefined, set: (likes?: string) => void) {
    const answers = this.#answers
    const known = answers.find(({ description }) => description === likes)
    return new Panel('entry-block').add(
      rowTexts(this.nameOf(product)),
      valueCombo({
        values: answers,
        // An answer that the firm no longer offers stays as it was given.
        chosen: known ?? (likes ? new ListValue().with({ description: likes }) : undefined),
        placeholder: 'Feedback',
        about: this.nameOf(product),
        id: product.productCode,
        enabled: !this.locked,
        choose: value => set(value?.description),
      }),
    )
  }
}
