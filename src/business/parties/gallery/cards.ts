import { showToast } from '../../../shell/widgets/toast.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { type CardTaps, PartyCardPanel, PartyItemPanel } from '../party-card.ts'
import { PartyCardList } from '../party-card-list.ts'

interface Party {
  name: string
  speciality: string
  place: string
  status: string
}

const tell = (text: string) => (party: Party) => showToast(`${text}: ${party.name}`, 2000)

const taps: CardTaps<Party> = {
  details: tell('Details'),
  start: tell('Start'),
  draft: tell('Resume'),
  delete: tell('Delete'),
  menu: { 'Cancel Call': tell('Cancel'), 'Pre Call History': tell('History') },
}

function card(name: string, speciality: string, place: string, change?: (card: PartyCardPanel<Party>) => void) {
  const shown = new PartyCardPanel({ name, speciality, place, status: '' }, taps)
  shown.setCardPartyName(name)
  shown.setCardLocation(speciality)
  shown.setCardAddress(place)
  change?.(shown)
  return shown
}

function report() {
  const shown = new PartyCardPanel({}, { action: () => showToast('Opened', 1200) })
  for (const [line, text] of ['Lakshmi Medicals', 'Chemist', 'Closed for stock taking', 'CHE0042'].entries()) {
    shown.setCardLine(line, text)
  }
  shown.setCardAction('Mar 12')
  return shown
}

function customer() {
  const shown = new PartyCardPanel({}, { edit: () => showToast('Edit', 1200) })
  for (const [line, text] of ['Dr. Farah Khan', 'Cardiologist', 'Fort Kochi'].entries()) shown.setCardLine(line, text)
  return shown
}

function item() {
  const shown = new PartyItemPanel({})
  shown.setCardPartyName('Corvelin 40')
  shown.setItemQuantityText('Quantity : 10')
  shown.setItemValueText('Order Value : 900.00')
  return shown
}

const names = ['Meera Nair', 'Anil Deshpande', 'Sunita Rao', 'Joseph Kurian', 'Farah Khan', 'Vikram Sethi']
const places = ['Anna Nagar, Chennai', 'Fort Kochi', 'Bandra West, Mumbai', 'Koramangala, Bengaluru']
const looks = { met: 'done', draft: 'draft', 'not met': 'notMet', Missed: 'missed' } as const

export const manyParties = (count: number): Party[] =>
  Array.from({ length: count }, (_, i) => ({
    name: `Dr. ${names[i % names.length]} ${i + 1}`,
    speciality: i % 3 ? 'Cardiologist' : 'General Physician',
    place: places[i % places.length] as string,
    status: ['', '', 'met', 'draft', '', 'not met', 'Missed'][i % 7] as string,
  }))

export const partyList = () =>
  new PartyCardList<Party>({
    look: party => looks[party.status as keyof typeof looks] ?? '',
    lines: party => [party.name, party.speciality, party.place],
    taps,
  })

function longList() {
  const list = partyList()
  list.setRecordListItems(manyParties(5000))
  return new Panel().add(list.statusLine(), list)
}

export default () => ({
  'Party cards': new Panel().add(
    card('Dr. Meera Nair', 'Cardiologist', 'Anna Nagar, Chennai', c => c.setCardVisitCount('3', false)),
    card('', 'Paediatrician', 'Fort Kochi', c => {
      c.setCardSpeciality('Dr. Anil Deshpande', 'JCC')
      c.markCardMvd()
      c.setCardVisitCount('2', true)
      c.setCardPlannedEvent('Planned Event', true)
    }),
    card('Dr. Sunita Ramakrishnan-Venkatasubramanian', 'Gastroenterologist and Hepatologist', 'T. Nagar', c =>
      c.markCardDraft(),
    ),
    card('City Care Chemist', 'Chemist', 'Bandra West, Mumbai', c => c.setCardLook('notMet')),
    card('Temple Street Clinic', 'Hospital', 'Koramangala, Bengaluru', c =>
      c.setCardPlannedEvent('Planned Event', false),
    ),
    card('Star Medicals', 'Retailer', 'Madurai', c => c.showCardIcon('delete')),
  ),
  'Cards of reports, of customers and of ordered items': new Panel().add(report(), customer(), item()),
  'Five thousand': longList(),
})
