import './visit-customer-map.css'
import { formatDate } from '../../../framework/dates.ts'
import { getToday } from '../../../framework/days.ts'
import type { LatLng } from '../../../platform/index.ts'
import { positionOf } from '../../../platform/places.ts'
import { Event } from '../../../records/calendar.ts'
import { showAlert } from '../../../shell/alert.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { maps } from '../../../shell/maps.ts'
import { phone } from '../../../shell/phone.ts'
import { request } from '../../../shell/request.ts'
import { hinted } from '../../../shell/widgets/hinted.ts'
import { MobileDateField } from '../../../toolkit/date-field.ts'
import { openMap } from '../../../toolkit/map.ts'
import type { MapPanel, PlaceMark } from '../../../toolkit/map-panel.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { element } from '../../../toolkit/widget.ts'

/** Calls at one place. */
interface CallPlace extends LatLng {
  calls: HTMLElement[]
  mark: PlaceMark
}

const lookTime = 7000

/** Such as "Sat Dec 19 10:05:00 GMT+530 2026". */
function timeText(time: Date): string {
  const offset = -time.getTimezoneOffset()
  const hours = Math.floor(Math.abs(offset) / 60)
  const minutes = Math.abs(offset) % 60
  const zone = `GMT${offset < 0 ? '-' : '+'}${hours}${String(minutes).padStart(2, '0')}`
  return `${formatDate(time, 'EEE MMM dd HH:mm:ss')} ${zone} ${time.getFullYear()}`
}

/** Where the user's calls of a day took place, in their order. */
export class VisitCustomerMapScreen extends PageContainer {
  readonly #date = hinted(new MobileDateField(), 'Date')
  readonly #area = new Panel('map-area')
  #loads = 0
  #rest = 0

  constructor() {
    super('VisitCustomer')
    this.el.classList.add('map-page')
    this.head('Visit Customer Map')
    this.#date.setDateFieldValue(getToday())
    // Chosen from the calendar, or typed.
    for (const kind of ['value', 'change'] as const)
      this.#date.on(kind, () => {
        if (this.#date.getDateFieldValue()) this.loadCallLocations()
      })
    this.setPageContent(new Panel('visit-map').add(this.#date, this.#area))
    this.own(() => {
      this.#loads++
      clearTimeout(this.#rest)
    })
    this.loadCallLocations()
  }

  async loadCallLocations(): Promise<void> {
    const load = ++this.#loads
    clearTimeout(this.#rest)
    this.#area.clear()
    if (phone.connection.type === 'none') showAlert('Please connect internet !!!')
    const { accountManagerCode } = getLoggedInEmployee()
    const startDate = this.#date.getDateFieldValue() ?? getToday()
    const day = new Event().with({ accountManagerCode, startDate, startTime: startDate })
    const answer = await request('CALL_MANAGER', 'CALL_LOCATOR_SERVICE', { CALL_LOCATOR_INPUT: day })
    if (!answer.ok || load !== this.#loads) return
    const map = await openMap(this.#area)
    if (load === this.#loads) await this.#showCallLocations(map, answer.list(Event, 'EMPLOYEE_LOCATOR_RESULT_LIST'))
  }

  async #showCallLocations(map: MapPanel, events: Event[]): Promise<void> {
    const load = this.#loads
    if (!events.some(positionOf))
      return void this.#area.showOnly(new WidgetLabel('No calls has been done !!!', 'empty-list'))
    const places = new Map<string, CallPlace>()
    const path: [number, number][] = []
    for (const event of events) {
      const at = positionOf(event)
      if (!at) continue
      path.push([at.latitude, at.longitude])
      const number = String(path.length)
      const key = path.at(-1)?.join() ?? ''
      const { partyName: name = '', startTime } = event
      const place = places.get(key) ?? { ...at, calls: [], mark: map.addPlace({ ...at, sign: number, name }) }
      places.set(key, place)
      const time = element('small', '', ` - Time :${startTime ? timeText(startTime) : ''}`)
      place.calls.push(element('div', '', element('b', '', `${number} - ${name}`), time))
      place.mark.setInfo(...place.calls)
    }
    map.addLine(path, 'path')
    map.showAll()
    // Goes through the day from place to place, and then shows the whole of it again.
    for (const { calls, mark, ...at } of places.values()) {
      const [found] = await maps.findPlaces(at)
      if (load !== this.#loads) return
      if (!found) continue
      mark.setInfo(...calls, element('div', '', found.address))
      if (map.isMoved) continue
      map.showPlace(at, 15)
      mark.open()
    }
    this.#rest = window.setTimeout(() => {
      if (!map.isMoved) map.showAll()
    }, lookTime)
  }
}
