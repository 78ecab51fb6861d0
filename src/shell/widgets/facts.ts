import './facts.css'
import { element, Widget, wrapping } from '../../toolkit/widget.ts'

type Fact = readonly [caption: string, value: unknown]

/** Captions with their values beside them; missing ones take no line. */
export function facts(values: Record<string, unknown> | readonly Fact[]): Widget {
  const list = element('dl', 'facts')
  for (const [caption, value] of Symbol.iterator in values ? values : Object.entries(values))
    if (value || value === 0)
      list.append(element('div', '', element('dt', '', caption), element('dd', '', ...wrapping(String(value)))))
  return new Widget(list)
}
