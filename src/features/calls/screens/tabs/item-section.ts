import { newRecordIdText } from '../../../../framework/ids.ts'
import { copyBusinessData } from '../../../../framework/record.ts'
import { ItemTransaction } from '../../../../records/inventory.ts'
import { EntryList } from '../../../../shell/widgets/entry-list.ts'
import { ProductQuantityRow, quantityField } from '../../../../shell/widgets/quantity-row.ts'
import { rowTexts } from '../../../../shell/widgets/rows.ts'
import { MobileButton } from '../../../../toolkit/button.ts'
import { MobileComboField } from '../../../../toolkit/combo-field.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../../toolkit/panel.ts'

/** A row that the user added; unfinished until it has an item and a number. */
interface Added {
  code?: string | undefined
  quantity?: number | undefined
}

export interface ItemsTyped {
  given: [code: string, quantity: number][]
  added: [id: string, added: Added][]
}

/** The samples, or the inputs, with how many of each are given. */
export class ItemSection extends Panel {
  readonly #type: string
  readonly #add = new MobileButton('Add').asSecond()
  readonly #given = new EntryList<ItemTransaction, number>({
    key: item => item.itemcode,
    text: item => item.itemName,
    row: (item, value, entered) => this.#row(item, value, entered),
  })
  readonly #added = new EntryList<string, Added>({
    key: id => id,
    row: (id, added, set) => this.#addedRow(id, { ...added }, set),
  })
  #others: readonly ItemTransaction[] = []
  #locked = false

  constructor(title: string, type: string) {
    super('item-section')
    this.#type = type
    this.#add.on('click', () => this.#showAdded([...this.#added.typed, [newRecordIdText(), {}]]))
    this.add(new RowPanel('section-title').add(new WidgetLabel(title), this.#add), this.#given, this.#added)
  }

  /** `others` are not meant for this doctor, and can be added one by one. */
  showItems(items: readonly ItemTransaction[], others: readonly ItemTransaction[], locked: boolean): void {
    this.#others = others
    this.#locked = locked
    this.#add.show(others.length > 0 && !locked)
    this.show(items.length + others.length > 0)
    this.#given.showItems(
      items,
      items.flatMap(({ itemcode = '', plannedquantity }) =>
        plannedquantity === undefined ? [] : [[itemcode, plannedquantity] as const],
      ),
    )
  }

  filterItems(text: string): void {
    this.#given.filterItems(text)
  }

  get items(): ItemTransaction[] {
    return this.#given.entries().map(([item, quantity]) => withQuantity(item, quantity))
  }

  get addedItems(): ItemTransaction[] {
    return this.#added.typed.map(([, { code, quantity }]) => {
      const item = this.#others.find(({ itemcode }) => itemcode === code)
      return withQuantity(item ?? new ItemTransaction().with({ itemTypeCode: this.#type }), quantity)
    })
  }

  get typed(): ItemsTyped {
    return { given: this.#given.typed, added: this.#added.typed }
  }

  set typed({ given, added }: ItemsTyped) {
    this.#given.typed = given
    this.#showAdded(added)
  }

  #showAdded(added: [string, Added][]): void {
    this.#added.showItems(
      added.map(([id]) => id),
      added,
    )
  }

  #row(item: ItemTransaction, value: number | undefined, entered: (quantity?: number) => void) {
    const { itemName, itemcode, availableQuantity = 0, oldPlannedQuantity = 0 } = item
    const stock = [`Available Qty : ${availableQuantity}`, `Planned Qty :${oldPlannedQuantity || ' 0'}`]
    const texts = rowTexts(itemName)
    // What a colleague has given isn't the user's to give.
    if (!this.#locked) texts.add(new Panel('item-stock').add(...stock.map(text => new WidgetLabel(text))))
    return new ProductQuantityRow(texts, {
      id: itemcode,
      value,
      enabled: !this.#locked,
      available: item.availableQuantity,
      entered,
    })
  }

  #addedRow(id: string, added: Added, set: (added: Added) => void) {
    const change = (values: Added) => set(Object.assign(added, values))
    const combo = new MobileComboField<ItemTransaction>('itemName')
    combo.setFieldPlaceholder('Select Product')
    combo.setComboListData(this.#others)
    combo.setComboSelectedItem(this.#others.find(({ itemcode }) => itemcode === added.code) ?? null)
    combo.on('value', item => change({ code: item?.itemcode }))
    const quantity = quantityField({ value: added.quantity, entered: pieces => change({ quantity: pieces }) })
    const cancel = new MobileButton('Cancel', () =>
      this.#showAdded(this.#added.typed.filter(([other]) => other !== id)),
    )
    return new Panel('added-item').add(combo, quantity, cancel)
  }
}

const withQuantity = (item: ItemTransaction, plannedquantity: number | undefined): ItemTransaction =>
  copyBusinessData(item, new ItemTransaction()).with({ plannedquantity })
