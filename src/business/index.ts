import type { Feature } from '../shell/features.ts'

/** The services that pages and widgets of this layer ask for, on behalf of several features. */
export const business: Feature = {
  services: {
    async CALL_MANAGER() {
      const { jointCallServices, jointCallServicesForOtherCallers } = await import('./visits/joint-call-services.ts')
      return {
        ...(await import('./day/start-services.ts')).startServices,
        ...(await import('./visits/employee-services.ts')).employeeServices,
        ...(await import('./parties/place-services.ts')).placeServices,
        ...(await import('./parties/hospital-services.ts')).hospitalServices,
        ...jointCallServices,
        ...jointCallServicesForOtherCallers,
      }
    },
    EXPENSE: async () => (await import('./claims/claim-services.ts')).claimServices,
    'FMCG*': async () => ({
      ...(await import('./orders/order-services.ts')).orderServices,
      ...(await import('./pictures/picture-services.ts')).partyPictureServices,
    }),
    async HR() {
      const { attendanceServices, attendanceServicesForOtherCallers } = await import(
        './attendance/attendance-services.ts'
      )
      const { calendarServices } = await import('./calendar/calendar-services.ts')
      return { ...attendanceServices, ...attendanceServicesForOtherCallers, ...calendarServices }
    },
  },
}
