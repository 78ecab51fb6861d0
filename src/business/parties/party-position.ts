import { whileBusy } from '../../framework/execute.ts'
import type { Position } from '../../platform/index.ts'
import { findPosition } from '../../shell/phone.ts'

/** Some web views never answer, and a phone that knows its place tells it sooner. */
const patience = 6000

/** Where the party is that somebody registers: where the phone is at the save. Calls are checked against it. */
export class PartyPosition {
  /** Where the page was opened, should the phone find no place at the save. */
  #opened: Promise<Position | undefined> | undefined = findPosition()

  findAtSave(): Promise<Position | undefined> {
    return whileBusy(async () => {
      const late = new Promise<undefined>(resolve => setTimeout(resolve, patience))
      return (await Promise.race([findPosition(), late])) ?? this.#opened
    })
  }

  /** The next party that is registered on the same page is at another place. */
  forgetOpening(): void {
    this.#opened = undefined
  }
}
