import './planner.css'
import type { FrameworkContext } from '../../../framework/context.ts'
import { formatDate } from '../../../framework/dates.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { copyBusinessData } from '../../../framework/record.ts'
import { ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import type { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { ItemMaster, ItemMasterDispatchExt, ItemTransactionExt } from '../../../records/inventory.ts'
import { Product } from '../../../records/products.ts'
import { EntryList } from '../../../shell/widgets/entry-list.ts'
import { ProductQuantityRow } from '../../../shell/widgets/quantity-row.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { newListField } from '../../../shell/widgets/widget-factory.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { tell } from '../../../toolkit/message-box.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { MobileRadioButton, RadioGroup } from '../../../toolkit/radio-button.ts'
import { askPlanner, type PlannerHost } from './planner-host.ts'

const isTrue = (value: { dataType?: string | undefined } | undefined) => is(value?.dataType, 'true')

/**
 * How much of a sample or an input each doctor of a day is to get. What is entered for one item stays while others are
 * looked at; a save takes all of it.
 */
export class SampleInputPlanningScreen extends PageContainer {
  readonly #host: PlannerHost
  readonly #doctors: readonly CallPlanningMappingData[]
  /** Whether a quantity that is planned already can be changed. */
  readonly #changeable: boolean
  readonly #save = new MobileImage('resources/images/save.png', 'Save', () => this.#saveAll())
  readonly #kinds = new RadioGroup()
  readonly #items = newListField<ItemMasterDispatchExt>('itemName', 'Item')
  readonly #available = new WidgetLabel('', 'available-quantity')
  readonly #empty = new WidgetLabel('', 'empty-list')
  readonly #list: EntryList<CallPlanningMappingData, number>
  /** The items for which something may have been entered, by their codes. */
  readonly #seen = new Map<string, ItemMasterDispatchExt>()
  /** What is planned already, of all items that were shown. */
  #planned = new Map<string, ItemTransactionExt>()
  /** The firm's setting by which all parcels of an item count together. */
  #together: ListValue | undefined
  #isMeantFor: (doctor: CallPlanningMappingData) => boolean = () => true
  #loads = 0

  constructor(host: PlannerHost, visits: readonly CallPlanningMappingData[], changeable: boolean) {
    super('SAMPLE_INPUT_PAGEID')
    this.#host = host
    this.#changeable = changeable
    this.#doctors = visits.filter(({ partyType }) => !is(partyType, 'CHEMIST'))
    this.head(formatDate(host.selectedDate, 'dd-MMM-yyyy'), [this.#save])
    const sample = new MobileRadioButton('SAMPLE', 'Sample')
    sample.setRadioButtonValue(true)
    this.#kinds.addRadioButton(sample)
    this.#kinds.addRadioButton(new MobileRadioButton('INPUT', 'Input'))
    this.#kinds.on('change', () => this.#loadItems())
    this.#items.on('value', item => item && this.#loadItem(item))
    this.#list = new EntryList<CallPlanningMappingData, number>({
      key: doctor => this.#keyOf(doctor),
      row: (doctor, entry, set) => this.#row(doctor, entry, set),
    })
    const choices = new Panel('plan-choices').add(this.#kinds, this.#items, this.#available)
    this.setPageContent(new Panel('plan-page edge-to-edge').add(choices, this.#empty, this.#list))
    this.#loadItems()
  }

  get #item(): ItemMasterDispatchExt | null {
    return this.#items.getComboValue()
  }

  /** A doctor can stand twice in the day: with an own visit, and with a colleague's that is joined. */
  #keyOf({ eventID }: CallPlanningMappingData, item = this.#item): string {
    return `${eventID}-${item?.itemCode}`
  }

  #ask(service: string, item?: ItemMasterDispatchExt): Promise<FrameworkContext> {
    const { selectedDate: startDate, currentEmployee } = this.#host
    const { employeeCode: employeeId, divisionID: divsionCode } = currentEmployee
    const itemTypeCode = this.#kinds.getCheckedRadioButton()?.inputId
    const data = {
      ITEM_MASTER_DISPATCH_INPUT: new ItemMasterDispatchExt().with({ itemTypeCode, employeeId, divsionCode }),
      ITEM_DATE_CRITERIA: new ItemMaster().with({ startDate }),
      SELECTED_ITEM: item,
    }
    const lists = { PLANNED_DOC_LIST: this.#doctors, PLANNED_ITEM_QUANTITY_INPUT: this.#doctors }
    return askPlanner(service, data, { lists, answerLists: item ? { SAMPLE_INPUT_LIST: [item] } : {} })
  }

  /** Lists the items of the kind, with the one that was shown before. */
  async #loadItems(): Promise<void> {
    const load = ++this.#loads
    const answer = await this.#ask('RETRIEVE_SAMPLE_INPUT_SERVICE')
    if (load !== this.#loads || !answer.ok) return
    // What is planned by now has been read: the next save is a new one.
    this.saving = newPrefixedRecordId('')
    const before = this.#item
    const items = answer.list(ItemMasterDispatchExt, 'SAMPLE_INPUT_LIST')
    const item = items.find(({ itemCode }) => itemCode === before?.itemCode) ?? items[0]
    this.#items.clearComboList()
    this.#items.setComboListData(items)
    this.#items.setComboSelectedItem(item ?? null)
    if (item) await this.#loadItem(item)
    else this.#show(undefined)
  }

  /** For whom the item is meant, and what is planned of it. */
  async #loadItem(item: ItemMasterDispatchExt): Promise<void> {
    const load = ++this.#loads
    const [answer, planned] = await Promise.all([
      this.#ask('RETRIEVE_SAMPLE_INPUT_COMBO_VALUE_CHANGE_SERVICE', item),
      this.#ask('RETRIEVE_PLANNED_ITEM_QNTY', item),
    ])
    if (load !== this.#loads || !answer.ok) return
    const rows = planned.list(ItemTransactionExt, 'PLANNED_QUANTITY_DETAILS')
    const others = [...this.#planned.values()].filter(({ itemcode }) => itemcode !== item.itemCode)
    this.#planned = new Map([...others, ...rows].map(row => [`${row.eventid}-${row.itemcode}`, row]))
    const mapped = answer.list(Product, 'CUSTOMER_BRAND_PRODUCT_MAPPED_DETAILS_LIST')
    const meant = new Set(mapped.flatMap(({ customerCode, versionNo: isMeant }) => (isMeant ? customerCode : [])))
    const [setting] = answer.list(ListValue, 'LR_EDITIABLE_LIST')
    this.#together = !this.#changeable && isTrue(setting) ? setting : undefined
    const isForAll =
      !item.productCode ||
      !isTrue(answer.output(SystemParameterData, 'SYSTEM_PARAMETER_INPUT_DATA')) ||
      Boolean(this.#together)
    this.#isMeantFor = ({ partyCode }) => isForAll || meant.has(partyCode)
    this.#show(item)
  }

  #show(item: ItemMasterDispatchExt | undefined): void {
    if (item?.itemCode) this.#seen.set(item.itemCode, item)
    this.#available.text = `Available Quantity - ${item?.availableQuantity ?? 0}`
    this.#empty.text = !item
      ? `${this.#kinds.getCheckedRadioButton()?.label} is not available in inventory!!!`
      : this.#doctors.length
        ? ''
        : 'No Customer plan is available for selected date!!!'
    const usable = Boolean(item && this.#doctors.length)
    this.#items.show(Boolean(item))
    this.#available.show(Boolean(item))
    this.#save.show(usable)
    this.#list.show(usable)
    this.#list.showItems(this.#doctors)
  }

  #row(doctor: CallPlanningMappingData, entry: number | undefined, entered: (quantity?: number) => void) {
    const planned = this.#planned.get(this.#keyOf(doctor))?.plannedquantity
    return new ProductQuantityRow(doctor.partyName ?? '', {
      id: this.#keyOf(doctor),
      value: entry ?? planned,
      enabled: this.#isMeantFor(doctor) && (planned === undefined || this.#changeable),
      available: (this.#item?.availableQuantity ?? 0) + (planned ?? 0),
      entered,
    })
  }

  #saveAll(): Promise<void> {
    return this.once(async () => {
      const typed = new Map(this.#list.typed)
      if (!typed.size) return tell('Please enter quantity before Save!!!')
      let saved = true
      for (const item of this.#seen.values()) {
        const doctors = this.#doctors.filter(doctor => typed.has(this.#keyOf(doctor, item)))
        if (!doctors.length) continue
        const rows = doctors.map(doctor => this.#plan(item, doctor, typed.get(this.#keyOf(doctor, item))))
        saved = await this.#saveItem(item, rows)
        if (!saved) break
        for (const doctor of doctors) typed.delete(this.#keyOf(doctor, item))
      }
      this.#list.typed = typed
      if (saved) showToast('Saved', 2000)
      await this.#loadItems()
    })
  }

  async #saveItem(item: ItemMasterDispatchExt, rows: ItemTransactionExt[]): Promise<boolean> {
    const lists = { ITEM_TRANSACTON_SAVE_LIST: rows, PLANNED_ITEM_QUANTITY_INPUT: this.#doctors }
    const options = { lists, answerData: { LR_EDITABLE: this.#together }, saving: `${this.saving} ${item.itemCode}` }
    const before = ({ eventid, itemcode }: ItemTransactionExt) => this.#planned.get(`${eventid}-${itemcode}`)
    const more = rows.reduce((sum, row) => sum + (row.plannedquantity ?? 0) - (before(row)?.plannedquantity ?? 0), 0)
    // A firm's server takes over what is left in the parcel; the phone's own service counts it itself.
    const left = copyBusinessData(item, new ItemMasterDispatchExt())
      .with({ availableQuantity: (item.availableQuantity ?? 0) - more })
      .setPropertyValue('PRIMARY_KEY', 'itemDispatchId')
    const data = {
      ITEM_DATE_CRITERIA: new ItemMaster().with({ startDate: this.#host.selectedDate }),
      ITEM_MASTER_DISPATCH_UPDATE_INPUT: this.#together ? item : left,
      SELECTED_ITEM: item,
    }
    const answer = await askPlanner('ITEM_TRANSACTION_INSERT_SERVICE', data, options)
    return answer.ok
  }

  #plan(item: ItemMasterDispatchExt, doctor: CallPlanningMappingData, plannedquantity?: number): ItemTransactionExt {
    const { selectedDate: issuedate, currentEmployee } = this.#host
    const { employeeCode, divisionID: divisioncode } = currentEmployee
    return new ItemTransactionExt().with({
      id: this.#planned.get(this.#keyOf(doctor, item))?.id ?? newPrefixedRecordId('ITM'),
      eventid: doctor.eventID,
      divisioncode,
      employeecode: employeeCode,
      createdBy: employeeCode,
      customercode: doctor.partyCode,
      itemcode: item.itemCode,
      plannedquantity,
      issuedate,
      status: 'Pending',
    })
  }
}
