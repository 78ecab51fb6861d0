import { business } from '../business/index.ts'
import type { Feature } from '../shell/features.ts'
import { shell } from '../shell/index.ts'

/** What all layers offer. A feature's folder joins by having an index.ts that exports its `feature`. */
export const features: readonly Feature[] = [
  shell,
  business,
  ...Object.values(import.meta.glob<Feature>('./*/index.ts', { eager: true, import: 'feature' })),
]
