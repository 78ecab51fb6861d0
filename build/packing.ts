import { relative, sep } from 'node:path'

const source = new URL('../src', import.meta.url).pathname

/**
 * Modules that a phone needs together come in one file: each layer's, and each feature's. What the start needs stays in its
 * own, and so does what pulls in a big library.
 */
export const packing = {
  includeDependenciesRecursively: false,
  groups: [
    { name: 'start', tags: ['$initial' as const] },
    {
      debugName: 'folders',
      name(id: string): string | null {
        const [layer = '', feature = ''] = relative(source, id).split(sep)
        if (layer === '..') return null
        return layer === 'features' ? feature : layer
      },
      test: /[\\/]src[\\/](?!.*(map-panel|chart-library|pdf-pages))/,
    },
  ],
}
