/*
 * Reads the device's position once or continuously, and tracks it for a server. While tracking
 * runs, each position far enough from the last goes to the listener and into IndexedDB, and every
 * write sets off a posting that sends the stored records batch by batch and deletes those the
 * server accepted. Records therefore outlast a lost connection or a restart. `configure` must come
 * before `start`, which does nothing without options.
 */
import type { Position, PositionError, Positions, Tracker, TrackingListeners, TrackingOptions } from './index.ts'
import { stored } from './indexed-db.ts'
import { metresBetween } from './places.ts'

/**
 * Indexed by the browser's error code: 1 denied, 2 unavailable, 3 timeout. Place 0 only fills the
 * gap.
 */
const codes = ['UNAVAILABLE', 'DENIED', 'UNAVAILABLE', 'TIMEOUT'] as const

const readPosition = ({ coords, timestamp }: GeolocationPosition): Position => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  accuracy: coords.accuracy,
  time: timestamp,
})
/** Some devices say 0 / 0 when they don't know where they are. */
const isKnown = ({ coords }: GeolocationPosition): boolean => coords.latitude !== 0 || coords.longitude !== 0

const errorOf = ({ code, message }: GeolocationPositionError): PositionError =>
  Object.assign(new Error(message), { code: codes[code] ?? 'UNAVAILABLE' })

/** While the phone asks the user for permission, no timeout runs, and some web views never answer. */
const patience = 30_000

export const positions: Positions = {
  current(options) {
    const none = (code: PositionError['code']) => Object.assign(new Error('The phone gave no position.'), { code })
    let timer: ReturnType<typeof setTimeout> | undefined
    const found = new Promise<Position>((resolve, reject) => {
      // Whichever comes first settles the promise; an answer after the timer has no effect.
      timer = setTimeout(() => reject(none('TIMEOUT')), patience)
      navigator.geolocation.getCurrentPosition(
        position => (isKnown(position) ? resolve(readPosition(position)) : reject(none('UNAVAILABLE'))),
        error => reject(errorOf(error)),
        options,
      )
    })
    return found.finally(() => clearTimeout(timer))
  },
  watch(found, failed, options) {
    const id = navigator.geolocation.watchPosition(
      position => {
        // A 0 / 0 position is passed over without a call of `failed`, whereas `current` rejects
        // for it.
        if (isKnown(position)) found(readPosition(position))
      },
      error => failed?.(errorOf(error)),
      options,
    )
    return () => navigator.geolocation.clearWatch(id)
  },
}

interface Recorded {
  position: Position
  /** Whose position it is: by the time it is posted, somebody else may have logged in. */
  identity: Record<string, string> | undefined
}

const batchLimit = 500
const day = 86_400_000
const warn = (error: unknown): void => console.warn('Position tracking:', error)

export function createTracker(): Tracker {
  let options: TrackingOptions | undefined
  let listeners: TrackingListeners = {}
  // Ends the running watch; undefined means that none is running.
  let end: (() => void) | undefined
  let last: Position | undefined
  // The tail of a queue of writes: positions are stored in turn, and `stop` can wait for the last.
  // Each link catches its own error, so a failed write doesn't block the next.
  let recorded = Promise.resolve()
  let posting = false

  async function record(position: Position, set: TrackingOptions): Promise<void> {
    await stored('positions', 'readwrite', store => {
      // The keys are the positions' times, so age is a key range: with `maxDaysToPersist` 2,
      // whatever is 48 hours old or older goes in the same transaction as the new write.
      store.delete(IDBKeyRange.upperBound(Date.now() - (set.maxDaysToPersist ?? 30) * day))
      return store.put({ position, identity: set.params } satisfies Recorded, position.time)
    })
    // Not awaited, or the queue of writes would stand still while the server takes its time.
    void post(set).catch(warn)
  }

  async function post(set: TrackingOptions): Promise<void> {
    // Two runs at once would read and send the same records.
    if (posting) return
    posting = true
    try {
      while (await postBatch(set));
    } finally {
      posting = false
    }
  }

  /** Posts the oldest positions, those of one user. Answers whether there may be more. */
  async function postBatch({ url, headers }: TrackingOptions): Promise<boolean> {
    const all: Recorded[] = await stored('positions', 'readonly', store => store.getAll(null, batchLimit))
    if (!all[0]) return false
    const { identity } = all[0]
    // A batch stops at the first record of another identity: A, A, B, A goes out as two, one and
    // one. With -1, all that were read belong together.
    const other = all.findIndex(one => JSON.stringify(one.identity) !== JSON.stringify(identity))
    const locations = all.slice(0, other < 0 ? undefined : other).map(one => one.position)
    const response = await fetch(url, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify({ ...identity, locations }),
      signal: AbortSignal.timeout(60_000),
    }).catch(() => undefined)
    // Nothing has been deleted yet, so the records wait for the next posting.
    if (!response?.ok) return false
    await stored('positions', 'readwrite', store => {
      // One by one: positions that came meanwhile stay, though with the clock set back they look older.
      for (const { time } of locations) store.delete(time)
      return store.count()
    })
    return true
  }

  return {
    // A running watch keeps the options it was started with, but new listeners take effect at
    // once.
    async configure(set, heard = {}) {
      options = set
      listeners = heard
      return { enabled: end !== undefined }
    },
    start() {
      const set = options
      if (end || !set) return
      // Without a last position the distance counts as infinite, so the first one after each start
      // is recorded.
      last = undefined
      end = positions.watch(
        position => {
          // With a `distanceFilter` of 50, a position 49 metres away is dropped and one at 50 is
          // kept. Dropped ones don't move `last`, so small steps add up.
          if ((metresBetween(last, position) ?? Infinity) < (set.distanceFilter ?? 0)) return
          last = position
          listeners.position?.(position)
          recorded = recorded.then(() => record(position, set)).catch(warn)
        },
        error => {
          // The browser has ended the watch. The user may allow it before the next start.
          if (error.code === 'DENIED') end = undefined
          // Other errors, such as a timeout, leave the watch in place.
          listeners.failed?.(error)
        },
        { enableHighAccuracy: true },
      )
    },
    stop() {
      const set = options
      if (!end || !set) return
      end()
      end = undefined
      // Waits for the queued writes, so that the last positions are posted too.
      recorded.then(() => post(set)).catch(warn)
    },
  }
}
