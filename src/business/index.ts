import type { Feature } from '../shell/features.ts'

/** The services that pages and widgets of this layer ask for, on behalf of several features. */
export const business: Feature = {
  services: {
    EXPENSE: async () => (await import('./claims/claim-services.ts')).claimServices,
    HR: async () => ({
      ...(await import('./attendance/attendance-services.ts')).attendanceServices,
      ...(await import('./calendar/calendar-services.ts')).calendarServices,
    }),
  },
}
