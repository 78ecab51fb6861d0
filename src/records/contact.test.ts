import { expect, test } from 'vitest'
import { AddressDetail, Contacts, LovDetail, PostalAddress, ServiceHostMapping } from './contact.ts'
import { City } from './organisation.ts'

test.each([
  [PostalAddress, 'id=1234567890123456789012;district=D1;state=S1;postalCode=NA;createdOn=2000;createdBy=E1;'],
  [ServiceHostMapping, 'port=0443;createdBy=E1;versionNo=1;createdOn=2000;lastModifiedBy=E2;'],
  [LovDetail, 'title=Areas;createdBy=E1;value=A1;lastModifiedBy=E2;versionNo=1;'],
])('%o keeps its text, whatever order it is read in', (Class, text) => {
  const read = new Class()
  read.setKeyValue(text.split(';').reverse().join(';'))
  expect(read.getKeyValue()).toBe(text)
})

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
