import type { Feature } from './features.ts'

/** The shell's own screens and services. */
export const shell: Feature = {
  services: {
    '': async () => (await import('./team.ts')).teamServices,
    CALL_MANAGER: async () => ({
      'GET_HOSPITAL_ADDRESS_DETAILS*': (await import('./hospital-address.ts')).getHospitalAddress,
    }),
    'FMCG*': async () => ({ 'GET_PARAMETER_VALUE*': (await import('./parameters.ts')).loadSystemParameters }),
    FW: async () => (await import('./parameters.ts')).parameterServices,
    HR: async () => (await import('./calendar-services.ts')).calendarServices,
  },
}
