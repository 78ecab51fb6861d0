import type { Feature } from '../shell/features.ts'
import { shell } from '../shell/index.ts'

/** What the shell and all feature folders offer; a folder joins by having an index.ts that exports its `feature`. */
export const features: readonly Feature[] = [
  shell,
  ...Object.values(import.meta.glob<Feature>('./*/index.ts', { eager: true, import: 'feature' })),
]
