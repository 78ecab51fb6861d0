import type { Area } from '../data.ts'

/** What the dashboards offer, and the roles below which there is nobody. */
export const rows: Area = () => ({
  fw_system_parameter: ['MONTH_REQUIRED', 'COVERAGE_REQUIRED'].map(key => ({
    module: 'DASHBOARD',
    subModule: 'DASHBOARD',
    key,
    value: 'true',
    status: 'Active',
  })),
  fw_list_value: [{ domain: 'HIERARCHY_SALES_EMP', code: 'MR', description: 'MR,TSR', orderByValue: 1 }],
})
