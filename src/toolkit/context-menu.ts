import { ColumnPanel } from './panel.ts'

/** The entries that a field offers on a long press. */
export class ContextMenu extends ColumnPanel {
  constructor() {
    super('context-menu')
  }
}
