import type { LatLng } from '../../../platform/index.ts'
import { type Located, positionOf } from '../../../platform/places.ts'
import { showAlert } from '../../../shell/alert.ts'
import { findPosition } from '../../../shell/phone.ts'
import { routeMap } from '../../../shell/widgets/route-map.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'

interface PathParty extends Located {
  name: string | undefined
}

/** The way from the device to the parties that have a position, in the shortest order. */
class ShortestPathScreen extends PageContainer {
  constructor(position: LatLng, parties: readonly PathParty[], title?: string) {
    super(title ? 'DEALER_ORDER_SHORTEST_PATH_WPT' : 'DEALER_ORDER_SHORTEST_PATH')
    this.el.classList.add('map-page')
    this.head(title ?? 'Shortest Path')
    const area = new Panel('map-area')
    this.setPageContent(area)
    const stops = parties.flatMap(({ name = '', ...party }) => {
      const at = positionOf(party)
      return at ? [{ ...at, name }] : []
    })
    routeMap(area, position, stops)
  }
}

/** Shows the way to the parties; the last one ends it. With a title it is the way to one of them. */
export async function openShortestPath(
  position: Located | undefined,
  parties: readonly PathParty[],
  title?: string,
): Promise<void> {
  const at = positionOf(position) ?? positionOf(await findPosition())
  if (at) pageNavigator.openPage(new ShortestPathScreen(at, parties, title))
  else showAlert('Please on your location')
}
