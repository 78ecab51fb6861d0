import type { FrameworkContext } from './context.ts'
import type { Database } from './database.ts'

/** Answers a request in its context, on the database it is given: the phone's own, or the server's when it works online. */
export type Service = (context: FrameworkContext, db: Database) => Promise<void> | void

/** Service ids to functions; an id that ends in "*" is met in any letter case. */
export type Services = Record<string, Service>

/** What a feature offers: per module the services, loaded when one of them is first asked for. */
export type ServiceAreas = Record<string, () => Promise<Services>>

/** Services by module and id, joined from all areas; the framework's own ids, under "", go before every module's. */
export class ServiceRegistry {
  readonly #areas: ServiceAreas[]
  constructor(...areas: ServiceAreas[]) {
    this.#areas = areas
  }

  async find(module: string, id: string): Promise<Service | undefined> {
    for (const name of ['', module])
      for (const area of this.#areas) {
        const services = await entryOf(area, name)?.()
        const found = services && entryOf(services, id)
        if (found) return found
      }
    return undefined
  }
}

/** The entry of an id; a key that ends in "*" is met in any letter case. */
export function entryOf<T>(table: Record<string, T>, id: string): T | undefined {
  if (Object.hasOwn(table, id)) return table[id]
  const wanted = `${id.toLowerCase()}*`
  return Object.entries(table).find(([key]) => key.endsWith('*') && key.toLowerCase() === wanted)?.[1]
}
