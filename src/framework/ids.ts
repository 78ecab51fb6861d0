const given = new Set<number>()
let counter = Math.floor(Math.random() * 10_000)

/** A numeric id that fits 32 bits, drawn from the whole range and never given twice. */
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
  counter = (counter + 1) % 10_000
  return `${Date.now()}${String(counter).padStart(4, '0')}`
}

export const newPrefixedRecordId = (prefix: string): string => `${prefix}${newSerial()}`
export const newBigIntegerRecordId = (): bigint => BigInt(newSerial())
