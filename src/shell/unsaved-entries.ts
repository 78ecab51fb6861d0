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
