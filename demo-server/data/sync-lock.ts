import type { Area } from '../data.ts'

/** After so many days without a synchronisation a phone has to ask for the next one. */
export const rows: Area = () => ({
  fw_system_parameter: [{ module: 'SYNC', subModule: 'SYNC_LOCK', key: 'VALID_DAYS', value: '15', status: 'Active' }],
})
