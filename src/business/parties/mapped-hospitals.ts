import { HospitalMasterData } from '../../records/hospitals.ts'
import { request } from '../../shell/request.ts'
import { rowTexts } from '../../shell/widgets/rows.ts'
import { TickPage } from '../../shell/widgets/tick-page.ts'
import { MappedParties } from './mapped-parties.ts'

/** Ticks the hospitals of a doctor. */
export class HospitalMappingPage extends TickPage<HospitalMasterData> {
  constructor(
    found: readonly HospitalMasterData[],
    mapped: readonly HospitalMasterData[],
    done: (ticked: HospitalMasterData[]) => void,
  ) {
    const codes = mapped.map(({ hospitalId }) => hospitalId)
    super({
      pageId: 'Hospital Mapping Details',
      title: 'Hospital Details',
      search: 'HospitalName',
      rows: found,
      key: hospital => hospital.hospitalId,
      text: hospital => hospital.hospitalName,
      row: hospital => rowTexts(hospital.hospitalName, hospital.locationName),
      ticked: ({ hospitalId }) => codes.includes(hospitalId),
      done,
    })
  }
}

/** The hospitals at which a doctor works. */
export const mappedHospitals = (button: string, remote = false, label = ''): MappedParties<HospitalMasterData> =>
  new MappedParties({
    record: HospitalMasterData,
    code: hospital => hospital.hospitalId,
    name: hospital => hospital.hospitalName,
    button,
    label,
    find: async () => {
      const answer = await request('CALL_MANAGER', 'SEARCH_HOSPITAL_LIST', {}, { remote })
      return answer.ok ? answer.list(HospitalMasterData, 'HOSPITAL_LIST') : undefined
    },
    page: (found, mapped, done) => new HospitalMappingPage(found, mapped, done),
  })
