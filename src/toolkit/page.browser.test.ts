import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { MobileButton } from './button.ts'
import { MobileImage } from './image.ts'
import { ask } from './message-box.ts'
import { pageNavigator as navigator, PageNavigator } from './navigator.ts'
import { PageContainer, PageHeader } from './page.ts'
import { ColumnPanel, Panel, RowPanel, WidgetLabel } from './panel.ts'
import { slideMenu } from './slide-menu.ts'

class Screen extends PageContainer {
  shown = 0
  ended = 0

  constructor(id: string, back?: () => void) {
    super(id)
    this.head(id, [], back)
    const list = new Panel()
    for (let i = 0; i < 200; i++) list.add(new WidgetLabel(`${id} ${i} `, 'row'))
    list.el.style.height = '5000px'
    this.setPageContent(list)
    this.own(() => this.ended++)
  }

  override onShownAgain(): void {
    this.shown++
  }

  /** What the page is about, and offers, once it has its data. */
  becomes(title: string, ...tools: string[]): void {
    this.head(
      title,
      tools.map(tool => [`resources/images/${tool}.png`, tool, () => {}]),
    )
  }

  get content(): HTMLElement {
    return this.el.querySelector('.content') as HTMLElement
  }
}

const onScreen = () => [...document.querySelectorAll('.page-container')].filter(page => page.checkVisibility())
const title = () => onScreen().map(page => page.querySelector('h1')?.textContent)

afterEach(() => document.body.replaceChildren())

test('pages on the way back are kept as they were, the others end', () => {
  const navigator = new PageNavigator()
  const login = new Screen('login')
  const home = new Screen('home')
  const list = new Screen('list')
  const detail = new Screen('detail')
  const other = new Screen('other')
  navigator.showPage(login, false)
  navigator.setHomePage(home)
  expect(title()).toEqual(['login'])
  navigator.showHomePage()
  expect([title(), login.ended]).toEqual([['home'], 1])

  navigator.openPage(list)
  list.content.scrollTop = 700
  navigator.showPage(detail, true)
  navigator.goBack()
  expect([title(), list.content.scrollTop, list.shown, detail.ended]).toEqual([['list'], 700, 1, 1])

  navigator.showPage(other, false)
  expect([title(), list.ended]).toEqual([['other'], 1])
  navigator.goBack()
  navigator.goBack()
  expect([title(), home.ended]).toEqual([['home'], 0])
})

test('showing the home page forgets the way back, and a new home page ends the old one', () => {
  const navigator = new PageNavigator()
  const home = new Screen('home')
  const a = new Screen('a')
  const b = new Screen('b')
  const next = new Screen('new')
  navigator.setHomePage(home)
  navigator.showHomePage()
  navigator.openPage(a)
  navigator.openPage(b)
  navigator.setHomePage(next)
  navigator.showPage(next, false)
  expect([title(), home.ended, a.ended, b.ended, next.ended]).toEqual([['new'], 1, 1, 1, 0])
  navigator.goBack()
  expect(title()).toEqual(['new'])
  expect(document.querySelectorAll('.page-container')).toHaveLength(1)
})

test.each([
  { opened: ['a', 'b', 'a', 'a'], ended: [0, 1, 0, 1, 0], back: ['b', 'home'] },
  { opened: ['home', 'a'], ended: [1, 0, 0], back: ['home'] },
  { opened: ['a', 'home', 'b', 'home'], ended: [1, 0, 1, 0, 0], back: ['b', 'a', 'home'] },
])('however often the menu is used, each page stands once on the way back: $opened', row => {
  const navigator = new PageNavigator()
  const pages = ['home', ...row.opened].map(id => new Screen(id))
  navigator.setHomePage(pages[0] as Screen)
  navigator.showHomePage()
  for (const page of pages.slice(1)) navigator.openFromMenu(page)
  expect(pages.map(page => page.ended)).toEqual(row.ended)
  const back = row.back.map(() => {
    navigator.goBack()
    return title()
  })
  expect(back).toEqual(row.back.map(id => [id]))
  expect(navigator.currentPage).toBe(pages.findLast(({ pageId }) => pageId === 'home'))
})

test('a page begins at its heading and names the window; on the way back the user goes on where they were', async () => {
  const home = new Screen('home')
  const list = new Screen('list')
  const detail = new Screen('detail')
  const navigator = new PageNavigator()
  const open = new MobileButton('Open')
  list.setPageFooter(open)
  const at = () => [document.activeElement?.textContent, document.title.replace(/ - .*/, '')]
  navigator.setHomePage(home)
  navigator.showHomePage()
  navigator.openPage(list)
  expect(at()).toEqual(['list', 'list'])
  open.el.focus()
  navigator.openPage(detail)
  const heading = detail.el.querySelector('h1') as HTMLElement
  heading.textContent = 'Dr Rao'
  await vi.waitFor(() => expect(at()).toEqual(['Dr Rao', 'Dr Rao']))
  navigator.goBack()
  expect(at()).toEqual(['Open', 'list'])

  slideMenu().open()
  open.el.focus()
  expect(document.activeElement?.ariaLabel).toBe('Menu')
  slideMenu().close()
  expect(at()).toEqual(['Open', 'list'])
})

test('a header that changes with the data leaves the focus where it is; a tool that goes hands it to the heading', () => {
  const day = new Screen('day')
  new PageNavigator().showPage(day, false)
  const focused = () => document.activeElement?.ariaLabel ?? document.activeElement?.textContent
  const focus = (label: string) => day.el.querySelector<HTMLElement>(`[aria-label=${label}]`)?.focus()
  day.becomes('Monday', 'Save')
  expect(focused()).toBe('Monday')
  focus('Back')
  day.becomes('Tuesday', 'Clear', 'Save')
  expect(focused()).toBe('Back')
  focus('Save')
  day.becomes('Tuesday', 'Save')
  expect(focused()).toBe('Save')
  day.becomes('Sunday')
  expect(focused()).toBe('Sunday')
})

test('what goes away with the focus leaves it at its place; what only moves keeps it', async () => {
  const [first, second] = [new MobileButton('First'), new MobileButton('Second')]
  const [row, list] = [new RowPanel().add(first), new ColumnPanel()]
  const screen = new Screen('rows')
  screen.setPageContent(list.add(row, second))
  new PageNavigator().showPage(screen, false)
  const focusAfter = async (change: () => void) => {
    first.el.focus()
    change()
    await Promise.resolve()
    return document.activeElement
  }
  expect(await focusAfter(() => list.insert(row, 1))).toBe(first.el)
  expect(await focusAfter(() => first.hide())).toBe(row.el)
  first.show()
  expect(await focusAfter(() => list.remove(row))).toBe(list.el)
  list.add(row)
  expect(await focusAfter(() => screen.setPageContent(second))).toBe(second.el.parentElement)
})

/** A thumb, whose taps no browser counts. */
const touch = (target: Element): void => {
  const at = { bubbles: true, clientX: 5, clientY: 5 }
  target.dispatchEvent(new PointerEvent('pointerdown', { ...at, pointerType: 'touch' }))
  target.dispatchEvent(new MouseEvent('click', { ...at, cancelable: true, detail: 1 }))
}

test('the second of two quick taps does nothing on what the first has brought; who goes back twice means it', async () => {
  const home = new Screen('home')
  const order = new Screen('order')
  const summary = new Screen('summary')
  navigator.setHomePage(home)
  navigator.showHomePage()
  navigator.openPage(order)
  const button = (page: Screen, text: string, run: () => void) => {
    const made = new MobileButton(text)
    made.on('click', run)
    page.setPageFooter(made)
  }
  const saved = vi.fn()
  button(order, 'Continue', () => navigator.openPage(summary))
  button(summary, 'Save', () => ask('Save it?').then(saved))
  await page.getByText('Continue').dblClick()
  expect([title(), document.querySelector('dialog')]).toEqual([['summary'], null])
  const save = summary.el.querySelector<HTMLElement>('.footer button') as HTMLElement
  navigator.goBack()
  touch(page.getByText('Continue').element())
  touch(save)
  expect([title(), document.querySelector('dialog')]).toEqual([['summary'], null])
  // The finger can move the new page from there.
  const { left, top } = save.getBoundingClientRect()
  expect(document.elementFromPoint(left + 5, top + 5)).toBe(save)
  save.focus()
  await userEvent.keyboard('{Enter>9/}')
  // Its other side closes with the first tap.
  await page.getByText('Yes').dblClick()
  expect(saved.mock.calls).toEqual([[true]])
  await page.getByRole('button', { name: 'Back' }).dblClick()
  expect(title()).toEqual(['home'])

  const menu = vi.fn()
  const header = new PageHeader()
  header.setPageHeaderLeftWidget(new MobileImage('resources/images/homeMenu.png', 'Menu', menu))
  home.setPageHeader(header)
  navigator.openPage(order)
  await page.getByRole('button', { name: 'Back' }).dblClick()
  expect(navigator.currentPage).toBe(home)
  expect(menu).not.toHaveBeenCalled()
})

test("the phone's back button does what the page's back icon does", async () => {
  const leave = vi.fn()
  const home = new Screen('home')
  navigator.setHomePage(home)
  navigator.showHomePage()
  navigator.openPage(new Screen('list'))
  navigator.openPage(new Screen('form', leave))
  await settled()
  history.back()
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce())
  expect(title()).toEqual(['form'])
  await settled()
  navigator.goBack()
  await settled()
  history.back()
  await vi.waitFor(() => expect(title()).toEqual(['home']))
})

test('behind the first page lies nothing: there the back icon opens the menu, and a page that closes by itself stays', async () => {
  const open = vi.spyOn(slideMenu(), 'open').mockReturnValue()
  const home = new Screen('home')
  navigator.setHomePage(home)
  navigator.showHomePage()
  navigator.openPage(new Screen('list'))
  const tap = () => onScreen()[0]?.querySelector<HTMLElement>('[aria-label="Back"]')?.click()
  const opened = [tap, () => home.goBack(), tap].map(leave => {
    leave()
    return [...title(), open.mock.calls.length]
  })
  expect(opened).toEqual([
    ['home', 0],
    ['home', 0],
    ['home', 1],
  ])
})

/** The browser's history moves a little later than the pages. */
const settled = () => new Promise(resolve => setTimeout(resolve, 100))
