import { figureList, withUnit } from '../../../business/figures/figure-list.ts'
import { ReportPanel } from '../../../business/figures/report-page.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'
import { request } from '../../../shell/request.ts'
import { openedSection } from '../../../shell/widgets/collapsible-panel.ts'
import { SwipeTabPanel } from '../../../shell/widgets/swipe-tabs.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import type { AnyWidget } from '../../../toolkit/panel.ts'

type Brands = readonly BrandDetailsData[]

/** A tab that shows what a service answers under the key. */
const brandsOf = (service: string, key: string, empty: string, draw: (brands: Brands) => AnyWidget[]) => () =>
  new ReportPanel({
    load: () => request('REPORT', service),
    show(answer) {
      const brands = answer.list(BrandDetailsData, key)
      return brands.length ? draw(brands) : []
    },
    empty,
  })

const detailing = brandsOf('BRAND_DETAILING_REPORT', 'BRAND_DETAILING_LIST', 'No Brands Found!', brands => {
  const shown = brands.filter(({ quantity }) => quantity)
  const half = Math.ceil(shown.length / 2)
  const parts: Record<string, Brands> = {
    'Most Detailed Brands': shown.slice(0, half),
    'Least Detailed Brands': shown.slice(half).reverse(),
    'Non Detailed Brands': brands.filter(({ quantity }) => !quantity),
  }
  const most = shown[0]?.quantity ?? 1
  return Object.entries(parts).flatMap(([title, rows]) => {
    if (!rows.length) return []
    const lines = ({ brandName, quantity: times, compTotalQty: customers }: BrandDetailsData) => [
      brandName,
      times ? `${times} times to ${customers} Customers` : '',
    ]
    const share = ({ quantity }: BrandDetailsData) => (quantity ? (quantity / most) * 100 : undefined)
    return openedSection(title, figureList(rows, { lines, share }))
  })
})

const orders = brandsOf('POB_VS_DETAILING', 'POB_VS_DETAILING_LIST', 'No POB Found! ', brands => [
  figureList(brands, {
    head: 'Brands',
    lines: ({ brandName }) => [brandName],
    figures: [
      { head: 'Value of POB', of: ({ brandCode: value }) => value || '0', width: 6 },
      { head: 'No of detailed customers', of: ({ divisioncode: detailed }) => detailed || '0', width: 7 },
      { head: 'No of customers who gave orders', of: ({ productCode: ordering }) => ordering || '0', width: 7 },
    ],
  }),
])

const times = brandsOf('TIME_SPENT_BRANDWISE', 'TIME_SPENT_LIST', 'No Brands Found! ', brands => [
  figureList(brands, {
    head: 'Most Detailed Brands',
    lines: ({ brandName }) => [brandName],
    figures: [{ head: '', of: ({ brandCode: minutes }) => withUnit(minutes, 'minutes '), width: 6 }],
    share: ({ brandCode: minutes }) => (Number(minutes) / Math.max(1, Number(brands[0]?.brandCode))) * 100,
  }),
])

/** What the user has shown of the firm's brands, and what came of it. */
export class BrandDetailingReportScreen extends PageContainer {
  constructor() {
    super('CUSTOMER_AND_TERRITORY_COVERAGE')
    this.head('Brand Detailing')
    const tabs = new SwipeTabPanel()
    tabs.el.classList.add('report-tabs')
    tabs.addSwipeTab('Brand Detailing', undefined, detailing)
    tabs.addSwipeTab('POBS Vs Detailing', undefined, orders)
    tabs.addSwipeTab('Time spent - Brandwise', undefined, times)
    this.setPageContent(tabs)
  }
}
