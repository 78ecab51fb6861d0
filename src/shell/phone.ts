import type { Platform } from '../platform/index.ts'

/** What the device offers; set by the start-up before the first screen. */
export let phone: Platform

export function setPhone(started: Platform): void {
  phone = started
}
