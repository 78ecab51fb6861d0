import { expect, test } from 'vitest'
import { Decimal } from '../framework/decimal.ts'
import { BusinessData } from '../framework/record.ts'
import { chartSeries } from './chart-series.ts'

const rows = (...rows: [category: string | null, severity: string, sum: string][]) =>
  rows.map(([category, severity, sum]) =>
    new BusinessData()
      .setPropertyValue('category', category)
      .setPropertyValue('severity', severity)
      .setPropertyValue('sum', Decimal.from(sum))
      .setPropertyValue('count', 2),
  )

const sales = rows(
  ['Jan', 'Target', '40.5'],
  ['Jan', 'Sales', '30'],
  ['Feb', 'Target', '42'],
  ['Jan', 'Target', '99'],
  ['jan', 'Sales', '7'],
  [null, 'Sales', '8'],
)

test('one series per group: first record counts, gaps are 0, case counts', () => {
  expect(chartSeries(sales, { categoryKey: 'category', groupKey: 'severity', valueKey: 'sum' })).toEqual({
    categories: ['Jan', 'Feb', 'jan'],
    series: new Map([
      ['Target', [40.5, 42, 0]],
      ['Sales', [30, 0, 7]],
    ]),
  })
})

test('one series per value property', () => {
  expect(chartSeries(sales.slice(0, 3), { categoryKey: 'category', valueKeys: ['sum', 'count'] })).toEqual({
    categories: ['Jan', 'Feb'],
    series: new Map([
      ['sum', [40.5, 42]],
      ['count', [2, 2]],
    ]),
  })
})

test('no records', () => {
  expect(chartSeries([], { categoryKey: 'category', groupKey: 'severity', valueKey: 'sum' }).series.size).toBe(0)
  expect(chartSeries([], { categoryKey: 'category', valueKeys: ['sum'] }).series).toEqual(new Map([['sum', []]]))
})
