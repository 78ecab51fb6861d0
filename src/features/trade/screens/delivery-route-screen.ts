import './delivery-route.css'
import { figureList } from '../../../business/figures/figure-list.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { LatLng } from '../../../platform/index.ts'
import { metresBetween, positionOf, shortOrder } from '../../../platform/places.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { StockistMasterData } from '../../../records/stockists.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { letterOf, routeMap, type Stop } from '../../../shell/widgets/route-map.ts'
import { MobileFlipSwitch } from '../../../toolkit/flip-switch.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'

/** As many stops as the maps service puts in order. */
const mostStops = 23

const stopOf = (retailer: DealerDetail): Stop[] => {
  const { dealerName = '', address, locationName } = retailer
  const at = positionOf(retailer)
  return at ? [{ ...at, name: dealerName, lines: [address, locationName].flatMap(line => line ?? []) }] : []
}

/** What keeps the way from being drawn. */
function faultIn(answer: FrameworkContext, retailers: readonly DealerDetail[]): string | undefined {
  if (!retailers.length) return 'No Retailers details available '
  if (!answer.output(DealerDetail, 'DEALER_PLACE_LIST')) return 'Retailers address not available'
  if (!answer.output(StockistMasterData, 'STOCKIST_DETAILS')) return 'Stockist details not available'
  if (!answer.output(DealerDetail, 'STOCKIST_ADDRESS_DETAILS')) return 'Stockist address not available'
  return retailers.length > mostStops ? `Shortest path can find only for ${mostStops} retailers` : undefined
}

/** A way ends at the last stop that is given: here the one with which it is shortest. */
export function withBestEnd<S extends LatLng>(start: LatLng, stops: readonly S[]): S[] {
  const ways = stops.map(end => {
    const others = stops.filter(stop => stop !== end)
    const way = [start, ...shortOrder(start, others, end).flatMap(i => others[i] ?? []), end]
    const metres = way.reduce((sum, stop, i) => sum + (metresBetween(way[i - 1], stop) ?? 0), 0)
    return { metres, stops: [...others, end] }
  })
  return ways.toSorted((a, b) => a.metres - b.metres)[0]?.stops ?? []
}

/** The way from the stockist to the retailers whose goods wait there: the shortest, or the largest orders first. */
export class ShortestDeliveryRouteScreen extends PageContainer {
  readonly #shortest = new MobileFlipSwitch()
  readonly #map = new Panel('map-area')
  readonly #list = new Panel()
  #turn = 0

  constructor() {
    super('SHORTEST_DELIVERY_ROUTE')
    this.el.classList.add('map-page')
    this.#shortest.setFlipSwitchOnText('Path')
    this.#shortest.setFlipSwitchOffText('Value')
    this.#shortest.setFlipSwitchSize('90px', '30px')
    this.head('Shortest delivery route', [this.#shortest])
    const views = new Form<DealerDetail>([
      { kind: 'options', key: 'status', label: 'View', options: { map: 'Map', list: 'List' } },
    ])
    const show = (): void => {
      const isList = views.read(new DealerDetail()).status === 'list'
      this.#map.show(!isList)
      this.#list.show(isList)
    }
    views.fill(new DealerDetail().with({ status: 'map' }))
    views.on('value', show)
    show()
    this.#map.el.id = 'map'
    this.#list.el.id = 'list'
    this.setPageContent(new Panel('delivery-route').add(views, this.#map, this.#list))
    this.#load()
  }

  async #load(): Promise<void> {
    const answer = await request('FMCG', 'SHORTEST_DELIVERY_ROUTE_ONLOAD')
    if (!answer.ok) return
    const retailers = answer.list(DealerDetail, 'RETAILER_LIST')
    const fault = faultIn(answer, retailers)
    if (fault) return void showAlert(fault)
    const { stockistName = '' } = answer.output(StockistMasterData, 'STOCKIST_DETAILS') ?? {}
    const at = positionOf(answer.output(DealerDetail, 'STOCKIST_ADDRESS_DETAILS'))
    if (!at) return
    const start = { ...at, name: stockistName, lines: ['Start'] }
    this.#shortest.on('value', isShortest => this.#draw(start, retailers, isShortest))
    await this.#draw(start, retailers, true)
  }

  async #draw(start: Stop, retailers: readonly DealerDetail[], shortest: boolean): Promise<void> {
    const turn = ++this.#turn
    const stops = retailers.flatMap(stopOf)
    const way = await routeMap(this.#map, start, shortest ? withBestEnd(start, stops) : stops, { inOrder: !shortest })
    if (turn !== this.#turn) return
    const lost = retailers.filter(retailer => !positionOf(retailer))
    const rows = [
      ...[start, ...way].map(({ name, lines = [] }, i) => [letterOf(i), name, ...lines]),
      ...lost.map(({ dealerName = '' }) => ['?', dealerName, 'Its place is not known']),
    ]
    this.#list.showOnly(
      figureList(rows, { lines: ([, ...lines]) => lines, figures: [{ head: '', of: ([letter]) => letter }] }),
    )
  }
}
