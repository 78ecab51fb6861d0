import type { Area } from '../data.ts'

const modes = { PAY1: 'Cash', PAY2: 'Cheque', PAY3: 'Bank Transfer' }

export const rows: Area = () => ({
  fw_list_value: Object.entries(modes).map(([code, description], i) => ({
    domain: 'PAYMENT_MODE',
    code,
    description,
    dataType: 'PAYMENT',
    orderByValue: i + 1,
  })),
})
