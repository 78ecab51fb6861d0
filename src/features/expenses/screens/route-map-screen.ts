import type { LatLng } from '../../../platform/index.ts'
import { positionOf } from '../../../platform/places.ts'
import type { ExpenseDailyClaimTADetails } from '../../../records/expenses.ts'
import { routeMap, type Stop } from '../../../shell/widgets/route-map.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'

/** The points of a way: each leg's start with what is said of the leg, and the end of the last. */
function stopsOf(legs: readonly ExpenseDailyClaimTADetails[], stations: ReadonlyMap<string, string>): Stop[] {
  const last = legs.at(-1)
  const ends = [
    ...legs.map(leg => ({ leg, name: leg.fromPlace, latitude: leg.fromLatitude, longitude: leg.fromLongitude })),
    ...(last ? [{ leg: last, name: last.toPlace, latitude: last.toLatitude, longitude: last.toLongitude }] : []),
  ]
  return ends.flatMap(({ leg, name = '', ...at }) => {
    const position: LatLng | undefined = positionOf(at)
    const station = stations.get(leg.stationType ?? '')
    const lines = [...(station ? [station] : []), `Distance : ${leg.distanceInKM ?? 0}`]
    return position ? { ...position, name, lines } : []
  })
}

/** The way of a claim on the map. */
export class RouteMapScreen extends PageContainer {
  constructor(legs: readonly ExpenseDailyClaimTADetails[], stations: ReadonlyMap<string, string>) {
    super('EXPENSE_PATH')
    this.el.classList.add('map-page')
    this.head('Route Map')
    const area = new Panel('map-area')
    this.setPageContent(area)
    const [origin, ...stops] = stopsOf(legs, stations)
    if (origin) routeMap(area, origin, stops, { inOrder: true })
  }
}
