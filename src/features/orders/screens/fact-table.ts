import { element, Widget } from '../../../toolkit/widget.ts'

/** Labels with their values beside them. */
export const factTable = (facts: readonly (readonly [label: string, value: unknown])[]): Widget =>
  new Widget(
    element(
      'dl',
      'order-facts',
      ...facts.flatMap(([label, value]) => [element('dt', '', label), element('dd', '', String(value ?? ''))]),
    ),
  )
