import './map.css'
import type { MapPanel } from './map-panel.ts'
import type { Panel } from './panel.ts'

/** An empty map as the panel's only content. The library behind it is loaded when the first map opens. */
export async function openMap(place: Panel): Promise<MapPanel> {
  const { MapPanel } = await import('./map-panel.ts')
  const map = new MapPanel()
  place.showOnly(map)
  return map
}
