import type { LatLng } from '../../../platform/index.ts'
import { positionOf } from '../../../platform/places.ts'
import type { ExpenseDailyClaimTADetails } from '../../../records/expenses.ts'
import { letterOf, routeMap, type Stop } from '../../../shell/widgets/route-map.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { pointsOf } from '../spots.ts'

/** The points of a way, each with what is said of its leg. */
const stopsOf = (legs: readonly ExpenseDailyClaimTADetails[], stations: ReadonlyMap<string, string>): Stop[] =>
  pointsOf(legs).flatMap(({ leg, name, ...at }, i) => {
    const position: LatLng | undefined = positionOf(at)
    const station = stations.get(leg.stationType ?? '')
    const lines = [...(station ? [station] : []), `Distance : ${leg.distanceInKM ?? 0}`]
    return position ? { ...position, name, lines, letter: letterOf(i) } : []
  })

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
