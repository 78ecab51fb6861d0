import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    OM001: async () => new (await import('./screens/activity-landing-screen.ts')).ActivityLandingScreen(),
    OM002: async () => new (await import('./screens/activity-creation-screen.ts')).ActivityCreationScreen(),
    OM003: async () => new (await import('./screens/assigned-meeting-screen.ts')).AssignedMeetingScreen(),
  },
}
