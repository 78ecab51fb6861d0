import type { Feature } from './features.ts'

/** The shell's own screens and services. */
export const shell: Feature = {
  services: {
    '': async () => (await import('./team.ts')).teamServices,
    FW: async () => (await import('./parameters.ts')).parameterServices,
    HR: async () => (await import('./calendar-services.ts')).calendarServices,
  },
}
