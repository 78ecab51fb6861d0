const given = new Set<number>()
const serials = 1_000_000
let counter = Math.floor(Math.random() * serials)

/**
 * A numeric id that fits 32 bits, drawn from the whole range and never given twice on this phone. Between phones that can
 * happen: with a million rows in a table, some hundred times. Where a longer id fits, take one of those below.
 */
export function newNumericId(): number {
  for (;;) {
    const id = (crypto.getRandomValues(new Uint32Array(1))[0] ?? 0) >>> 1 || 1
    if (!given.has(id)) {
      given.add(id)
      return id
    }
  }
}

export const newRecordIdText = (): string => String(newNumericId())

/** Time and a counter that starts anywhere: unique on the phone and, for all practice, between phones. */
function newSerial(): string {
  counter = (counter + 1) % serials
  return `${Date.now()}${String(counter).padStart(6, '0')}`
}

export const newPrefixedRecordId = (prefix: string): string => `${prefix}${newSerial()}`
export const newBigIntegerRecordId = (): bigint => BigInt(newSerial())
