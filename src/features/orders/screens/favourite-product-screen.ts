import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { is } from '../../../framework/text.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { Product } from '../../../records/products.ts'
import { currentAccountManager } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { TickPage } from '../../../shell/widgets/tick-page.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'

/** Notes a tick on a party's favourite in the list of changes: stored favourites are switched off, new ones drop out. */
export function toggleFavourite(changed: Product[], product: Product, ticked: boolean): void {
  const known = changed.find(({ productCode }) => is(productCode, product.productCode))
  if (!known) changed.push(product)
  else if (!ticked && !product.customerCode) changed.splice(changed.indexOf(known), 1)
  const entry = known ?? product
  entry.with({ status: ticked ? 'Active' : 'InActive', lastModifiedOn: new Date() })
}

/** A party's favourite products. What is ticked from the start counts as changed. */
export class FavouriteProductScreen extends TickPage<Product> {
  constructor(products: readonly Product[], done: (changed: Product[]) => void) {
    const changed = products.filter(product => product.itemCode)
    super({
      pageId: 'CHEMIST_FAVORATE_PRODUCT_PANEL',
      title: 'Product List',
      rows: products,
      key: product => product.productCode,
      text: product => product.productName,
      ticked: product => Boolean(product.itemCode),
      toggled: (product, ticked) => toggleFavourite(changed, product, ticked),
      done: () => done(changed),
      empty: 'No Product Available !!!',
    })
  }
}

/** Lets the user choose the products that stand first when the dealer orders. */
export async function openFavourites(dealerCode: string | undefined): Promise<void> {
  const module = 'CHEMIST_FAVORATE'
  const service = 'SAVE_DEALER_FAVOURITE_PRODUCT_DETAILS'
  const data = { SELECTED_DETALER: new DealerDetail().with({ dealerCode }) }
  const answer = await request(module, 'GET_PRODUCT_DETAILS', data, { action: true })
  if (!answer.ok) return
  const done = async (changed: readonly Product[]): Promise<void> => {
    const lists = { SELECTED_DEALER_FAVOURITE_PRODUCT_DETAILS_INPUT_LIST: changed }
    const options = { lists, action: true, saving: newPrefixedRecordId('FAVOURITES') } as const
    const saved = await request(module, service, { ...data, ACM_DETAILS: currentAccountManager }, options)
    if (saved.ok) showToast('Favourite products saved.', 2000)
  }
  pageNavigator.openPage(new FavouriteProductScreen(answer.list(Product, 'QUERY_DATA_LIST'), done))
}
