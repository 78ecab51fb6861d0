import { expect, test } from 'vitest'
import {
  AddressCard,
  Broadcasting,
  BroadcastViewDetails,
  EMailSentData,
  MailGroupMappingData,
  MailPersonDetailsData,
  QAQCMessage,
} from './messages.ts'

test.each([
  [AddressCard, 'postalCode=00123;', 'postalCode=123;'],
  [EMailSentData, 'bodyText=b;createdBy=E1;isVisible=TRUE;', 'isVisible=true;createdBy=E1;bodyText=b;'],
  [
    MailPersonDetailsData,
    'toEmployeeCode=no;mailDate=5;ToEmployeeCode=E2;createdBy=E1;',
    'ToEmployeeCode=E2;createdBy=E1;mailDate=5;',
  ],
  [
    MailGroupMappingData,
    'lastModifiedBy=E2;entityID=T;groupid=G;id=7;',
    'id=7;groupid=G;entityID=T;lastModifiedBy=E2;',
  ],
  [QAQCMessage, 'date=05/03/2016 14:07:09;message=m;', 'message=m;date=05/03/2016 14:07:09;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('names that the server joins to a broadcast are read and sent, but no columns', () => {
  for (const Class of [Broadcasting, BroadcastViewDetails]) {
    const read = new Class()
    read.setKeyValue('roleName=R;hqName=H;')
    expect(read.getKeyValue()).toBe('roleName=R;hqName=H;')
    expect(read.columnList).not.toContain('roleName')
    expect(Class.shape.rpcOrder.map(p => p.name)).toContain('roleName')
  }
})
