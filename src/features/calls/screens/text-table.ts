import './text-table.css'
import { element, Widget } from '../../../toolkit/widget.ts'

/** Texts in columns under their heads; the first column takes the room that is left. */
export function textTable(
  heads: readonly string[],
  rows: Iterable<readonly (string | number | bigint | undefined)[]>,
): Widget {
  const line = (tag: 'th' | 'td', texts: readonly unknown[]) =>
    element('tr', '', ...texts.map(text => element(tag, '', String(text ?? ''))))
  const body = element('tbody', '', ...Array.from(rows, texts => line('td', texts)))
  return new Widget(element('table', 'text-table', element('thead', '', line('th', heads)), body))
}
