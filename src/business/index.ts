import type { Feature } from '../shell/features.ts'

/** The services that pages and widgets of this layer ask for, on behalf of several features. */
export const business: Feature = {
  services: {
    HR: async () => (await import('./calendar/calendar-services.ts')).calendarServices,
  },
}
