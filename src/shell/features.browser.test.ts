import { afterEach, expect, test } from 'vitest'
import { pageNavigator } from '../toolkit/navigator.ts'
import { PageContainer } from '../toolkit/page.ts'
import { createScreenForMenu, joinFeatures, openScreen } from './features.ts'

class TestPage extends PageContainer {}
const wait: Record<string, (page: PageContainer) => void> = {}
const page = (id: string) => async () => new TestPage(id)

joinFeatures([
  { screens: { OF001: page('calls'), '0F053*': page('retailers') } },
  { screens: { 'menu054*': page('report'), SLOW: () => new Promise(done => (wait.SLOW = done)) } },
])
afterEach(() => document.body.replaceChildren())

test.each([
  ['OF001', 'calls'],
  ['of001', undefined],
  ['MENU054', 'report'],
  ['0f053', 'retailers'],
  ['OF053', undefined],
  ['', undefined],
  ['constructor', undefined],
])('menu id %s opens %s', async (id, pageId) => {
  expect((await createScreenForMenu(id))?.pageId).toBe(pageId)
})

test('the screen asked for last is opened; an unknown id opens nothing and says nothing', async () => {
  const late = openScreen('SLOW')
  await openScreen('OF001')
  wait.SLOW?.(new TestPage('slow'))
  await late
  await openScreen('OF053')
  expect(pageNavigator.currentPage?.pageId).toBe('calls')
  expect(document.querySelector('dialog')).toBeNull()
})
