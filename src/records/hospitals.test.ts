import { expect, test } from 'vitest'
import { HospitalBedDetailsData, HospitalMasterData, HospitalPfsMapping } from './hospitals.ts'

test.each([
  [
    HospitalBedDetailsData,
    'createdOn=1001;lastModifiedOn=05/03/2016 14:07:09;verifiedOn=06/03/2016 00:00:00;numberOfBed=12;',
    'numberOfBed=12;verifiedOn=06/03/2016 00:00:00;lastModifiedOn=05/03/2016 14:07:09;createdOn=1001;',
  ],
  [HospitalMasterData, 'numberOfBed=a dozen;startDate=1001;', 'numberOfBed=a dozen;startDate=1001;'],
  [HospitalPfsMapping, 'createdOn=05/03/2016 14:07:09;rate=12.50;', 'rate=12.50;createdOn=05/03/2016 14:07:09;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})
