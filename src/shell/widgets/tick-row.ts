import type { AnyWidget } from '../../toolkit/panel.ts'
import { element, Widget } from '../../toolkit/widget.ts'
import { FourCellRowPanel, rowTexts } from './rows.ts'

interface Tick {
  /** Element id of the check box: a record's code. */
  id?: string | undefined
  ticked: boolean
  enabled?: boolean
  toggled: (ticked: boolean) => void
}

/** A row that is ticked by a tap anywhere on it. */
export function tickRow(
  content: AnyWidget | string,
  { id = '', ticked, enabled = true, toggled }: Tick,
): FourCellRowPanel {
  const row = new FourCellRowPanel('label')
  const box = element('input')
  box.type = 'checkbox'
  box.id = id
  box.checked = ticked
  box.disabled = !enabled
  box.addEventListener('change', () => toggled(box.checked))
  row.setRowMiddleContent(typeof content === 'string' ? rowTexts(content) : content)
  row.setRowTrailingContent(new Widget(box))
  return row
}
