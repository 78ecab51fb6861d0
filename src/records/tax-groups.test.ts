import { expect, test } from 'vitest'
import { ProductTaxGroupMap, TaxGroupMap } from './tax-groups.ts'

test('validity dates that came as fields only are written for a tax group, not for its products', () => {
  const group = new TaxGroupMap().with({ id: 4, stateCode: 'GJ', lastModifiedBy: 'E1' })
  const product = new ProductTaxGroupMap().with({ id: '4', stateCode: 'GJ' })
  for (const map of [group, product]) map.fields.startDate = new Date(1000)
  expect(group.getKeyValue()).toBe('id=4;startDate=1000;lastModifiedBy=E1;stateCode=GJ;')
  expect(product.getKeyValue()).toBe('id=4;stateCode=GJ;')
  product.startDate = new Date(2000)
  expect(product.getKeyValue()).toBe('id=4;stateCode=GJ;startDate=2000;')
})
