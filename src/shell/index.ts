import type { Feature } from './features.ts'

/** The shell's own screens and services. */
export const shell: Feature = {
  screens: {
    LOGIN: async () => new (await import('./start/login-screen.ts')).LoginScreen(),
    LANDING: async () => (await import('./start/landing-screen.ts')).newLandingPage(),
    SYNC001: async () => (await import('./start/sync-screen.ts')).newSyncScreen('login'),
    'SYNC002*': async () => (await import('./start/sync-screen.ts')).newSyncScreen('home'),
    'SYNC003*': async () => (await import('./start/sync-screen.ts')).newSyncScreen('home'),
    OF1000: async () => new (await import('./start/sync-lock-screen.ts')).SyncLockScreen(),
  },
  services: {
    '': async () => (await import('./team.ts')).teamServices,
    'FMCG*': async () => ({ 'GET_PARAMETER_VALUE*': (await import('./parameters.ts')).loadSystemParameters }),
    FW: async () => (await import('./parameters.ts')).parameterServices,
    SYNC_LOCK: async () => (await import('./start/sync-lock.ts')).syncLockServices,
  },
}
