import { ListValue } from '../../../framework/records/foundation.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { EntryList } from '../entry-list.ts'
import { ProductQuantityRow } from '../quantity-row.ts'
import { askRemark, choose } from '../questions.ts'
import { rowTexts } from '../rows.ts'
import { SearchBox } from '../search-box.ts'
import { TickPage } from '../tick-page.ts'
import { showToast } from '../toast.ts'

const brands = ['Corvelin 40', 'Gastamir', 'Vitarunda', 'Brevoxa', 'Dolunar', 'Dermavey', 'Osteluma 500', 'Glucaben']
const text = (item: string) => item

function quantities() {
  const list = new EntryList<string, number>({
    key: text,
    text,
    row: (name, value, entered) =>
      new ProductQuantityRow(rowTexts(name, 'Strip of 10'), { value, entered, placeholder: 'Quantity' }),
  })
  list.showItems(brands, [['Gastamir', 12]])
  return new Panel().add(new SearchBox(typed => list.filterItems(typed)), list)
}

const reasons = ['On leave', 'Clinic closed', 'Not available'].map(description => new ListValue().with({ description }))
const say = (answer: unknown) => showToast(JSON.stringify(answer) ?? 'Closed', 2000)

export default () => ({
  Questions: new Panel('wrap').add(
    new MobileButton('One', async () => say(await choose('Stockist List', brands, text, { search: 'Search' }))),
    new MobileButton('Many', async () =>
      say(await choose('Brands', brands, text, { many: true, chosen: ['Dermavey'] })),
    ),
    new MobileButton('Remark', async () =>
      say(await askRemark('Remarks', { message: 'The Location is not reached.', required: true })),
    ),
    new MobileButton('Reason', async () =>
      say((await askRemark('Dev.Remarks', { choices: reasons, text: true }))?.choice?.description),
    ),
    new MobileButton('Toast', () => showToast('The text over the title goes by itself', 2000)),
    new MobileButton('Tick page', () =>
      pageNavigator.openPage(
        new TickPage({
          pageId: 'GALLERY_TICK',
          title: 'Hospital Details',
          rows: brands,
          key: text,
          text,
          ticked: row => row === 'Corvelin 40',
          done: say,
        }),
      ),
    ),
  ),
  'Entry list': quantities(),
  'Empty entry list': new EntryList<string, number>({ key: text, row: () => new Panel(), empty: 'No Active Product' }),
})
