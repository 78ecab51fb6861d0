import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { FrameworkContext } from '../../framework/context.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { PartyListScreen } from './party-list-screen.ts'

test('a list that could not be read is asked for again; one without rows says why', async () => {
  const names = ['Lotus Medicals', 'Star Medicals']
  let connected = false
  const screen = new PartyListScreen({
    pageId: 'DEALERS',
    title: 'Dealers',
    record: DealerDetail,
    async load() {
      const answer = new FrameworkContext()
      if (!connected) answer.refuse('No network')
      const dealers = names.map(dealerName => new DealerDetail().with({ dealerName }))
      return answer.addOutputListData('QUERY_DATA_LIST', dealers)
    },
    empty: 'No dealers',
    search: { hint: 'Dealer Name', text: ({ dealerName }) => dealerName },
    card: { lines: ({ dealerName }) => [dealerName] },
  })
  document.body.append(screen.el)
  const again = page.getByRole('button', { name: 'Try again' })
  await expect.element(again).toBeVisible()
  connected = true
  await again.click()
  await expect.element(page.getByText('Star Medicals')).toBeVisible()
  await expect.element(again).not.toBeInTheDocument()

  await page.getByPlaceholder('Dealer Name').fill('lot')
  await expect.element(page.getByText('Star Medicals')).not.toBeInTheDocument()
  await page.getByPlaceholder('Dealer Name').fill('x')
  await expect.element(page.getByText('No match')).toBeVisible()
  names.length = 0
  await screen.reload()
  await expect.element(page.getByText('No dealers')).toBeVisible()
})
