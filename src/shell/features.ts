import { explain } from '../framework/execute.ts'
import { entryOf, type ServiceAreas } from '../framework/services.ts'
import { pageNavigator } from '../toolkit/navigator.ts'
import type { PageContainer } from '../toolkit/page.ts'
import { showAlert } from './alert.ts'

/**
 * What the index.ts of a feature's folder exports as `feature`. It is read at every start, and by the demo server too,
 * so that it imports its screens and services only when one is asked for.
 */
export interface Feature {
  /** Menu ids to new screens; an id that ends in "*" is met in any letter case. */
  screens?: Record<string, () => Promise<PageContainer>>
  /** Local services by module and id. When the client works online, the server answers them on its own database. */
  services?: ServiceAreas
  /** Those that only the phone may run; no server offers them. */
  phoneServices?: ServiceAreas
}

let joined: readonly Feature[] = []
let lastAsked = 0

export function joinFeatures(features: readonly Feature[]): void {
  joined = features
}

/** A new screen of the menu id, or null for an id that no feature offers. */
export async function createScreenForMenu(id: string): Promise<PageContainer | null> {
  for (const { screens = {} } of joined) {
    const create = entryOf(screens, id)
    if (create) return create()
  }
  return null
}

/** Fetches what the screen of the menu id will need: the build packs a feature's screens and services together. */
export function prepareScreen(id: string): void {
  const area = joined.find(({ screens = {} }) => entryOf(screens, id))
  for (const load of Object.values(area?.services ?? {})) load().catch(console.error)
}

/** Opens the screen of the menu id as the next page; nothing happens for an id that no feature offers. */
export async function openScreen(id: string): Promise<void> {
  const asked = ++lastAsked
  try {
    const page = await createScreenForMenu(id)
    if (page && asked === lastAsked) pageNavigator.openFromMenu(page)
  } catch (error) {
    console.error(error)
    showAlert(explain(error)[0])
  }
}
