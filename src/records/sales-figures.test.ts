import { expect, test } from 'vitest'
import { PcpmData } from './sales-figures.ts'

test('quarters are written from their fields, other figures from the map first', () => {
  const read = new PcpmData().with({ q1: 'field', id: 'field' })
  read.setPropertyValue('q1', 'map').setPropertyValue('id', 'map')
  expect(read.getKeyValue()).toBe('id=map;q1=field;')
})
