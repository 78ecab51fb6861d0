import type { Feature } from '../../shell/features.ts'

const services = () => import('./services/employee-calendar.ts')

export const feature: Feature = {
  screens: {
    OF003: async () => new (await import('./screens/attendance-screen.ts')).AttendanceScreen(),
    'MK0031*': async () =>
      new (await import('./screens/attendance-send-report-screen.ts')).AttendanceSendReportScreen(),
  },
  services: {
    async HR() {
      const { employeeCalendarServices, servicesForOtherCallers } = await services()
      return { ...employeeCalendarServices, ...servicesForOtherCallers.HR }
    },
    CALENDAR: async () => (await services()).servicesForOtherCallers.CALENDAR,
    CRM: async () => (await services()).servicesForOtherCallers.CRM,
  },
}
