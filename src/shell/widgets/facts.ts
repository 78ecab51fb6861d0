import './facts.css'
import { element, Widget } from '../../toolkit/widget.ts'

/** Captions with their values beside them; missing ones take no line. */
export const facts = (values: Record<string, string | undefined>): Widget =>
  new Widget(
    element(
      'dl',
      'facts',
      ...Object.entries(values).flatMap(([caption, value]) =>
        value ? [element('dt', '', caption), element('dd', '', value)] : [],
      ),
    ),
  )
