import { expect, test } from 'vitest'
import { DistributorSchemeMap } from './schemes.ts'

test('a distributor scheme writes its dates as text and its own keys between the base ones', () => {
  const scheme = new DistributorSchemeMap().with({
    id: 7n,
    validFrom: new Date(2016, 2, 5, 9, 7, 2, 345),
    partyName: 'Arun',
    createdBy: 'E1',
    bundleName: 'B1',
    createdOn: new Date(2016, 2, 4),
    brandCode: 'B2',
  })
  const written =
    'id=7;validFrom=05/03/2016 09:07:02;partyName=Arun;createdBy=E1;bundleName=B1;createdOn=04/03/2016 00:00:00;brandCode=B2;'
  expect(scheme.getKeyValue()).toBe(written)
  const read = new DistributorSchemeMap()
  read.setKeyValue(written)
  expect([read.id, read.validFrom]).toEqual([7n, new Date(2016, 2, 5, 9, 7, 2)])
})
