import type { Area } from '../data.ts'

/** How the firm wants its stockists' statements; the screen gets each setting by its key. */
const settings = {
  SECONDARY_SALES_EDITABLE_SYS: 'true',
  SECONDARY_SALES_SALES_EDITABLE: 'false',
  SECONDARY_SALES_VALUES_FIELD: 'true',
  SECONDARY_SALES_MONTH_FLOW_SYS: 'true',
  SECONDARY_SALES_RETURN_QUANTITY_SYS: 'false',
  FREE_QUANTITY_SYS: 'false',
  SECONDARY_SALES_UPLOAD_SNS_MANATORY: 'false',
  TOTAL_AND_PRIMARY_OPEN_REQUIRED: 'true',
  BRANCH_UPLOAD_STATUS: 'false',
}

/** The columns of a statement, by what they show. */
const columns =
  'productName openingQuantity receipts closingQuantity salesQuantity actualAvailableQty price closingValue salesValue'

export const rows: Area = () => ({
  fw_system_parameter: Object.entries(settings).map(([key, value]) => ({
    module: 'SECONDARY_SALES',
    subModule: 'STATEMENT',
    key,
    value,
    status: 'Active',
  })),
  fw_list_value: columns.split(' ').map((dataType, i) => ({
    domain: 'SECONDARY_SALES_COLUMNS',
    code: dataType,
    description: dataType,
    dataType,
    orderByValue: i + 1,
  })),
})
