import type { DealerDetail } from '../../records/dealers.ts'
import { HospitalMasterData } from '../../records/hospitals.ts'
import { showAlert } from '../../shell/alert.ts'
import { request } from '../../shell/request.ts'
import { rowTexts } from '../../shell/widgets/rows.ts'
import { TickPage } from '../../shell/widgets/tick-page.ts'
import { MappedParties } from './mapped-parties.ts'

type Done<R> = (ticked: R[]) => void

/** Ticks the hospitals of a doctor. */
export class HospitalMappingPage extends TickPage<HospitalMasterData> {
  constructor(
    found: readonly HospitalMasterData[],
    mapped: readonly HospitalMasterData[],
    done: Done<HospitalMasterData>,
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

/** Ticks the chemists of a doctor. Those that the firm has mapped already are taken away in the doctor's form only. */
export class ChemistMappingPage extends TickPage<DealerDetail> {
  constructor(
    found: readonly DealerDetail[],
    mapped: readonly DealerDetail[],
    done: Done<DealerDetail>,
    stored: readonly DealerDetail[] = [],
  ) {
    const codes = mapped.map(({ dealerCode }) => dealerCode)
    const fixed = stored.map(({ dealerCode }) => dealerCode)
    super({
      pageId: 'Chemist Mapping Details',
      title: 'Chemist Details',
      search: 'Chemist Name',
      rows: found,
      key: chemist => chemist.dealerCode,
      text: chemist => chemist.dealerName,
      row: chemist => rowTexts(chemist.dealerName, chemist.locationName),
      ticked: ({ dealerCode }) => codes.includes(dealerCode),
      fixed: ({ dealerCode }) => fixed.includes(dealerCode) && codes.includes(dealerCode),
      done,
    })
  }
}

/** Those of an answer, or the word that there are none. */
export function foundOrTold<R>(parties: readonly R[]): readonly R[] {
  if (!parties.length) showAlert('No Data Retrived')
  return parties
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
      return answer.ok ? foundOrTold(answer.list(HospitalMasterData, 'HOSPITAL_LIST')) : []
    },
    page: (found, mapped, done) => new HospitalMappingPage(found, mapped, done),
  })
