import { expect, test } from 'vitest'
import { figureList } from './figure-list.ts'

test('figures stand below a name to which they leave no room, and always below their heads', () => {
  const list = figureList(['Supermarket'], {
    head: 'Party',
    lines: name => [name],
    figures: [
      { head: '#T', of: () => 58479, width: 7 },
      { head: '%', of: () => 104, width: 3 },
    ],
  }).el
  document.body.append(list)
  const boxes = (of: string) => [...list.querySelectorAll(of)].map(part => part.getBoundingClientRect())
  for (const [width, isBelow] of [
    [400, false],
    [200, true],
  ] as const) {
    list.style.width = `${width}px`
    const [name] = boxes('.figure-row > .figure-name')
    const figures = boxes('.figure-row .figure')
    expect(figures.map(({ top }) => top >= (name?.bottom ?? 0))).toEqual([isBelow, isBelow])
    expect(figures.map(({ right }) => right)).toEqual(boxes('.figure-head .figure').map(({ right }) => right))
  }
})
