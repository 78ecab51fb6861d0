import { expect, test } from 'vitest'
import { Decimal } from './decimal.ts'

test.each([
  ['2.5', 0, 'half-up', '3'],
  ['2.5', 0, 'half-even', '2'],
  ['3.5', 0, 'half-even', '4'],
  ['-2.5', 0, 'half-up', '-3'],
  ['-0.05', 1, 'half-up', '-0.1'],
  ['1.005', 2, 'half-up', '1.01'],
  ['1.5', 3, 'half-up', '1.500'],
  ['-12.301', 2, 'up', '-12.31'],
] as const)('%s to %i places, %s, is %s', (value, places, rounding, rounded) => {
  expect(String(Decimal.from(value).round(places, rounding))).toBe(rounded)
})

test('counts exactly and keeps the scale', () => {
  expect(String(Decimal.from('0.1').plus(Decimal.from('0.20')))).toBe('0.30')
  expect(String(Decimal.from('112').times(Decimal.from('0.9')).over(Decimal.from('1.12'), 2))).toBe('90.00')
  expect(String(Decimal.from('-1').over(3, 2))).toBe('-0.33')
  expect(String(Decimal.from('1e3'))).toBe('1000')
  expect(Decimal.from('1.10').compare(Decimal.from('1.1'))).toBe(0)
  expect(Decimal.parse('12a')).toBeUndefined()
})
