import { expect, test } from 'vitest'
import { lookOf, markCardVisits } from '../src/business/day/call-status.ts'
import { PartyCardList } from '../src/business/parties/party-card-list.ts'
import { CallManagerData } from '../src/records/calls.ts'
import { SearchBox } from '../src/shell/widgets/search-box.ts'
import { MobileComboField } from '../src/toolkit/combo-field.ts'
import { filterRows } from '../src/toolkit/filter-rows.ts'
import { pageNavigator } from '../src/toolkit/navigator.ts'
import { PageContainer } from '../src/toolkit/page.ts'
import { Panel } from '../src/toolkit/panel.ts'
import { hideAutoPopups } from '../src/toolkit/popup.ts'

const names = ['Meera Nair', 'Anil Deshpande', 'Sunita Rao', 'Joseph Kurian', 'Farah Khan']
const parties = Array.from({ length: 5000 }, (_, i) =>
  new CallManagerData().with({
    partyName: `Dr ${names[i % names.length]} ${i}`,
    partyType: 'Customer',
    speciality: 'Cardiologist',
    eventStatus: ['Pending', 'met', 'draft', 'not met'][i % 4],
    noOfVisitPerMonth: i % 5,
  }),
)
const tap = (): void => {}
const taps = { details: tap, start: tap, draft: tap, menu: { 'Cancel Call': tap, 'Pre Call History': tap } }

class PartyPage extends PageContainer {
  readonly combo = new MobileComboField('partyName', 'Doctor')
  readonly #cards = new PartyCardList<CallManagerData>({
    look: lookOf,
    lines: ({ partyName, speciality }) => [partyName, speciality],
    taps,
    more: markCardVisits,
  })
  readonly #search = new SearchBox(typed =>
    this.#cards.setRecordListItems(filterRows(parties, typed, ({ partyName = '' }) => partyName)),
  )

  constructor() {
    super('PARTIES')
    this.combo.setComboListData(parties)
    this.head('Parties', [['resources/images/save.png', 'Save', tap]])
    this.setPageContent(new Panel().add(this.combo, this.#search, this.#cards))
  }

  type(text: string): void {
    const input = this.#search.getFieldInput()
    input.value = text
    input.dispatchEvent(new Event('input', { bubbles: true }))
  }
}

const frame = 1000 / 60
const nextFrame = (): Promise<number> => new Promise(requestAnimationFrame)

/** How long the page works each time, until what it shows stands. */
async function measure<T>(inputs: readonly T[], work: (input: T) => void): Promise<number[]> {
  const times: number[] = []
  for (const input of inputs) {
    await nextFrame()
    const start = performance.now()
    work(input)
    document.body.getBoundingClientRect()
    times.push(performance.now() - start)
  }
  return times
}

function check(name: string, times: readonly number[], limit: number): void {
  console.log(`${name}: ${times.map(time => time.toFixed(1)).join(' ')} ms, limit ${limit.toFixed(1)}`)
  expect(Math.max(...times)).toBeLessThanOrEqual(limit)
}

test('a list of 5,000 parties, and what opens beside it', async () => {
  pageNavigator.setHomePage(new PartyPage())
  pageNavigator.showHomePage()
  const pages: PartyPage[] = []
  const page = (): PartyPage => pages[0] as PartyPage
  const openPage = (): void => {
    pages.unshift(new PartyPage())
    pageNavigator.openPage(page())
  }
  check('Opening a page', await measure(Array.from({ length: 8 }), openPage), 50)
  check('Opening a list to choose from', await measure(pages, ({ combo }) => combo.showFieldPopup()), 50)
  hideAutoPopups()

  check('5,000 cards', await measure(['dr'], text => page().type(text)), 100)
  const typed = ['dr m', 'dr me', 'dr m', 'dr', '', 'k', 'kh', '12', 'dr']
  check('A letter over them', await measure(typed, text => page().type(text)), frame)

  const content = page().el.querySelector('.content') as HTMLElement
  const frames: number[] = []
  let last = await nextFrame()
  for (let i = 0; i < 120; i++) {
    content.scrollTop += 300
    const now = await nextFrame()
    frames.push(now - last)
    last = now
  }
  check('Slowest frames while they scroll', frames.toSorted((a, b) => b - a).slice(0, 8), 1.5 * frame)
})
