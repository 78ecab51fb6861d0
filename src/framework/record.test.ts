import { expect, test } from 'vitest'
import { Decimal } from './decimal.ts'
import { A, bigInteger, boolean, date, decimal, integer, record, text } from './record.ts'

class Margin extends record('test.Margin', {
  id: text,
  approverId: { ...text, key: 'ApproverId' },
  percentage: decimal,
  count: integer,
  row: { ...bigInteger, textKey: 'rowNumber' },
  startDate: date,
  $: A,
  active: boolean,
}) {}

test('writes and reads the text form in the class order', () => {
  const margin = new Margin().with({
    id: '7',
    approverId: 'E1',
    percentage: Decimal.from('1.50'),
    count: 0,
    row: 12345678901234567890n,
  })
  margin.startDate = new Date(1000)
  margin.createdOn = new Date(2000)
  margin.active = false
  const written =
    'id=7;ApproverId=E1;percentage=1.50;count=0;rowNumber=12345678901234567890;startDate=1000;createdOn=2000;active=false;'
  expect(margin.getKeyValue()).toBe(written)
  const read = new Margin()
  read.setKeyValue(`${written}unknown=1;row=2;`)
  expect(read.getKeyValue()).toBe(written)
  expect(read.propertyMap.get('ApproverId')).toBe('E1')
  for (const piece of ['count=x', 'count=', 'count=2147483648', 'startDate=8640000000000001', 'percentage=NaN'])
    expect(() => read.setKeyValue(`id=8;${piece};`), piece).toThrow('is no')
  expect(read.getKeyValue()).toBe(written.replace('id=7', 'id=8'))
})

test('own properties are read map first, base properties field first', () => {
  const margin = new Margin().with({ id: 'field', createdBy: 'field' })
  margin.setPropertyValue('id', 'map').setPropertyValue('createdBy', 'map')
  expect([margin.id, margin.createdBy]).toEqual(['map', 'field'])
  expect(new Margin().setPropertyValue('createdBy', 'map').createdBy).toBe('map')
  expect(Margin.shape.rpcOrder.map(p => p.name)).toEqual([
    'active',
    'approverId',
    'count',
    'id',
    'percentage',
    'row',
    'startDate',
  ])
})

test('a class may write typed fields alone, except for some keys, and only some base properties', () => {
  class Place extends record(
    'test.Place',
    { code: text, district: { ...text, from: 'either' }, $: 'createdBy' },
    { typedOnly: true, unstored: true },
  ) {}
  const place = new Place()
  for (const key of ['code', 'district', 'createdBy']) place.setPropertyValue(key, 'map')
  expect(place.getKeyValue()).toBe('district=map;')
  place.setKeyValue('createdBy=E1;versionNo=3;')
  expect([place.createdBy, place.versionNo]).toEqual(['E1', undefined])
  expect(place.columnList).not.toContain('code')
  expect(place.columnList).not.toContain('')
})
