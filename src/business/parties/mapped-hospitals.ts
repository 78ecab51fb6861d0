import { HospitalMasterData } from '../../records/hospitals.ts'
import { request } from '../../shell/request.ts'
import { MappedParties } from './mapped-parties.ts'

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
    page: {
      pageId: 'Hospital Mapping Details',
      title: 'Hospital Details',
      search: 'HospitalName',
      more: hospital => [hospital.locationName],
    },
  })
