import 'leaflet/dist/leaflet.css'
import './map-panel.css'
import {
  control,
  divIcon,
  gridLayer,
  Map as LeafletMap,
  latLngBounds,
  type Marker,
  marker,
  polyline,
  tileLayer,
} from 'leaflet'
import { getMapCredit, getMapTiles } from '../framework/client-manager.ts'
import type { LatLng } from '../platform/index.ts'
import { element, Widget } from './widget.ts'

/** A place with its sign on the map: a letter or a number, or nothing for where the user is. */
interface MapPlace extends LatLng {
  sign: string
  name: string
}

/** What the map shows of a place. */
export interface PlaceMark {
  /** What a tap on the place shows; its name at first. */
  setInfo(...content: Node[]): void
  open(): void
}

const pointOf = ({ latitude, longitude }: LatLng): [number, number] => [latitude, longitude]

/** Places and ways on the firm's map, or on plain ground where it has none or no network. Made by `openMap`. */
export class MapPanel extends Widget {
  readonly #map: LeafletMap
  readonly #bounds = latLngBounds([])
  readonly #marks: Marker[] = []
  /** What the map shows, until the user moves it. */
  #view: (() => void) | undefined

  constructor() {
    super(element('div', 'map'))
    this.#map = new LeafletMap(this.el, {
      attributionControl: false,
      maxZoom: 18,
      trackResize: false,
      zoomControl: false,
      zoomSnap: 0.5,
    })
    this.#map.addControl(control.zoom({ position: 'bottomright' })).addControl(control.scale({ imperial: false }))
    const tiles = getMapTiles()
    if (tiles) {
      tileLayer(tiles, { maxZoom: 18 }).addTo(this.#map)
      this.el.append(element('small', 'map-credit', getMapCredit()))
    } else gridLayer().addTo(this.#map)
    this.#map.on('moveend', () => requestAnimationFrame(() => this.#placeNames()))
    for (const kind of ['pointerdown', 'wheel', 'keydown'] as const)
      this.on(kind, () => {
        this.#view = undefined
      })
    // Also tells that the page has come into sight.
    new ResizeObserver(() => {
      this.#map.invalidateSize({ pan: false })
      this.#look()
    }).observe(this.el)
  }

  get isMoved(): boolean {
    return !this.#view
  }

  addPlace(place: MapPlace): PlaceMark {
    const { sign, name } = place
    const own = !sign
    const icon = divIcon({
      className: own ? 'map-dot' : `map-pin${sign.includes(',') ? ' shared' : ''}`,
      html: element('span', '', sign),
      iconSize: [44, 44],
      iconAnchor: own ? [22, 22] : [22, 40],
      popupAnchor: [0, own ? -10 : -34],
    })
    const shown = marker(pointOf(place), { icon, alt: name })
    const info = (...content: Node[]): HTMLElement => element('div', 'map-info', ...content)
    shown
      .on('add', () => {
        shown.getElement()?.setAttribute('aria-label', `${sign} ${name}`.trim())
        shown.getElement()?.firstElementChild?.append(' ', element('small', 'map-name', name))
      })
      .bindPopup(info(element('b', '', name)), {
        autoPanPadding: [16, 16],
        maxHeight: innerHeight / 2,
        maxWidth: Math.min(300, innerWidth - 88),
      })
      .addTo(this.#map)
    this.#marks.push(shown)
    this.#bounds.extend(pointOf(place))
    return {
      setInfo: (...content) => shown.setPopupContent(info(...content)),
      open: () => shown.openPopup(),
    }
  }

  /** A road, the straight way where no road is known, or the path of a day. */
  addLine(
    points: readonly (readonly [latitude: number, longitude: number])[],
    kind: 'road' | 'straight' | 'path',
  ): void {
    const line = points.map(([latitude, longitude]): [number, number] => [latitude, longitude])
    polyline(line, { className: `map-line ${kind}`, interactive: false }).addTo(this.#map)
    for (const point of line) this.#bounds.extend(point)
  }

  /** Tells, over the map, what it can't show. */
  setNote(text: string): void {
    const note = element('div', 'map-note', text)
    note.role = 'status'
    this.el.append(note)
  }

  showAll(): void {
    if (!this.#bounds.isValid()) return
    this.#map.closePopup()
    this.#show(() => this.#map.fitBounds(this.#bounds, { paddingTopLeft: [44, 56], paddingBottomRight: [68, 32] }))
  }

  /** Moves to the place, and nearer where the map shows less than the zoom does. */
  showPlace(place: LatLng, zoom: number): void {
    // The library drops a view that comes while it still moves to another.
    this.#show(() => this.#map.setView(pointOf(place), Math.max(this.#map.getZoom(), zoom), { animate: false }))
  }

  #show(view: () => void): void {
    this.#view = view
    this.#look()
  }

  #look(): void {
    if (this.el.offsetWidth) this.#view?.()
  }

  /** Shows the names for which there is room between the places in sight, the first ones first. All is measured at once. */
  #placeNames(): void {
    const sight = this.el.getBoundingClientRect()
    const places = this.#marks.flatMap(mark => {
      const sign = mark.getElement()?.firstElementChild
      const name = sign?.firstElementChild
      if (!name) return []
      const pin = sign.getBoundingClientRect()
      const { width } = name.getBoundingClientRect()
      return [{ name, pin, width, isInSight: overlap(pin, sight) }]
    })
    const taken: Box[] = places.flatMap(({ pin, isInSight }) => (isInSight ? pin : []))
    for (const { name, pin, width, isInSight } of places) {
      const isBefore = pin.left + pin.right > sight.left + sight.right
      const left = isBefore ? pin.left - width : pin.right
      const box = { left, right: left + width, top: pin.top + 6, bottom: pin.bottom - 6 }
      const hasRoom = isInSight && !taken.some(other => overlap(box, other))
      name.classList.toggle('before', isBefore)
      name.classList.toggle('shown', hasRoom)
      if (hasRoom) taken.push(box)
    }
  }
}

type Box = Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>

const overlap = (a: Box, b: Box): boolean =>
  a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom
