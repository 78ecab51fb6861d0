import { expect, test } from 'vitest'
import {
  Customer,
  CustomerBrandPref,
  CustomerContact,
  CustomerHospitalMap,
  CustomerMasterUploadData,
  CustomerTagging,
} from './customers.ts'

test.each([
  [
    CustomerContact,
    'Id=id7;contactPersonName=Rao;lastModifiedBy=E2;createdBy=E1;pincode=0;designation=PURCHASEMANAGER;',
    'designation=PURCHASEMANAGER;pincode=0;createdBy=E1;lastModifiedBy=E2;contactPersonName=Rao;Id=id7;',
  ],
  [
    CustomerBrandPref,
    'checkBoxSpeciality=no;accMgrCode=T1;verifiedBy=E2;verifiedOn=2;brandName=B;endDate=9;createdBy=E1;id=7;employeeName=X;',
    'id=7;createdBy=E1;endDate=9;brandName=B;verifiedOn=2;verifiedBy=E2;accMgrCode=T1;checkBoxSpeciality=false;',
  ],
  [
    CustomerTagging,
    'createdOn=25/12/2016 10:30:00;startDate=1000;accountManagercode=T1;accountManagerCode=T2;',
    'accountManagercode=T1;startDate=1000;createdOn=25/12/2016 10:30:00;',
  ],
  [CustomerHospitalMap, 'endDate=3;endData=2;startDate=1;', 'startDate=1;endData=2;'],
  [
    CustomerMasterUploadData,
    'verifiedBy=E2;lastModifiedBy=E1;phoneNo=5;postalCode=NA;',
    'postalCode=NA;verifiedBy=E2;lastModifiedBy=E1;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test("an uploaded customer's phone number is stored and sent, yet never stands in the text", () => {
  const row = new CustomerMasterUploadData().with({ phoneNo: '5' })
  expect(row.getKeyValue()).toBe('')
  expect(row.columnList).toContain('phoneNo')
  expect(CustomerMasterUploadData.shape.rpcOrder.map(p => p.name)).toContain('phoneNo')
})

test("a customer's programme id travels between association and check box", () => {
  const order = Customer.shape.rpcOrder.map(p => p.name)
  expect(order.slice(5, 8)).toEqual(['association', 'olviId', 'checkboxDoctor'])
})
