import 'leaflet/dist/leaflet.css'
import './map-panel.css'
import { control, divIcon, Map as LeafletMap, latLngBounds, type Marker, marker, polyline, tileLayer } from 'leaflet'
import { getMapCredit, getMapTiles } from '../framework/client-manager.ts'
import type { LatLng } from '../platform/index.ts'
import { element, Widget } from './widget.ts'

/** A place with its sign on the map: a letter or a number, or nothing for where the user is. */
export interface MapPlace extends LatLng {
  sign: string
  name: string
}

/** What the map shows of a place. */
export interface PlaceMark {
  /** The lines below the name that a tap on the place shows. */
  setLines(lines: readonly string[]): void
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
    }
    this.#map.on('moveend', () => this.#clearNames())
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
      className: own ? 'map-dot' : 'map-pin',
      html: element('span', '', sign),
      iconSize: [44, 44],
      iconAnchor: own ? [22, 22] : [22, 42],
      popupAnchor: [0, own ? -10 : -38],
      tooltipAnchor: own ? [12, 0] : [14, -24],
    })
    const shown = marker(pointOf(place), { icon, alt: name })
    const text = (lines: readonly string[]): HTMLElement =>
      element('div', 'map-info', element('b', '', name), ...lines.map(line => element('div', '', line)))
    shown
      .bindPopup(text([]), { autoPanPadding: [16, 16], maxWidth: 260 })
      .bindTooltip(element('span', '', name), { className: 'map-name', direction: 'auto', permanent: true })
      .addTo(this.#map)
    shown.getElement()?.setAttribute('aria-label', `${sign} ${name}`.trim())
    this.#marks.push(shown)
    this.#bounds.extend(pointOf(place))
    return {
      setLines: lines => shown.setPopupContent(text(lines)),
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
    this.#show(() => this.#map.fitBounds(this.#bounds, { padding: [44, 56], maxZoom: 16 }))
  }

  showPlace(place: LatLng, zoom: number): void {
    this.#show(() => this.#map.setView(pointOf(place), zoom))
  }

  #show(view: () => void): void {
    this.#view = view
    this.#look()
  }

  #look(): void {
    if (this.el.offsetWidth) this.#view?.()
  }

  /** Of names that would lie over each other the first stays. */
  #clearNames(): void {
    const taken: DOMRect[] = this.#marks.flatMap(
      mark => mark.getElement()?.firstElementChild?.getBoundingClientRect() ?? [],
    )
    for (const mark of this.#marks) {
      const name = mark.getTooltip()?.getElement()
      if (!name) continue
      const box = name.getBoundingClientRect()
      const covers = taken.some(
        other => box.left < other.right && other.left < box.right && box.top < other.bottom && other.top < box.bottom,
      )
      name.classList.toggle('covered', covers)
      if (!covers) taken.push(box)
    }
  }
}
