/** An exact decimal number that keeps the scale it was given: `1.50` stays `1.50`. */
export class Decimal {
  static readonly zero = new Decimal(0n, 0)
  readonly #units: bigint
  readonly scale: number

  private constructor(units: bigint, scale: number) {
    this.#units = units
    this.scale = scale
  }

  /** Reads plain or exponent notation; throws on anything else. */
  static from(value: string | number | bigint | Decimal): Decimal {
    if (value instanceof Decimal) return value
    const match = /^\s*([+-]?)(\d*)(?:\.(\d*))?(?:[eE]([+-]?\d{1,3}))?\s*$/.exec(String(value))
    if (!match || !(match[2] || match[3])) throw new RangeError(`"${value}" is no number`)
    const fraction = match[3] ?? ''
    const scale = fraction.length - Number(match[4] ?? 0)
    const units = BigInt(`${match[2]}${fraction}`) * (match[1] === '-' ? -1n : 1n)
    return scale >= 0 ? new Decimal(units, scale) : new Decimal(units * 10n ** BigInt(-scale), 0)
  }

  /** What the user typed, or undefined when it is no number. */
  static parse(text: string): Decimal | undefined {
    try {
      return Decimal.from(text)
    } catch {
      return undefined
    }
  }

  /** What isn't there counts as nothing. */
  static sum(values: readonly (Decimal | number | undefined)[]): Decimal {
    return values.reduce<Decimal>((sum, value = 0) => sum.plus(value), Decimal.zero)
  }

  plus(other: Decimal | number): Decimal {
    return this.#with(other, (a, b) => a + b)
  }

  minus(other: Decimal | number): Decimal {
    return this.#with(other, (a, b) => a - b)
  }

  times(other: Decimal | number): Decimal {
    const by = Decimal.from(other)
    return new Decimal(this.#units * by.#units, this.scale + by.scale)
  }

  /** The quotient with the given number of places. */
  over(other: Decimal | number, places: number, rounding: Rounding = 'half-up'): Decimal {
    const by = Decimal.from(other)
    const up = BigInt(places + by.scale)
    return new Decimal(divide(this.#units * 10n ** up, by.#units * 10n ** BigInt(this.scale), rounding), places)
  }

  round(places: number, rounding: Rounding = 'half-up'): Decimal {
    if (places >= this.scale) return new Decimal(this.#units * 10n ** BigInt(places - this.scale), places)
    return new Decimal(divide(this.#units, 10n ** BigInt(this.scale - places), rounding), places)
  }

  /** Negative, zero or positive, as this number is below, equal to or above the other. */
  compare(other: Decimal | number): number {
    const { a, b } = this.#aligned(other)
    return a < b ? -1 : a > b ? 1 : 0
  }

  get sign(): number {
    return this.#units < 0n ? -1 : this.#units > 0n ? 1 : 0
  }

  /** For positions on a screen and in charts; never for money. */
  toNumber(): number {
    return Number(this.toString())
  }

  toString(): string {
    if (this.scale === 0) return String(this.#units)
    const digits = String(this.#units < 0n ? -this.#units : this.#units).padStart(this.scale + 1, '0')
    return `${this.#units < 0n ? '-' : ''}${digits.slice(0, -this.scale)}.${digits.slice(-this.scale)}`
  }

  toJSON(): string {
    return this.toString()
  }

  #aligned(other: Decimal | number): { a: bigint; b: bigint; scale: number } {
    const by = Decimal.from(other)
    const scale = Math.max(this.scale, by.scale)
    const to = (d: Decimal): bigint => d.#units * 10n ** BigInt(scale - d.scale)
    return { a: to(this), b: to(by), scale }
  }

  #with(other: Decimal | number, combine: (a: bigint, b: bigint) => bigint): Decimal {
    const { a, b, scale } = this.#aligned(other)
    return new Decimal(combine(a, b), scale)
  }
}

/** `up` goes away from zero, `down` towards it. */
type Rounding = 'half-up' | 'half-even' | 'up' | 'down'

function divide(value: bigint, by: bigint, rounding: Rounding): bigint {
  if (by === 0n) throw new RangeError('division by zero')
  const quotient = value / by
  const rest = value % by
  if (rest === 0n || rounding === 'down') return quotient
  const twice = (rest < 0n ? -rest : rest) * 2n
  const whole = by < 0n ? -by : by
  const away =
    rounding === 'up' || twice > whole || (twice === whole && (rounding === 'half-up' || quotient % 2n !== 0n))
  if (!away) return quotient
  return quotient + (value < 0n === by < 0n ? 1n : -1n)
}
