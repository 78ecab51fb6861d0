import { CallManagerData } from '../../../records/calls.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { PartySearchBox } from '../party-search-box.ts'

function search() {
  const box = new PartySearchBox({ key: 'partyName', taps: { start: () => showToast('Start', 1200) } })
  box.parties = ['Customer', 'Hospital', 'Chemist'].map((partyType, i) =>
    new CallManagerData().with({
      partyType,
      partyName: ['Dr. Meera Nair', 'Temple Street Clinic', 'Lakshmi Medicals'][i],
      speciality: 'Cardiologist',
      locationName: 'Adyar',
      eventStatus: ['met', 'draft', 'not met'][i],
      noOfVisitPerMonth: 3,
      customerCount: 12n,
      versionNo: i + 1,
    }),
  )
  return new Panel().add(box, box.results)
}

export default () => ({ 'Party search': search() })
