import './inventory.css'
import type { FrameworkContext } from '../../../framework/context.ts'
import { getToday } from '../../../framework/days.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { ItemMasterDispatch } from '../../../records/inventory.ts'
import { showAlert } from '../../../shell/alert.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { EntryList } from '../../../shell/widgets/entry-list.ts'
import { MobileDateField } from '../../../toolkit/date-field.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { dateFault, groupLines, isByReceipt, type Parcel } from '../receipt-rules.ts'
import { InventoryItemReceiptScreen } from './inventory-item-receipt-screen.ts'

/** The parcels of samples and inputs that were sent to the employee, those to be received first. */
export class InventoryMaintenanceScreen extends PageContainer {
  readonly #parcels = new EntryList<Parcel, Date>({
    key: ({ key }) => key,
    row: (parcel, received, set) => this.#row(parcel, received, set),
    empty: 'No items have been dispatched to you.',
  })
  #answer: FrameworkContext | undefined

  constructor() {
    super('INVENTORY_MAINTENANCE')
    this.head('Inventory')
    const captions = ['Disp.Dt', 'Disp.Items', 'Recv.Dt'].map(text => new WidgetLabel(text))
    const head = new Panel('parcel captions').add(new Panel('parcel-facts').add(...captions))
    this.setPageContent(new Panel('parcels').add(head, this.#parcels))
    this.loadInventory()
  }

  override onShownAgain(): void {
    this.loadInventory()
  }

  async loadInventory(): Promise<void> {
    const { accountManagerCode } = getLoggedInEmployee()
    const asked = new ItemMasterDispatch().setPropertyValue('ACC_CODE', accountManagerCode)
    const answer = await request('MM', 'GET_MY_DATA_LIST', { INVENTORY_ON_LOAD_INPUT_DATA: asked })
    if (!answer.ok) return
    this.#answer = answer
    this.#parcels.showItems(groupLines(answer.list(ItemMasterDispatch, 'INVENTORY_OUTPUT_LIST'), this.#byReceipt))
  }

  get #setting(): ListValue | undefined {
    return this.#answer?.list(ListValue, 'LR_EDITIABLE_LIST')[0]
  }

  get #byReceipt(): boolean {
    return isByReceipt(this.#setting)
  }

  #row(parcel: Parcel, entered: Date | undefined, set: (received?: Date) => void): Panel {
    const { dispatchDate, receivedDate, itemTypeCode, invoiceNo, lrNumber } =
      parcel.lines[0] ?? new ItemMasterDispatch()
    const field = new MobileDateField()
    field.getFieldInput().ariaLabel = 'Recv.Dt'
    field.setFieldPlaceholder('Select')
    field.setDateFieldValue(entered ?? null)
    const check = (): Date | null => {
      const date = field.getDateFieldValue()
      const fault = date && dateFault(date, dispatchDate, getToday())
      if (fault) {
        showAlert(fault)
        field.clearDateField()
      }
      const received = fault ? null : date
      set(received ?? undefined)
      return received
    }
    field.on('value', check)
    const open = (): void => {
      const before = field.getFieldInput().value
      const received = receivedDate ?? check()
      if (received) this.openReceiptDetail(parcel, received)
      else if (!before) showAlert('Please select Received Date')
    }
    const about = this.#byReceipt ? [itemTypeCode, invoiceNo, lrNumber].filter(Boolean).join(' · ') : ''
    return new Panel('parcel').add(
      new Panel('parcel-facts').add(
        new WidgetLabel(dispatchDate && formatWidgetDate(dispatchDate)),
        new WidgetLabel(String(parcel.lines.length)),
        receivedDate ? new WidgetLabel(formatWidgetDate(receivedDate)) : field,
      ),
      new MobileImage('resources/images/icon/startCall.png', 'Open', open),
      ...(about ? [new WidgetLabel(about, 'parcel-about')] : []),
    )
  }

  openReceiptDetail({ lines }: Parcel, received: Date): void {
    const reasons = this.#answer?.list(ListValue, 'SAMPLE_REMARKS') ?? []
    pageNavigator.openPage(new InventoryItemReceiptScreen({ lines, received, reasons, setting: this.#setting }))
  }
}
