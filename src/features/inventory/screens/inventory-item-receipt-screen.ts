import { copyBusinessData } from '../../../framework/record.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { User } from '../../../framework/records/security.ts'
import { is } from '../../../framework/text.ts'
import { ItemMasterDispatch } from '../../../records/inventory.ts'
import { showAlert } from '../../../shell/alert.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { type CollapsiblePanel, section } from '../../../shell/widgets/collapsible-panel.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileCheckBox } from '../../../toolkit/check-box.ts'
import { PageContainer, type Tool } from '../../../toolkit/page.ts'
import { ColumnPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { differs, isByReceipt, lineFault } from '../receipt-rules.ts'

interface OpenedParcel {
  lines: readonly ItemMasterDispatch[]
  received: Date
  /** What can be said about a difference. */
  reasons: readonly ListValue[]
  /** Whether parcels are received by their LR numbers. */
  setting: ListValue | undefined
}

/** One item of the parcel: how many were sent, and how many came. */
class ReceivedItem {
  readonly panel: CollapsiblePanel
  readonly #line: ItemMasterDispatch
  readonly #form = new Form<ItemMasterDispatch>(
    [
      { kind: 'number', key: 'dispatchQuantity', label: 'Dispatch.Qty' },
      { kind: 'number', key: 'receivedQuantity', label: 'Received.Qty' },
      { kind: 'number', key: 'availableQuantity', label: 'Available.Inventory' },
      { kind: 'choice', key: 'remarks', label: 'Remarks', shows: 'description', keeps: 'code' },
    ],
    { paired: true },
  )

  constructor(line: ItemMasterDispatch, reasons: readonly ListValue[], open: boolean) {
    this.#line = line
    const { itemName = '', dispatchQuantity, status } = line
    // The firm may send a line that waits with 0 as received.
    const isOpen = status !== 'Received' && !line.receivedQuantity
    const receivedQuantity = isOpen ? dispatchQuantity : line.receivedQuantity
    this.#form.offer('remarks', reasons)
    this.#form.fill(copyBusinessData(line, new ItemMasterDispatch()).with({ receivedQuantity }))
    const remark = reasons.find(({ code }) => is(code, line.remarks))
    this.#form.fillField('remarks', remark?.code)
    this.#form.enabled = false
    this.#form.enableField('receivedQuantity', isOpen)
    this.#form.on('input', () => {
      const isOther = differs(this.read())
      this.#form.enableField('remarks', isOther)
      if (!isOther) this.#form.fillField('remarks', undefined)
    })
    this.panel = section(itemName, this.#form, open)
    this.panel.countLabel.text = `${dispatchQuantity} Qty`
  }

  read(): ItemMasterDispatch {
    return this.#form.read(copyBusinessData(this.#line, new ItemMasterDispatch()))
  }

  mark(field: 'receivedQuantity' | 'remarks', why: string): void {
    this.panel.openSection()
    this.#form.markField(field, why)
  }
}

/** One parcel: its items, each with what came of it. */
export class InventoryItemReceiptScreen extends PageContainer {
  readonly #parcel: OpenedParcel
  readonly #items: readonly ReceivedItem[]
  readonly #receipt = new Form<ItemMasterDispatch>([
    { kind: 'text', key: 'invoiceNo', label: 'Invoice No' },
    { kind: 'text', key: 'lrNumber', label: 'LR Number' },
    { kind: 'text', key: 'recLrNumber', label: 'Recv. LR Number', hint: 'Rec. LR Number' },
  ])

  constructor(parcel: OpenedParcel) {
    super('INVENTORYMAINTENANCESCREEN')
    this.#parcel = parcel
    const { lines, reasons, setting } = parcel
    const first = lines[0] ?? new ItemMasterDispatch()
    const save: Tool = ['resources/images/icon/save.png', 'Save', () => this.save()]
    this.head('Inventory', first.status === 'Received' ? [] : [save])
    this.#items = lines.map((line, i) => new ReceivedItem(line, reasons, i === 0))

    const content = new ColumnPanel('receipt')
    if (isByReceipt(setting)) {
      this.#receipt.fill(first)
      this.#receipt.enabled = false
      this.#receipt.enableField('recLrNumber', !(first.receivedDate && first.recLrNumber))
      content.add(new WidgetLabel(first.itemTypeCode, 'receipt-type'), this.#receipt)
    }
    const expand = new MobileCheckBox('Expand')
    expand.on('value', open => {
      for (const { panel } of this.#items) panel.setSectionOpen(open)
    })
    this.setPageContent(content.add(expand, ...this.#items.map(({ panel }) => panel)))
  }

  save(): Promise<void> {
    return this.once(async () => {
      const { received, reasons } = this.#parcel
      const { lrNumber, recLrNumber } = this.#receipt.read(new ItemMasterDispatch())
      if (lrNumber && !recLrNumber) {
        this.#receipt.markField('recLrNumber', 'Provide Received LR Number')
        return showAlert('Provide Received LR Number')
      }
      const lines = this.#items.map(item => item.read().with({ receivedDate: received }))
      for (const [i, line] of lines.entries()) {
        const fault = lineFault(line, reasons)
        if (!fault) continue
        this.#items[i]?.mark(...fault)
        return showToast(fault[1], 5000)
      }
      await this.updateInventory(lines.map(line => (recLrNumber ? line.with({ recLrNumber }) : line)))
    })
  }

  async updateInventory(lines: ItemMasterDispatch[]): Promise<void> {
    const user = new User().with({ employeeID: loginSession.sessionEmployeeCode })
    const data = { LR_EDITIABLE: this.#parcel.setting, USER: user }
    const options = { lists: { INVENTORY_MAINTENANCE_UPDATE_DATA: lines }, saving: this.saving, countsByItself: true }
    const answer = await request('MM', 'INVENTORY_MANAGEMENT_UPDATE_SERVICE', data, options)
    if (!answer.ok) return
    showToast('The items are in your stock now.', 3000)
    this.goBack()
  }
}
