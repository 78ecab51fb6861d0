import type { Feature } from './features.ts'

const synchronise = async (end: 'home' | 'login') => (await import('./start/sync-lock-screen.ts')).newSyncPage(end)

/** The shell's own screens and services. */
export const shell: Feature = {
  screens: {
    LOGIN: async () => new (await import('./start/login-screen.ts')).LoginScreen(),
    LANDING: async () => (await import('./start/landing-screen.ts')).newLandingPage(),
    SYNC001: () => synchronise('login'),
    'SYNC002*': () => synchronise('home'),
    'SYNC003*': () => synchronise('home'),
    OF1000: () => synchronise('home'),
  },
  services: {
    '': async () => (await import('./team.ts')).teamServices,
    'FMCG*': async () => (await import('./parameters.ts')).parameterServicesForOtherCallers,
    FW: async () => (await import('./parameters.ts')).parameterServices,
    async 'WHOLE_SELLER*'() {
      const { pictureServices, pictureServicesForOtherCallers } = await import('./picture-services.ts')
      return { ...pictureServices, ...pictureServicesForOtherCallers }
    },
    SYNC_LOCK: async () => (await import('./start/sync-lock.ts')).syncLockServices,
  },
  phoneServices: {
    async CALL_MANAGER() {
      const { uploadServices, uploadsForOtherCallers } = await import('./upload-services.ts')
      return { ...uploadServices, ...uploadsForOtherCallers }
    },
  },
}
