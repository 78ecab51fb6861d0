import { expect, test } from 'vitest'
import { FrameworkContext } from '../../../framework/context.ts'
import { PostalAddress } from '../../../records/contact.ts'
import { HospitalMasterData } from '../../../records/hospitals.ts'
import { City, Country, District, Location, State } from '../../../records/organisation.ts'
import { databaseWith } from '../../../shell/test-database.ts'
import { getHospitalAddress } from './hospital-address.ts'

test('a hospital made on the phone keeps city and street; only the first chosen one and its first address count', async () => {
  const address = { country: 'IN', state: 'KA', city: 'BLR' }
  const db = await databaseWith({
    cm_postal_address: [
      new PostalAddress().with({ ...address, addressOwnerID: "St. John's", location: 'NA', address1: 'Street 1' }),
      new PostalAddress().with({ ...address, addressOwnerID: "St. John's", location: 'A1', address1: 'Street 9' }),
      new PostalAddress().with({ ...address, addressOwnerID: 'H2', location: 'A1', address1: 'Street 2' }),
    ],
    osp_country: [new Country().with({ countryCode: 'IN', countryName: 'India' })],
    osp_state: [new State().with({ stateCode: 'KA', stateName: 'Karnataka' })],
    osp_city: [new City().with({ cityCode: 'BLR', cityName: 'Bengaluru' })],
    osp_district: [new District().with({ districtCode: 'D1' })],
    osp_location: [new Location().with({ areaCode: 'A1', areaName: 'Centre' })],
  })
  const read = async (...ids: string[]) => {
    const hospitals = ids.map(hospitalId => new HospitalMasterData().with({ hospitalId }))
    const context = new FrameworkContext().addInputListData('SELECTED_HOSPITAL_LIST', hospitals)
    await getHospitalAddress(context, db)
    return [
      context.list(Country, 'COUNTRY_LIST')[0]?.countryName,
      context.list(State, 'STATE_LIST')[0]?.stateName,
      context.list(City, 'CITY_LIST')[0]?.cityName,
      context.list(Location, 'LOCATION_LIST')[0]?.areaName,
      context.list(PostalAddress, 'POSTAL_ADDRESS_LIST')[0]?.address1,
    ]
  }
  expect(await read("St. John's", 'H2')).toEqual(['India', 'Karnataka', 'Bengaluru', undefined, 'Street 1'])
  expect(await read('H2')).toEqual(['India', 'Karnataka', 'Bengaluru', 'Centre', 'Street 2'])
})
