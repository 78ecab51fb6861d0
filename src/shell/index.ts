import type { Feature } from './features.ts'

/** The shell's own screens and services. */
export const shell: Feature = {
  services: {
    FW: async () => (await import('./parameters.ts')).parameterServices,
  },
}
