import './rows.css'
import { type AnyWidget, Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { element } from '../../toolkit/widget.ts'

const style = (name: string) => (label: AnyWidget) => label.el.classList.add(name)

export const styleRowTitle = style('row-title')
export const styleRowSubtitle = style('row-subtitle')
export const styleRowDetail = style('row-detail')
export const styleRowArea = style('row-area')

const lineStyles = [styleRowTitle, styleRowSubtitle, styleRowDetail, styleRowArea]

/** Texts below each other: title, subtitle, detail, area. Missing ones take no line. */
export function rowTexts(...texts: (string | undefined)[]): Panel {
  const lines = texts.map((text, i) => {
    const label = new WidgetLabel(text)
    lineStyles[i]?.(label)
    label.show(Boolean(text))
    return label
  })
  return new Panel().add(...lines)
}

/**
 * A list row with cells at both ends and a wide one between them; empty cells take no room.
 * A row that can be tapped is a `button`, one around a check box a `label`: then its whole width ticks the box.
 */
export class FourCellRowPanel<R = unknown> extends Panel {
  record: R | undefined
  readonly #leading = element('div', 'row-leading')
  readonly #middle = element('div', 'row-middle')
  readonly #trailing = element('div')
  readonly #icon = element('div')

  constructor(tag: 'div' | 'button' | 'label' = 'div') {
    super('list-row', element(tag))
    this.el.append(this.#leading, this.#middle, this.#trailing, this.#icon)
  }

  setRowRecord(record: R): void {
    this.record = record
  }

  setRowLeadingWidgets(...widgets: AnyWidget[]): void {
    this.showInto(this.#leading, ...widgets)
  }

  setRowMiddleContent(widget: AnyWidget): void {
    this.showInto(this.#middle, widget)
  }

  setRowTrailingContent(widget: AnyWidget): void {
    this.showInto(this.#trailing, widget)
  }

  setRowTrailingIcon(widget: AnyWidget): void {
    this.showInto(this.#icon, widget)
  }
}

/** The striped row of planner groups and reports, with an icon above a count. */
export class PartyRowPanel<R = unknown> extends FourCellRowPanel<R> {
  constructor(tag?: 'div' | 'button' | 'label') {
    super(tag)
    this.el.classList.add('striped')
  }

  setRowLeadingCells(icon: AnyWidget, countLabel: AnyWidget): void {
    this.setRowLeadingWidgets(icon, countLabel)
  }

  setRowMiddleWidget(widget: AnyWidget): void {
    this.setRowMiddleContent(widget)
  }

  setRowTrailingWidget(widget: AnyWidget): void {
    this.setRowTrailingContent(widget)
  }

  styleRowNameLabel(label: AnyWidget): void {
    styleRowTitle(label)
  }
}
