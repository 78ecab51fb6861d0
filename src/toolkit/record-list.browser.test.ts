import { expect, test, vi } from 'vitest'
import { Panel, WidgetLabel } from './panel.ts'
import { RecordListPanel } from './record-list.ts'

const numbers = Array.from({ length: 1000 }, (_, i) => i + 1)

test('a long list draws the rows in sight, and more as the user scrolls', async () => {
  const list = new RecordListPanel<number>(n => new Panel().add(new WidgetLabel(`Row ${n}.`)))
  list.el.style.height = '300px'
  document.body.append(list.el)
  list.setRecordListItems(numbers)
  list.addRecordListItem(1001)
  expect(list.el.textContent).toMatch(/^Row 1\./)
  await vi.waitFor(() => expect(list.el.textContent).toContain('Row 24.'))
  expect(list.children.length).toBeLessThan(100)

  list.el.scrollTop = list.el.scrollHeight / 2
  await vi.waitFor(() => expect(list.el.textContent).toContain('Row 500.'))
  expect(list.el.textContent).toMatch(/Row 499\.Row 500\.Row 501\..*Row 1001\.$/)

  const shown = list.getRecordListItems()
  list.setRecordListItems(shown.filter(n => n > 998))
  expect(list.el.textContent).toBe('Row 999.Row 1000.Row 1001.')
  list.setRecordListItems(list.getRecordListItems())
  expect(list.getRecordListItems()).toEqual([999, 1000, 1001])
  list.el.remove()
})
