import { phone } from './phone.ts'

/** What was entered on a page, by the keys of its parts. */
export type Typed = Record<string, unknown>

const name = 'UNSAVED_CALLS'
const week = 604_800_000
let last: Promise<unknown> = Promise.resolve()

const readAll = async (): Promise<Record<string, { time: number; typed: Typed }>> =>
  JSON.parse((await phone.store.get(name)) ?? '{}')

export async function findUnsaved(call: string): Promise<Typed> {
  await last
  return (await readAll())[call]?.typed ?? {}
}

/** Keeps what was entered over a restart of the client; undefined forgets it. */
export function keepUnsaved(call: string, typed: Typed | undefined): void {
  const time = Date.now()
  last = last
    .then(async () => {
      const { [call]: _, ...others } = await readAll()
      const kept = Object.entries(others).filter(([, other]) => time - other.time < week)
      const calls = Object.fromEntries(typed ? [...kept, [call, { time, typed }]] : kept)
      await phone.store.set(name, JSON.stringify(calls))
    })
    .catch(console.error)
}

/** What a page holds, kept over a restart until it is saved. `collect` answers it, or nothing when all is empty. */
export class UnsavedEntries {
  readonly name: string
  readonly #collect: () => Typed | undefined
  #waiting = 0
  #isOver = false

  constructor(name: string, collect: () => Typed | undefined) {
    this.name = name
    this.#collect = collect
    document.addEventListener('visibilitychange', this.#keep)
  }

  find(): Promise<Typed> {
    return findUnsaved(this.name)
  }

  changed(): void {
    // A field that loses the focus as its page goes still tells its value.
    if (this.#isOver) return
    clearTimeout(this.#waiting)
    this.#waiting = window.setTimeout(this.#keep, 300)
  }

  /** It is saved, or not wanted any more. */
  forget(): void {
    this.#isOver = true
    clearTimeout(this.#waiting)
    this.#waiting = 0
    keepUnsaved(this.name, undefined)
  }

  release(): void {
    document.removeEventListener('visibilitychange', this.#keep)
    this.#keep()
  }

  readonly #keep = (): void => {
    if (!this.#waiting) return
    clearTimeout(this.#waiting)
    this.#waiting = 0
    keepUnsaved(this.name, this.#collect())
  }
}
