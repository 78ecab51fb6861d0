import { expect, test } from 'vitest'
import { Company, District, HeadQuarters, Location, OSPCommonData, StateCountry } from './organisation.ts'

test.each([
  [District, 'districtCode=D1;createdBy=E1;createdOn=2000;verifiedOn=3000;verifiedBy=E2;'],
  [Location, 'areaCode=A1;createdOn=2000;createdBy=E1;entityID=T;companyCode=C1;'],
  [
    Company,
    'isGroupCompany=false;createdBy=E1;verifiedBy=E2;financialMonthStartName=April;financialMonthEndName=March;',
  ],
  [HeadQuarters, 'hqCode=H1;createdBy=E1;location=A1;latitude=18.5;longitude=73.8;distance=12;'],
])('%o keeps its text, whatever order it is read in', (Class, text) => {
  const read = new Class()
  read.setKeyValue(text.split(';').reverse().join(';'))
  expect(read.getKeyValue()).toBe(text)
})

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
