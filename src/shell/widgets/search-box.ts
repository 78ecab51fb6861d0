import { keepAsTyped } from '../../toolkit/field.ts'
import { picture } from '../../toolkit/icons.ts'
import { TextField } from '../../toolkit/text-field.ts'
import { element } from '../../toolkit/widget.ts'

/** Tells each text as it is typed. */
export class SearchBox extends TextField {
  constructor(search: (text: string) => void = () => {}, placeholder = 'Search') {
    const input = element('input')
    input.type = 'search'
    input.enterKeyHint = 'search'
    input.autocomplete = 'off'
    keepAsTyped(input)
    input.ariaLabel = placeholder
    super({ icon: picture('search white'), iconSide: 'LEFT', phone: true }, input)
    this.setFieldPlaceholder(placeholder)
    this.setFieldWidth('100%')
    this.selectOnEntry()
    this.on('input', () => search(input.value))
  }
}
