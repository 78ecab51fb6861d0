import { City } from '../../../records/organisation.ts'
import { TickPage } from '../../../shell/widgets/tick-page.ts'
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
    page: (rows, mapped, done) =>
      new TickPage({
        pageId: 'GALLERY_CITIES',
        title: 'Cities',
        rows,
        key: ({ cityCode }) => cityCode,
        text: ({ cityName }) => cityName,
        ticked: ({ cityCode }) => mapped.some(city => city.cityCode === cityCode),
        done,
      }),
  })
  parties.set(cities.slice(0, 2))
  return parties
}

export default () => ({ 'What belongs to it': coveredCities() })
