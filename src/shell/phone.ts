import { whileBusy } from '../framework/execute.ts'
import type { Platform, Position } from '../platform/index.ts'

/** What the device offers; set by the start-up before the first screen. */
export let phone: Platform

export function setPhone(started: Platform): void {
  phone = started
}

/** Where the phone is; undefined when it can't tell soon, or may not. */
export const findPosition = (options?: PositionOptions): Promise<Position | undefined> =>
  phone.position
    .current({ enableHighAccuracy: true, timeout: 5000, maximumAge: 60_000, ...options })
    .catch(() => undefined)

/** Where the phone is at this moment, for a user who has to be somewhere. */
export const locatePhone = (): Promise<Position | undefined> =>
  whileBusy(() => findPosition({ timeout: 10_000, maximumAge: 0 }))

/** A position found earlier, for a phone that finds no new one. After five minutes the user may be with another party. */
export const ifRecent = (found: Position | undefined): Position | undefined =>
  found && Date.now() - found.time < 5 * 60_000 ? found : undefined
