import './trade.css'
import { OrderFooter } from '../../../business/orders/order-footer.ts'
import { PartyItemPanel } from '../../../business/parties/party-card.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { PurchaseOrderItem, PurchaseOrderMaster } from '../../../records/orders.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { uploadGroups } from '../../../shell/upload.ts'
import { openedSection } from '../../../shell/widgets/collapsible-panel.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { hinted } from '../../../shell/widgets/hinted.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { moneyText } from '../../../toolkit/currency.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel } from '../../../toolkit/panel.ts'
import { MobileTextField } from '../../../toolkit/text-field.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { variantText } from '../trade-lines.ts'

function itemCard(item: PurchaseOrderItem): PartyItemPanel<PurchaseOrderItem> {
  const { quantity, netValue } = item
  const card = new PartyItemPanel(item)
  card.setCardPartyName(variantText(item))
  card.setItemQuantityText(`Quantity : ${quantity}`)
  card.setItemValueText(`Order Value : ${netValue}`)
  return card
}

/** The order that a colleague took at a visit in which the user joined, with the user's own remarks. */
export class JccOrderScreen extends PageContainer {
  readonly #call: CallManagerData
  readonly #order = new ColumnPanel()
  readonly #remarks = hinted(new MobileTextField(), 'Jcc Remarks', 'JCC comments')

  constructor(call: CallManagerData) {
    super('FMCG_JCC_ORDER')
    this.#call = call
    this.head(call.partyName ?? '')
    this.setPageContent(new ColumnPanel().add(this.#order, this.#remarks))
    this.setPageFooter(new OrderFooter('Save', () => this.#save()))
    this.#load()
  }

  async #load(): Promise<void> {
    const data = { CALLMANAGER_DATA: this.#call, LOGGED_IN_EMP: getLoggedInEmployee() }
    const answer = await request('FMCG', 'LOAD_JCC_CALL_DETAILS', data, { remote: true })
    const order = answer.output(PurchaseOrderMaster, 'PURCHASE_ORDER_MASTER')
    if (!order) return
    const { employeeName, partyName, orderId, orderDate, totalOrderValue } = order
    const items = answer.list(PurchaseOrderItem, 'PURCHASE_ORDER_ITEM')
    this.#order.showOnly(
      new Panel('order-card').add(
        facts({
          'Employee name : ': employeeName,
          'Party name : ': partyName,
          'Order Id : ': orderId,
          'Order Date : ': formatWidgetDate(orderDate),
          'Net Value : ': moneyText(totalOrderValue),
        }),
      ),
      ...(items.length ? [openedSection('Ordered Items', new Panel().add(...items.map(itemCard)))] : []),
    )
  }

  /** The visit then counts as met for the user, too. */
  #save(): Promise<void> {
    return this.once(async () => {
      const { accountManagerCode, employeeName, employeeCode } = getLoggedInEmployee()
      const remarks = this.#remarks.getTextFieldText()?.trim() || undefined
      const call = this.#call.with({ accountManagerCode, employeeName, employeeCode, remarks })
      const options = { saving: this.saving, countsByItself: true }
      const { ok } = await request('FMCG', 'SAVE_CALL_TYPE_DETAILS', { CALL_MANAGER_DATA: call }, options)
      if (!ok) return
      uploadGroups()
      showToast('The call is saved.', 2000)
      this.goBack()
    })
  }
}
