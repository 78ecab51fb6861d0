import { expect, test } from 'vitest'
import { SecondarySalesInvoiceData } from './secondary-sales.ts'

test('a bill line writes no base property', () => {
  expect(new SecondarySalesInvoiceData().with({ createdBy: 'E1', id: '1' }).getKeyValue()).toBe('id=1;')
})
