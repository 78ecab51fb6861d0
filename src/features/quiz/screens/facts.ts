import { element, Widget } from '../../../toolkit/widget.ts'

/** Captions with their values. */
export const facts = (values: Record<string, string | undefined>): Widget =>
  new Widget(
    element(
      'dl',
      'quiz-facts',
      ...Object.entries(values).flatMap(([caption, value]) => [
        element('dt', '', caption),
        element('dd', '', value ?? ''),
      ]),
    ),
  )
