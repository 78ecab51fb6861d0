import { expect, test } from 'vitest'
import { Location, OSPCommonData, StateCountry } from './organisation.ts'

test('a location writes only its district from the property map', () => {
  const location = new Location().setPropertyValue('areaCode', 'A1').setPropertyValue('districtCode', 'D1')
  expect(location.getKeyValue()).toBe('districtCode=D1;')
})

test('the country list of a state is written but not read', () => {
  const state = new StateCountry().with({ countryList: 'IN,NP' })
  expect(state.getKeyValue()).toBe('countryList=IN,NP;')
  const read = new StateCountry()
  read.setKeyValue(state.getKeyValue())
  expect(read.countryList).toBeUndefined()
})

test('the common codes keep the district under a key of its own and know no base properties', () => {
  const codes = new OSPCommonData()
  codes.setKeyValue('districtCode=D1;createdBy=E1;')
  expect([...codes.propertyMap]).toEqual([['DistrictCode', 'D1']])
  expect(codes.getKeyValue()).toBe('districtCode=D1;')
})
