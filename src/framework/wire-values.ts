import { dayOf } from './dates.ts'
import { Decimal } from './decimal.ts'
import { type Kind, valueFromText } from './record.ts'

// What both forms of a request have in common.

export function kindOf(value: unknown): Kind {
  if (value instanceof Date) return 'date'
  if (value instanceof Decimal) return 'decimal'
  if (typeof value === 'boolean') return 'boolean'
  if (typeof value === 'bigint') return 'bigInteger'
  if (typeof value === 'number')
    return !Number.isInteger(value) ? 'double' : Math.abs(value) < 2 ** 31 ? 'integer' : 'long'
  return 'text'
}

/**
 * Numbers of more digits than the parser keeps are read as texts. What stands in quotes is passed over from one backslash to the
 * next: browsers can't follow a pattern through all of a long text at once.
 */
export const parseJson = (source: string): unknown =>
  JSON.parse(
    /[:,[\s-]\d[\d.]{15}/.test(source)
      ? source.replace(/(?:"|\\.)[^"\\]*"?|-?\d[\d.eE+-]{15,}/g, found => (/^["\\]/.test(found) ? found : `"${found}"`))
      : source,
  )

/**
 * A value is what its property is, whatever it was sent as; without a property it is what it was sent as. One that can't
 * be read is left out, so that it costs nothing but itself.
 */
export function readPlain(key: string, plain: string, sent: Kind, wanted?: Kind): unknown {
  try {
    const kind = wanted ?? sent
    switch (kind) {
      case 'integer':
      case 'long':
      case 'bigInteger': {
        const digits = wholeDigits(plain)
        const isExact = Number.isSafeInteger(Number(digits))
        if (wanted === 'integer' && !isExact) throw new RangeError(`"${plain}" is too long`)
        return isExact && (kind === 'integer' || (!wanted && kind === 'long')) ? Number(digits) : BigInt(digits)
      }
      case 'date':
      case 'day':
      case 'timestamp': {
        const [text, form] = /[/:]/.test(plain) ? [plain, 'text' as const] : [wholeDigits(plain)]
        const date = valueFromText(text, form ? 'timestamp' : 'date', form) as Date
        return kind === 'day' ? dayOf(date) : date
      }
      case 'record':
      case 'list':
      case 'map':
        throw new RangeError(`"${plain}" is no ${kind}`)
      default:
        return valueFromText(plain, kind)
    }
  } catch (error) {
    console.error(`${key} was left out: ${(error as Error).message}`)
    return undefined
  }
}

/** Some servers send whole numbers as "5.0" or "5E3". */
function wholeDigits(plain: string): string {
  if (/^-?\d+$/.test(plain)) return plain
  const number = Decimal.from(plain)
  const whole = number.round(0)
  if (whole.compare(number)) throw new RangeError(`"${plain}" is no whole number`)
  return String(whole)
}
