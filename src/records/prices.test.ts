import { expect, test } from 'vitest'
import { ProductPriceMapExt } from './prices.ts'

test('an extended price list entry writes the whole entry, then its own part with size, colour and barcode again', () => {
  const row = new ProductPriceMapExt().with({
    id: 12345678901234567890n,
    size: 'M',
    color: 'Red',
    barCode: '89',
    variantCode: 'V1',
    schemeId: 'S1',
    description: 'Red-M',
    createdBy: 'E1',
  })
  const written =
    'id=12345678901234567890;size=M;color=Red;barCode=89;createdBy=E1;description=Red-M;' +
    'schemeId=S1;size=M;color=Red;variantCode=V1;barCode=89;'
  expect(row.getKeyValue()).toBe(written)
  const read = new ProductPriceMapExt()
  read.setKeyValue(written)
  expect(read.getKeyValue()).toBe(written)
})
