import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    OF003: async () => new (await import('./screens/attendance-screen.ts')).AttendanceScreen(),
    'MK0031*': async () =>
      new (await import('./screens/attendance-send-report-screen.ts')).AttendanceSendReportScreen(),
  },
  services: {
    HR: async () => (await import('./services/employee-calendar.ts')).employeeCalendarServices,
    CALENDAR: async () => (await import('./services/employee-calendar.ts')).holidayServices,
    CRM: async () => (await import('./services/employee-calendar.ts')).employeeServices,
  },
}
