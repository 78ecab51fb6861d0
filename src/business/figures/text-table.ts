import './text-table.css'
import { element, Widget } from '../../toolkit/widget.ts'

/** Texts in columns under their heads. The first column takes the room that is left, unless all are `wrapping`. */
export function textTable(
  heads: readonly string[],
  rows: Iterable<readonly (string | number | bigint | undefined)[]>,
  wrapping = false,
): Widget {
  const line = (tag: 'th' | 'td', texts: readonly unknown[]) =>
    element('tr', '', ...texts.map(text => element(tag, '', String(text ?? ''))))
  const body = element('tbody', '', ...Array.from(rows, texts => line('td', texts)))
  return new Widget(
    element('table', wrapping ? 'text-table wrapping' : 'text-table', element('thead', '', line('th', heads)), body),
  )
}
