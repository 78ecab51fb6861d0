import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { PartyCardPanel } from './party-card.ts'
import { PartyCardList } from './party-card-list.ts'

afterEach(() => document.body.replaceChildren())

const meera = { name: 'Dr. <b>Meera</b>', status: 'draft' }
const buttons = () =>
  page
    .getByRole('button')
    .elements()
    .map(button => button.ariaLabel ?? button.textContent)

test('a tap reaches the list with the party, from the icons and from the menu', async () => {
  const taps = { details: vi.fn(), start: vi.fn(), draft: vi.fn(), menu: { 'Cancel Call': vi.fn() } }
  const card = new PartyCardPanel(meera, taps)
  card.setCardPartyName(meera.name)
  document.body.append(card.el)
  expect(buttons()).toEqual(['Dr. <b>Meera</b>', 'More', 'Start call'])
  card.markCardDraft()
  expect(buttons()).toContain('Resume draft')

  await page.getByRole('button', { name: 'Start call' }).click()
  await page.getByRole('button', { name: 'Resume draft' }).click()
  await page.getByText('Dr. <b>Meera</b>').click()
  await page.getByRole('button', { name: 'More' }).click()
  await page.getByRole('button', { name: 'Cancel Call' }).click()
  for (const tap of [taps.start, taps.draft, taps.details, taps.menu['Cancel Call']]) {
    expect(tap).toHaveBeenCalledExactlyOnceWith(meera, card)
  }
  expect(buttons()).not.toContain('Cancel Call')
})

test('cards of a list carry the look of their status, and the status line counts them', () => {
  const looks = { draft: 'draft', met: 'done', 'not met': 'notMet' } as const
  const list = new PartyCardList<{ name: string; status?: keyof typeof looks }>({
    look: party => (party.status ? looks[party.status] : ''),
    lines: party => [party.name, undefined, 'Kochi'],
    taps: { start: () => {}, menu: { 'Pre Call History': () => {} } },
  })
  document.body.append(list.el)
  list.setRecordListItems([
    { name: 'A', status: 'met' },
    { name: 'B', status: 'not met' },
    { name: 'C' },
    { name: 'D', status: 'draft' },
    { name: 'E' },
  ])
  expect(list.children.map(card => card.el.textContent)).toEqual([
    'AKochiPlanned Event',
    'BKochiNot Met',
    'CKochi',
    'DKochiDraft',
    'EKochi',
  ])
  const menus = list.children.map(card => Boolean(card.el.querySelector('.menucall:not([hidden])')))
  expect(menus).toEqual([true, false, true, true, true])
  expect(list.statusLine().el.textContent).toBe('Status - Pending: 2Draft: 1Not Met: 1')
})
