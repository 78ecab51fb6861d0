import { expect, test } from 'vitest'
import {
  DetailingGroupCreationData,
  EventDeletionDCRData,
  FollowUpData,
  FrequencyVisitPatchData,
  UnlistedCustomerAndChemistData,
} from './follow-ups.ts'

test.each([
  [
    FollowUpData,
    'eventId=no;lastModifiedBy=E2;entityID=T;createdOn=05/03/2016 14:07:09;createdBy=E1;eventid=7;',
    'eventid=7;createdBy=E1;createdOn=05/03/2016 14:07:09;entityID=T;lastModifiedBy=E2;',
  ],
  [
    FrequencyVisitPatchData,
    'entityID=T;lastModifiedBy=E2;createdBy=E1;metDate=05/03/2016 14:07:09;',
    'metDate=05/03/2016 14:07:09;createdBy=E1;lastModifiedBy=E2;entityID=T;',
  ],
  [UnlistedCustomerAndChemistData, 'eventid=9;acccode=A;createdBy=E1;id=7;', 'id=7;createdBy=E1;acccode=A;eventid=9;'],
  [
    EventDeletionDCRData,
    'mailReceivedDate=1001;verifiedBy=E2;startDate=5;',
    'startDate=5;verifiedBy=E2;mailReceivedDate=1001;',
  ],
  [DetailingGroupCreationData, 'groupCode=no;GroupCode=G;', 'GroupCode=G;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})
