import { expect, test } from 'vitest'
import { RCPAReportBrandDetailData } from './reports-sales.ts'

test('rows whose values came over JSON write only what they take from the property map', () => {
  const row = new RCPAReportBrandDetailData()
  row.setPropertyValue('brandCode', 'B').setPropertyValue('noValue', 0).setPropertyValue('createdBy', 'E1')
  expect(row.getKeyValue()).toBe('noValue=0;')
})
