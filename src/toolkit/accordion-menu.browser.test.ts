import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { AccordionMenu, AccordionMenuBar, AccordionMenuItems } from './accordion-menu.ts'

test('one group is open at a time, and an entry hears its tap', async () => {
  const bar = new AccordionMenuBar()
  const opened: string[] = []
  for (const [title, entry] of [
    ['Calls', 'Planner'],
    ['Tools', 'Content Download'],
  ] as const) {
    const menu = new AccordionMenu()
    const item = new AccordionMenuItems(entry)
    item.setMenuItemValue(`OF ${entry}`)
    item.on('click', () => opened.push(item.value))
    menu.setAccordionMenuTitle(title)
    menu.items.add(item)
    bar.addAccordionMenu(menu)
  }
  document.body.append(bar.el)
  const entry = (name: string) => page.getByRole('button', { name })
  await expect.element(page.getByText('Planner')).not.toBeVisible()
  await entry('Calls').click()
  await entry('Planner').click()
  await entry('Tools').click()
  await expect.element(page.getByText('Planner')).not.toBeVisible()
  await entry('Content Download').click()
  expect(opened).toEqual(['OF Planner', 'OF Content Download'])
})

test("an entry's icon is drawn here, or is the firm's own file where it has one", async () => {
  const iconOf = (name: string) => {
    const { el } = new AccordionMenuItems('Entry', `resources/menuIcons/${name}`)
    return () => el.querySelector('.picture')
  }
  expect(iconOf('calendar.png')()?.tagName).toBe('svg')
  const icon = iconOf('ourVisits.png')
  expect(icon()?.getAttribute('src')).toBe('resources/menuIcons/ourVisits.png')
  await expect.poll(() => icon()?.tagName).toBe('svg')
})
