import { expect, test } from 'vitest'
import { ColumnDetails, ReportData } from './reports.ts'
import { CoverageReportData, SpecialityCoverageReportData, SpecialityDetails } from './reports-coverage.ts'
import { BaseQty, RCPAReportBrandDetailData, SalesAnalysisReportData } from './reports-sales.ts'

test.each([
  [
    ReportData,
    'month=Monthly;createdBy=E1;endDate=2;startDate=1;',
    'startDate=1;endDate=2;createdBy=E1;month=Monthly;',
  ],
  [ColumnDetails, 'IsEitherOrColumn=true;width=5;isEitherOrColumn=TRUE;', 'isEitherOrColumn=true;width=5;'],
  [SalesAnalysisReportData, 'createdBy=E1;totaltarget=1000;', 'totaltarget=1000;'],
  [
    BaseQty,
    'createdOn=05/03/2016 14:30:00;year=2016;productName=P;',
    'createdOn=05/03/2016 14:30:00;year=2016;productName=P;',
  ],
  [CoverageReportData, 'createdBy=E1;createOn=5;entityID=X;', 'entityID=X;createOn=5;'],
  [SpecialityCoverageReportData, 'createOn=5;city=C;', 'city=C;'],
  [
    SpecialityDetails,
    'total[0]=1;percentage[0]=2;met[1]=9;total[1]=4;createdBy=E1;',
    'total[0]=1;percentage[0]=2;total[1]=4;met[1]=9;createdBy=E1;',
  ],
  [SpecialityDetails, 'met[3]=1;', ''],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('rows whose values came over JSON write only what they take from the property map', () => {
  const row = new RCPAReportBrandDetailData()
  row.setPropertyValue('brandCode', 'B').setPropertyValue('noValue', 0).setPropertyValue('createdBy', 'E1')
  expect(row.getKeyValue()).toBe('noValue=0;')
})
