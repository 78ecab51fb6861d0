import './facts.css'
import { element, Widget } from '../../toolkit/widget.ts'

type Fact = readonly [caption: string, value: unknown]

/** Captions with their values beside them; missing ones take no line. */
export const facts = (values: Record<string, unknown> | readonly Fact[]): Widget =>
  new Widget(
    element(
      'dl',
      'facts',
      ...(Array.isArray(values) ? (values as Fact[]) : Object.entries(values)).flatMap(([caption, value]) =>
        value || value === 0 ? [element('dt', '', caption), element('dd', '', String(value))] : [],
      ),
    ),
  )
