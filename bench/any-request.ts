import { FrameworkContext, nobody } from '../src/framework/context.ts'
import type { BusinessData, RecordClass } from '../src/framework/record.ts'

/** Who asks, and about which party's visit; about all of them where these are empty. */
export interface Asker {
  employee: string
  territory: string
  partyType: string
  party: string
  event: string
}

/** What the records' codes name, by how their properties end. */
const codesOf = ({ employee, territory, party, partyType, event }: Asker): [end: RegExp, value: string][] => [
  [/^(employee|emp|attendee)(code|id)$/, employee],
  [/^(accountmanager|acm|accmgr)code$/, territory],
  [/^(party|customer|dealer|addressowner|owner|retailer)(code|id)$/, party],
  [/^partytype$/, partyType],
  [/^eventid$/, event],
  [/^group(code|id)$/, 'GR-KSP1'],
  [/^stockist(code|id)$/, 'SK01'],
  [/^hospital(code|id)$/, 'HO01'],
  [/^wholeseller(code|id)$/, 'WS01'],
  [/^product(code|id)$/, 'PR04'],
  [/^(brand|bundle|detail|detailing)code$/, 'BR2'],
]

/** A request that knows an answer whatever a service asks it for: the asker's own codes, and the days of a period. */
export class AnyRequest extends FrameworkContext {
  readonly #codes: [RegExp, string][]
  readonly #from: Date
  readonly #to: Date

  constructor(asker: Asker, from: Date, to: Date) {
    super()
    this.session = { ...nobody, employeeCode: asker.employee, userId: 'asha', roleCode: 'MR' }
    this.#codes = codesOf(asker)
    this.#from = from
    this.#to = to
  }

  override input<T extends BusinessData>(Class: new () => T): T {
    const values = (Class as RecordClass<T>).shape.props.flatMap(({ name, kind }) => {
      const end = name.toLowerCase()
      if (kind === 'date' || kind === 'day') return [[name, /^(to|end)/.test(end) ? this.#to : this.#from]]
      const code = kind === 'text' && this.#codes.find(([pattern]) => pattern.test(end))?.[1]
      return code ? [[name, code]] : []
    })
    return new Class().with(Object.fromEntries(values))
  }

  override inputList<T extends BusinessData>(Class: new () => T): T[] {
    return [this.input(Class)]
  }
}
