import { element } from './widget.ts'

/** The picture of a name such as "resources/images/back.png". */
export function picture(path: string): HTMLElement {
  return element('span', 'picture', path.replace(/^.*\/|\.\w+$/g, ''))
}
