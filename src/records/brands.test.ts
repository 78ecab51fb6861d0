import { expect, test } from 'vitest'
import { BrandDivisionMapData, CompetitorBrand, SpecialityBrandMapData } from './brands.ts'

const day = new Date(2016, 2, 5)

test.each([
  [
    'base dates as text beside own ones in milliseconds',
    new SpecialityBrandMapData().with({ startDate: day, createdOn: day, checkBoxSpeciality: false }),
    `startDate=${day.getTime()};createdOn=05/03/2016 00:00:00;checkBoxSpeciality=false;`,
  ],
  [
    'an own version among the base properties',
    new CompetitorBrand().with({ entityID: 'X', compVersionNo: 2, versionNo: 1, id: 0 }),
    'id=0;entityID=X;compVersionNo=2;versionNo=1;',
  ],
])('%s', (_, record, written) => {
  expect(record.getKeyValue()).toBe(written)
  const read = new (record.constructor as new () => typeof record)()
  read.setKeyValue(written)
  expect(read.getKeyValue()).toBe(written)
})

test('validity dates that only came over RPC stay out of the text', () => {
  const map = new BrandDivisionMapData().with({ id: 1 })
  map.fields.startdate = day
  expect(map.getKeyValue()).toBe('id=1;')
  expect(map.startdate).toBe(day)
})
