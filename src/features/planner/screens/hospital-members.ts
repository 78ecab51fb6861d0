import { PartyCardList } from '../../../business/parties/party-card-list.ts'
import { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { DialogPanel } from '../../../toolkit/dialog.ts'
import { askPlanner } from './planner-host.ts'

/** Lists the doctors of a planned hospital, and their chemists. */
export async function showHospitalMembers(hospital: CallPlanningMappingData): Promise<void> {
  const answer = await askPlanner('GET_CUSTOMER_CHEMIST_DETAILS_SERVICE', { HOSPITAL_DETAILS: hospital })
  if (!answer.ok) return
  const dialog = new DialogPanel()
  dialog.el.classList.add('hospital-dialog')
  dialog.setPopupCaption(hospital.partyName ?? '')
  const list = new PartyCardList<CallPlanningMappingData>({
    lines: ({ partyName, partyCode, partyType, address1 }) => [
      partyName ?? partyCode,
      partyType === 'Chemist' ? 'Dealer' : partyType,
      address1,
    ],
  })
  dialog.add(list)
  list.setRecordListItems(answer.list(CallPlanningMappingData, 'CUSTOMER_CHEMIST_OUTPUT_LIST'))
  dialog.centerPopup()
}
