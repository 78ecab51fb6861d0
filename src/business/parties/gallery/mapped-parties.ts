import { City } from '../../../records/organisation.ts'
import { MappedParties } from '../mapped-parties.ts'

const cities = ['Kesarpur', 'Nilganga', 'Meherabad'].map(cityName =>
  new City().with({ cityCode: cityName.slice(0, 3), cityName }),
)

function coveredCities() {
  const parties = new MappedParties({
    record: City,
    code: ({ cityCode }) => cityCode,
    name: ({ cityName }) => cityName,
    button: 'Select cities',
    find: async () => cities,
    page: { pageId: 'GALLERY_CITIES', title: 'Cities' },
  })
  parties.set(cities.slice(0, 2))
  return parties
}

export default () => ({ 'What belongs to it': coveredCities() })
