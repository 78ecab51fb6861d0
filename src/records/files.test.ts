import { expect, test } from 'vitest'
import {
  ExcelDownloadHistory,
  MasterDataDetails,
  OCRTemplateProductMap,
  OcrTemplateDetails,
  RectDetails,
  SimpleAppDatas,
} from './files.ts'

test.each([
  [
    MasterDataDetails,
    'parentIdField=p;createdOn=05/03/2016 14:07:09;tableName =t;tableName=no;',
    'tableName =t;createdOn=05/03/2016 14:07:09;parentIdField=p;',
  ],
  [
    ExcelDownloadHistory,
    'date=5;screenId=S;lastModifiedBy=E2;entityID=T;',
    'entityID=T;lastModifiedBy=E2;screenId=S;date=5;',
  ],
  [
    SimpleAppDatas,
    'eventDate=06/03/2016 00:00:00;createdBy=E1;date=05/03/2016 14:07:09;',
    'date=05/03/2016 14:07:09;createdBy=E1;eventDate=06/03/2016 00:00:00;',
  ],
  [
    OCRTemplateProductMap,
    'createdBy=E1;verifiedBy=E2;entityID=T;endDate=5;enddate=6;startDate=7;startdate=4;',
    'startdate=4;endDate=5;entityID=T;verifiedBy=E2;createdBy=E1;',
  ],
  [OcrTemplateDetails, 'skipLine=2;createdBy=E1;spaces=1.5;', 'spaces=1.5;createdBy=E1;skipLine=2;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('a rectangle stands in the text with its base properties only', () => {
  expect(new RectDetails().with({ field01: 3, createdBy: 'E1' }).getKeyValue()).toBe('createdBy=E1;')
})
