import { formatDate } from '../../../framework/dates.ts'
import type { Decimal } from '../../../framework/decimal.ts'
import { ProductPriceMapExt } from '../../../records/prices.ts'
import { ProductBundle } from '../../../records/products.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { loadFigures, loadReportPage } from '../../reports/index.ts'

const { figureList } = await loadFigures()
const { ReportPage } = await loadReportPage()

const price = (amount: Decimal | undefined): string => String(amount?.round(2, 'up') ?? '')

/** Until when the price holds; without both prices there is nothing to say. */
function validity({ mrp, priceToRetailer, validFrom, validTo }: ProductPriceMapExt): string | undefined {
  if (!mrp || !priceToRetailer || !validFrom || !validTo) return undefined
  return [validFrom, validTo].map(day => formatDate(day, 'dd-MMM-yyyy')).join(' - ')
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
        if (!products.length) return []
        return [
          figureList(products, {
            head: 'Product',
            lines: product => [product.productName, validity(product)],
            figures: [
              { head: 'MRP', of: ({ mrp }) => price(mrp), width: '62px' },
              { head: 'PTR', of: ({ priceToRetailer }) => price(priceToRetailer), width: '62px' },
            ],
          }),
        ]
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
