import { expect, test } from 'vitest'
import {
  AccountManager,
  AccountManagerCategoryMap,
  AccountManagerMapping,
  CustAccMrgMap,
  DealerAcmMap,
} from './territories.ts'

test.each([
  [
    AccountManager,
    'longitude=72.8;verifiedBy=E2;createdBy=E1;endDate=9;id=4;',
    'id=4;endDate=9;createdBy=E1;verifiedBy=E2;longitude=72.8;',
  ],
  [
    CustAccMrgMap,
    'lastModifiedBy=E2;verifiedBy=E1;noofvisitpermonth=0;',
    'noofvisitpermonth=0;verifiedBy=E1;lastModifiedBy=E2;',
  ],
  [DealerAcmMap, 'startDate=05/03/2016 14:07:09;endDate=yes;', 'endDate=false;startDate=05/03/2016 14:07:09;'],
  [DealerAcmMap, 'createdOn=05/03/2016 14:07:09;endDate=TRUE;', 'endDate=true;createdOn=05/03/2016 14:07:09;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('only the category of a territory has an id of letters', () => {
  const category = new AccountManagerCategoryMap()
  category.setKeyValue('id=A7;')
  expect(category.id).toBe('A7')
  expect(() => new AccountManagerMapping().setKeyValue('id=A7;')).toThrow('no whole number')
})
