import { is } from '../../../framework/text.ts'
import type { Product } from '../../../records/products.ts'
import { TickPage } from '../../../shell/widgets/tick-page.ts'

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
