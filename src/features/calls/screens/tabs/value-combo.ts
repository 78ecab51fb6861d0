import { ListValue } from '../../../../framework/records/foundation.ts'
import { MobileComboField } from '../../../../toolkit/combo-field.ts'

export interface ValueChoice {
  values: readonly ListValue[]
  chosen: ListValue | undefined
  placeholder: string
  /** What the choice is about, above its list. */
  about: string
  id?: string | undefined
  enabled?: boolean
  choose: (value?: ListValue) => void
}

const clear = new ListValue().with({ description: 'Clear' })

/** One of the firm's values, or none again. */
export function valueCombo({ values, chosen, placeholder, about, id, enabled = true, choose }: ValueChoice) {
  const combo = new MobileComboField<ListValue>('description')
  combo.setFieldPlaceholder(placeholder)
  combo.getFieldInput().ariaLabel = about
  if (id) combo.setComboId(id)
  combo.setComboListData([...values, clear])
  combo.selectComboItem(chosen ?? null)
  if (!enabled) combo.setComboEnabled(false)
  combo.on('value', value => {
    if (value === clear) combo.resetComboField()
    choose(combo.getComboValue() ?? undefined)
  })
  return combo
}
