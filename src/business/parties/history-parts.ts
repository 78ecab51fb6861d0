import './history.css'
import type { CollapsiblePanel } from '../../shell/widgets/collapsible-panel.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../toolkit/panel.ts'
import type { Widget } from '../../toolkit/widget.ts'

// What the sections of a party's history are made of.

export const column = (...widgets: AnyWidget[]): Panel => new Panel('history').add(...widgets)
export const note = (text: string): Widget => new WidgetLabel(text, 'nothing-known')
export const heading = (text: string): Widget => new WidgetLabel(text, 'history-heading')

/** Puts the number of entries beside a section's title, so that a closed one tells whether there are any. */
export function counted(panel: CollapsiblePanel, count: number): CollapsiblePanel {
  panel.countLabel.text = count ? String(count) : ''
  return panel
}
