import type { Area } from '../data.ts'

/** What the masters of the trade's parties show, and what of it they demand. */
const settings: Record<string, string> = {
  REQUIRED_FIELDS:
    'Retailer Name,Retailer Type,Dealer Name,Dealer Type,Customer Name,Customer Type,Unique ID Number,C/O,Reg.No,Deciding Authority,Contact Person',
  MANTATORY_FIELDS: 'Retailer Name,Retailer Type,Dealer Name,Dealer Type,Customer Name,Customer Type',
  STOCKIST_MAP_REQUIRED: 'notmandatory',
  SUB_DEALER_MAP_SYS: 'true',
}

const statuses = { ORDER_STATUS0: 'Pending', ORDER_STATUS1: 'Approved', ORDER_STATUS2: 'Returned' }

export const rows: Area = () => ({
  fw_system_parameter: [
    ...Object.entries(settings).map(([key, value]) => ({ module: 'RETAILER_MASTER', subModule: 'MASTER', key, value })),
    {
      module: 'FMCG_CALL_MANAGER',
      subModule: 'ORDER_SUMMARY',
      key: 'MANAGER_ROLES',
      value: 'ABM',
      dataType: 'true',
    },
  ].map(parameter => ({ ...parameter, status: 'Active' })),
  fw_list_value: Object.entries(statuses).map(([code, description], i) => ({
    domain: 'ORDER_STATUS',
    code,
    description,
    orderByValue: i,
  })),
})
