import { expect, test } from 'vitest'
import { element, wrapping } from './widget.ts'

/** The lines of a text in a column of so many characters. */
function linesOf(text: string, width: number): string[] {
  const column = element('div', '', ...wrapping(text))
  column.style.font = '16px monospace'
  column.style.width = `${width + 0.5}ch`
  document.body.append(column)
  const letters = document.createTreeWalker(column, NodeFilter.SHOW_TEXT)
  const lines = new Map<number, string>()
  for (let node = letters.nextNode(); node; node = letters.nextNode())
    for (const [i, letter] of [...(node.textContent ?? '')].entries()) {
      const range = new Range()
      range.setStart(node, i)
      range.setEnd(node, i + 1)
      const { top } = range.getBoundingClientRect()
      lines.set(top, (lines.get(top) ?? '') + letter)
    }
  expect(column.textContent).toBe(text)
  column.remove()
  return [...lines.values()].map(line => line.trim())
}

test.each([
  ['From 14-01-2027 to 15-01-2027', 19, ['From 14-01-2027 to', '15-01-2027']],
  ['Mail asha@umbrix.example', 20, ['Mail', 'asha@umbrix.example']],
  ['Mail asha@umbrix.example', 16, ['Mail', 'asha@umbrix.', 'example']],
  ['Brands Prescribed/Month', 12, ['Brands', 'Prescribed/', 'Month']],
  ['On 14-01-2027', 9, ['On', '14-01-2027']],
  ['No. 261224-000017-3', 10, ['No.', '261224-', '000017-3']],
  ['CustomerMaster', 10, ['Customer', 'Master']],
])('%s in %i letters', (text, width, lines) => expect(linesOf(text, width)).toEqual(lines))
