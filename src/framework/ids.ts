const serials = 1_000_000
let counter = Math.floor(Math.random() * serials)

/**
 * A numeric id that fits 32 bits, drawn from the whole range. With a million rows in a table some hundred share theirs:
 * where a longer id fits, take one of those below.
 */
export const newNumericId = (): number => (crypto.getRandomValues(new Uint32Array(1))[0] ?? 0) >>> 1 || 1

export const newRecordIdText = (): string => String(newNumericId())

/** Time and a counter that starts anywhere: unique on the phone and, for all practice, between phones. */
function newSerial(): string {
  counter = (counter + 1) % serials
  return `${Date.now()}${String(counter).padStart(6, '0')}`
}

export const newPrefixedRecordId = (prefix: string): string => `${prefix}${newSerial()}`

/**
 * The id of something that several phones may make without knowing of each other, such as a shop's visit of a day: it comes
 * of the names that tell which one it is, and so is the same on each phone.
 */
export function sharedRecordId(prefix: string, ...names: (string | undefined)[]): string {
  // A hash of 64 bits (FNV-1a), as wide as serials are.
  let number = 0xcbf29ce484222325n
  for (const letter of names.join('\n'))
    number = BigInt.asUintN(64, (number ^ BigInt(letter.codePointAt(0) ?? 0)) * 0x100000001b3n)
  return `${prefix}${number}`
}

export const newBigIntegerRecordId = (): bigint => BigInt(newSerial())
