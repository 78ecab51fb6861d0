import type { BusinessData } from '../framework/record.ts'
import { runLocalQuery, runLocalStore } from './local-store.ts'
import { loginSession } from './login-session.ts'
import { phone } from './phone.ts'

/** What a form holds before it is saved. It outlives the client, which phones may close while their camera is open. */
export class UnsavedRecord<R extends BusinessData> {
  readonly name: string
  readonly #make: new () => R
  #isOver = false

  constructor(name: string, make: new () => R) {
    this.name = `${name}_${loginSession.sessionUserId}`
    this.#make = make
  }

  find(): Promise<R | undefined> {
    return runLocalQuery(this.name, this.#make)
  }

  async keep(record: R): Promise<void> {
    if (!this.#isOver) await runLocalStore(this.name, record)
  }

  /** It is saved, or not wanted any more. */
  async forget(): Promise<void> {
    this.#isOver = true
    await phone.store.remove(this.name)
  }
}
