import { expect, test } from 'vitest'
import { CandCmapping, CustomerGroupPatchUpload, CustomerWisePotentialData, GradeDetails } from './mappings.ts'

test.each([
  [
    CustomerGroupPatchUpload,
    'accountManagerCode=A;fileId=F;createdBy=E1;groupName=no;GroupName=G;',
    'GroupName=G;createdBy=E1;fileId=F;accountManagerCode=A;',
  ],
  [CandCmapping, 'fileId=no;fileid=F;', 'fileid=F;'],
  [
    CustomerWisePotentialData,
    'status=s;createdBy=E1;potentialQty=12345678901234567890;',
    'potentialQty=12345678901234567890;createdBy=E1;status=s;',
  ],
  [GradeDetails, 'id=no;addButton=a;createdBy=E1;Id=7;', 'Id=7;createdBy=E1;addButton=a;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})
