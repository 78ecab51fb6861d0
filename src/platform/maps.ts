/*
 * Asks the installation's maps service over HTTP for places, road lengths and routes. Each
 * question becomes name and value pairs that go through `ask`, where a missing address, a timeout,
 * a network failure, an error status or an unreadable body all end as undefined. The callers then
 * turn that into their own empty answer or pass it on.
 */
import type { Maps, Place, Route } from './index.ts'
import { placeText } from './places.ts'

interface MapsServer {
  /** A prefix that ends in "/". */
  address: string
  key: string
}

interface DistanceMatrix {
  status?: string
  rows?: { elements?: { distance?: { value?: number } }[] }[]
}

type Query = string[][]

/**
 * Milliseconds for one request with its body; the repeat after a 429 gets as many again.
 */
const patience = 20_000
/** How long the service wants to be left alone after too many questions. */
const rest = 10_000

/** The maps service of the installation. The server is read at each question. */
export function createMaps(server: () => MapsServer): Maps {
  // `again` is false for the repeat, so a second 429 ends as undefined instead of in a loop.
  async function ask<T>(path: string, places: Query, how: Query = [], again = true): Promise<T | undefined> {
    const { address, key } = server()
    if (!address) return undefined
    try {
      // Pairs rather than an object, because names such as 'stop' and 'country' may occur several
      // times and the stops must keep their order.
      const question = new URLSearchParams([...how, ['key', key], ...places])
      const response = await fetch(`${address}maps/${path}?${question}`, { signal: AbortSignal.timeout(patience) })
      if (response.status === 429 && again) {
        await new Promise(resolve => setTimeout(resolve, rest))
        return ask(path, places, how, false)
      }
      // Without this `await`, a body that isn't JSON would reject outside the `try`.
      return response.ok ? await response.json() : undefined
    } catch {
      return undefined
    }
  }

  return {
    async findPlaces(place, countries = []) {
      const within = countries.map(country => ['country', country])
      return (await ask<Place[]>('places', [['text', placeText(place)]], within)) ?? []
    },
    async roadMetres(from, to) {
      const way = [
        ['origins', placeText(from)],
        ['destinations', placeText(to)],
      ]
      const answer = await ask<DistanceMatrix>('api/distancematrix/json', way, [
        ['mode', 'driving'],
        ['language', 'en-EN'],
        ['sensor', 'false'],
      ])
      // A refusal of the whole question gives undefined; an accepted one whose element has no
      // distance gives null below.
      if (!answer?.status?.includes('OK')) return undefined
      return answer.rows?.[0]?.elements?.[0]?.distance?.value ?? null
    },
    findRoute(origin, stops, destination, optimise) {
      const way = [origin, ...stops, destination].map(stop => ['stop', placeText(stop)])
      return ask<Route>('route', way, [['optimise', String(optimise)]])
    },
  }
}
