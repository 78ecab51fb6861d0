import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { FrameworkContext } from '../../framework/context.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { PartyListScreen } from './party-list-screen.ts'

test('a list without rows says why', async () => {
  const names = ['Lotus Medicals', 'Star Medicals']
  const screen = new PartyListScreen({
    pageId: 'DEALERS',
    title: 'Dealers',
    record: DealerDetail,
    async load() {
      const dealers = names.map(dealerName => new DealerDetail().with({ dealerName }))
      return new FrameworkContext().addOutputListData('QUERY_DATA_LIST', dealers)
    },
    empty: 'No dealers',
    search: { hint: 'Dealer Name', text: ({ dealerName }) => dealerName },
    card: { lines: ({ dealerName }) => [dealerName] },
  })
  document.body.append(screen.el)
  await expect.element(page.getByText('Star Medicals')).toBeVisible()
  await page.getByPlaceholder('Dealer Name').fill('lot')
  await expect.element(page.getByText('Star Medicals')).not.toBeInTheDocument()
  await page.getByPlaceholder('Dealer Name').fill('x')
  await expect.element(page.getByText('No match')).toBeVisible()
  names.length = 0
  await screen.reload()
  await expect.element(page.getByText('No dealers')).toBeVisible()
})
