import { ReportPage } from '../../../business/figures/report-page.ts'
import { formatDate } from '../../../framework/dates.ts'
import type { Decimal } from '../../../framework/decimal.ts'
import { ProductPriceMapExt } from '../../../records/prices.ts'
import { ProductBundle } from '../../../records/products.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { RecordListPanel } from '../../../toolkit/record-list.ts'
import { ProductPriceInfoPanel } from './product-price-panel.ts'

const price = (amount: Decimal): string => String(amount.round(2, 'up'))

/** Without both prices there is nothing to say but the name. */
function priceRow({ productName = '', mrp, priceToRetailer, validFrom, validTo }: ProductPriceMapExt) {
  const row = new ProductPriceInfoPanel()
  row.setProductPriceName(productName)
  if (!mrp || !priceToRetailer) return row
  row.setProductPriceValues(price(mrp), price(priceToRetailer))
  row.setProductPriceValidity([validFrom, validTo].map(day => (day ? formatDate(day, 'dd-MMM-yyyy') : '')).join(' - '))
  return row
}

/** What a brand's products cost, by the user's state. */
export class ProductPriceListScreen extends ReportPage<ProductBundle> {
  constructor() {
    super({
      pageId: 'PRODUCT_PRICE_LIST_SCREEN',
      title: 'Product List',
      criteria: {
        record: ProductBundle,
        fields: [{ kind: 'choice', key: 'bundleCode', hint: 'Brand', shows: 'bundleName' }],
      },
      waits: true,
      load: brand =>
        request('FMCG', 'LOAD_PRODUCT_PRICE_LIST_SERVICE', {
          PRODUCT_LIST_INPUTDATA: getLoggedInEmployee(),
          BRAND_BASED_PRODUCT_INPUT: brand,
        }),
      show(answer) {
        const products = answer.list(ProductPriceMapExt, 'BRAND_BASED_PRODUCT_LIST')
        const list = new RecordListPanel(priceRow)
        list.setRecordListItems(products)
        return products.length ? [list] : []
      },
      empty: 'No Product is availble for selected brand!!!',
    })
    this.#offerBrands()
  }

  /** Opens on the first brand. */
  async #offerBrands(): Promise<void> {
    const answer = await request('FMCG', 'LOAD_BRAND_LIST_SERVICE')
    const brands = answer.list(ProductBundle, 'QUERY_DATA_LIST')
    const { criteria } = this.report
    criteria?.form.offer('bundleCode', brands)
    criteria?.form.fillField('bundleCode', brands[0]?.bundleCode)
    if (brands.length) this.report.reload()
  }
}
