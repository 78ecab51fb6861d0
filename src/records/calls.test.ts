import { expect, test } from 'vitest'
import {
  CallAttendance,
  CallDeletionHistory,
  CallManagerApprovalData,
  CallManagerData,
  CallPlanDetail,
  CallTarget,
  DayWiseSyncDetails,
  DealerContactPersonDetailsData,
  RcpaDetail,
} from './calls.ts'

test.each([
  [CallPlanDetail, 'remarks=r;verifiedBy=E1;id=7;', 'id=7;verifiedBy=E1;remarks=r;'],
  [
    CallManagerData,
    'versionNo=2;jccTabEnable=;executionDateStr=0;chemistCount=12345678901234567890;',
    'executionDateStr=0;jccTabEnable=false;chemistCount=12345678901234567890;versionNo=2;',
  ],
  [CallAttendance, 'id=1;Id=12345678901234567890;', 'Id=12345678901234567890;'],
  [
    CallDeletionHistory,
    'lastModifiedBy=E2;entityID=X;versionNo=3;createdBy=E1;partycode=P;partyCode=Q;',
    'partycode=P;createdBy=E1;versionNo=3;entityID=X;lastModifiedBy=E2;',
  ],
  [
    DayWiseSyncDetails,
    'createdOn=04/03/2016 09:05:00;date=03/03/2016 23:00:01;',
    'date=03/03/2016 23:00:01;createdOn=04/03/2016 09:05:00;',
  ],
  [
    CallManagerApprovalData,
    'versionNo=0;verifiedBy=E2;createdOn=5;status=ap003;',
    'status=ap003;createdOn=5;verifiedBy=E2;versionNo=0;',
  ],
  [
    CallTarget,
    'divisionCode=D;createdOn=5;verifiedBy=E2;versionNo=1;coreType=C;',
    'coreType=C;versionNo=1;verifiedBy=E2;divisionCode=D;',
  ],
  [RcpaDetail, 'rcpaId=a;rcpaID=b;', 'rcpaID=b;'],
  [
    DealerContactPersonDetailsData,
    'dealercode=D;entityID=X;versionNo=1;createdBy=E1;id=7;',
    'id=7;createdBy=E1;versionNo=1;entityID=X;dealercode=D;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('a call target keeps a creation time that stands on it out of the text', () => {
  expect(new CallTarget().with({ id: '7', createdOn: new Date(5) }).getKeyValue()).toBe('id=7;')
})
