import './route-map.css'
import type { LatLng, Route } from '../../platform/index.ts'
import { shortOrder } from '../../platform/places.ts'
import { openMap } from '../../toolkit/map.ts'
import type { MapPanel } from '../../toolkit/map-panel.ts'
import type { Panel } from '../../toolkit/panel.ts'
import { element, Widget } from '../../toolkit/widget.ts'
import { maps } from '../maps.ts'

export interface Stop extends LatLng {
  name: string
  /** Otherwise they are called A, B, C in the order of the way. */
  letter?: string
  /** What else a tap on the stop shows, above its address. */
  lines?: readonly string[]
}

interface RouteOptions {
  /** The stops keep their order. */
  inOrder?: boolean
  /** Gets the way in words. */
  list?: Panel
}

/** The maps service takes no more of them on one way. */
const mostStops = 23

interface Way<S> {
  /** In the order of the way. */
  stops: S[]
  /** Undefined without an answer of the maps service; the order is then that of straight lines. */
  route: Route | undefined
}

/** The way from the origin through all stops, which ends at the last one given. */
export async function findWay<S extends LatLng>(origin: LatLng, stops: readonly S[], inOrder = false): Promise<Way<S>> {
  const last = stops.at(-1)
  if (!last) return { stops: [], route: undefined }
  const between = inOrder || stops.length === 1 ? stops.slice(0, -1) : stops
  const route = stops.length > mostStops ? undefined : await maps.findRoute(origin, between, last, !inOrder)
  const order = route?.order ?? (inOrder ? [...between.keys()] : shortOrder(origin, between, last))
  return { stops: [...new Set([...order.flatMap(i => between[i] ?? []), last])], route }
}

/** What the stops of a way are called: A to Z, then AA. */
export const letterOf = (index: number): string =>
  (index < 26 ? '' : letterOf(Math.floor(index / 26) - 1)) + String.fromCharCode(65 + (index % 26))

/** The address goes without its country. */
const info = (name: string, lines: readonly string[] = [], address = ''): HTMLElement[] => [
  element('b', '', name),
  ...lines.map(line => element('div', '', line)),
  ...address
    .split(',')
    .slice(0, -1)
    .map(part => element('div', '', `${part.trim()},`)),
]

interface Pin extends Stop {
  letter: string
  address: string | undefined
}

/** Stops at one place share its pin: they would hide each other. */
function addPins(map: MapPanel, pins: readonly Pin[]): void {
  const places = new Map<string, LatLng & { pins: Pin[] }>()
  for (const pin of pins) {
    const { latitude, longitude } = pin
    const key = `${latitude},${longitude}`
    const place = places.get(key) ?? { latitude, longitude, pins: [] }
    place.pins.push(pin)
    places.set(key, place)
  }
  for (const { pins, ...at } of places.values()) {
    const letters = pins.map(({ letter }) => letter)
    const sign = letters.length > 3 ? `${letters[0]}, ${letters[1]} …` : letters.join(', ')
    const name = [...new Set(pins.map(({ name }) => name))].join(', ')
    const about = pins.flatMap(({ letter, name, lines, address }) =>
      info(pins.length > 1 ? `${letter} - ${name}` : name, lines, address),
    )
    map.addPlace({ ...at, sign, name }).setInfo(...about)
  }
}

const distanceText = (metres: number): string => (metres < 1000 ? `${metres} m` : `${(metres / 1000).toFixed(1)} km`)

/**
 * Draws the way from the origin through all stops in the panel, and answers the stops in the order of the way. An origin
 * without a name is where the user is.
 */
export async function routeMap<S extends Stop>(
  place: Panel,
  origin: LatLng & Partial<Stop>,
  stops: readonly S[],
  { inOrder = false, list }: RouteOptions = {},
): Promise<S[]> {
  const [map, way] = await Promise.all([openMap(place), findWay(origin, stops, inOrder)])
  const { name } = origin
  const legs = way.route?.legs ?? []
  const first = name !== undefined || stops.length > 1 ? 1 : 0
  const pins = way.stops.map((stop, i) => ({ letter: letterOf(first + i), ...stop, address: legs[i]?.to }))
  if (name === undefined) map.addPlace({ ...origin, name: 'My Location', sign: '' })
  addPins(map, name === undefined ? pins : [{ letter: letterOf(0), ...origin, name, address: legs[0]?.from }, ...pins])
  if (way.route) map.addLine(way.route.line, 'road')
  else
    map.addLine(
      [origin, ...way.stops].map(({ latitude, longitude }) => [latitude, longitude]),
      'straight',
    )
  if (!stops.length) map.setNote('No position is known yet')
  else if (stops.length > mostStops) map.setNote(`Roads for ${mostStops} stops at most: straight lines`)
  else if (!way.route) map.setNote('Roads not available: straight lines')
  map.showAll()
  if (way.route) list?.showOnly(...way.route.legs.slice(0, way.stops.length).map(legOf))
  return way.stops
}

const legOf = ({ from, to, metres }: Route['legs'][number], index: number): Widget =>
  new Widget(
    element('p', 'route-leg', element('b', '', `Stop: ${index + 1}`), `\n${from} to ${to}\n${distanceText(metres)}`),
  )
