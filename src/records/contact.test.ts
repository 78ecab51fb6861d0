import { expect, test } from 'vitest'
import { AddressDetail, Contacts } from './contact.ts'
import { LovDetail } from './firm-settings.ts'
import { City } from './organisation.ts'

test('base properties that a text form leaves out are not read either', () => {
  const address = new AddressDetail()
  address.setKeyValue('postalCode=0411;createdBy=E1;')
  expect([address.postalCode, address.createdBy]).toEqual([411, undefined])
  expect(address.with({ createdBy: 'E1' }).getKeyValue()).toBe('postalCode=411;')
  expect(() => address.setKeyValue('postalCode=NA;')).toThrow()

  const list = new LovDetail()
  list.setKeyValue('createdOn=2000;createdBy=E1;')
  expect([list.createdOn, list.createdBy]).toEqual([undefined, 'E1'])
})

test('contacts write the records they refer to after the texts, and read the texts alone', () => {
  const text = new Contacts().with({ city: new City(), mobileNo: '9840012345' }).getKeyValue()
  expect(text).toMatch(/^mobileNo=9840012345;city=.*;$/)
  const read = new Contacts()
  read.setKeyValue(text)
  expect([read.mobileNo, read.city]).toEqual(['9840012345', undefined])
})
