import { Panel } from '../../../toolkit/panel.ts'
import { routeMap, type Stop } from '../route-map.ts'

const stops = (...places: [string, number, number][]): Stop[] =>
  places.map(([name, latitude, longitude]) => ({ name, latitude, longitude }))
const home = { latitude: 17.61, longitude: 77.52 }

function map(...places: Stop[]) {
  const area = new Panel('map-area')
  area.el.style.height = '320px'
  routeMap(area, home, places)
  return area
}

export default () => ({
  'A way through several places': map(
    ...stops(['Shanti Medicals', 17.624, 77.522], ['Apex <b>Medicals</b>', 17.599, 77.512], ['Lotus', 17.605, 77.531]),
  ),
  'The way to one': map(...stops(['Lotus', 17.605, 77.531])),
  'Nowhere to go': map(),
})
