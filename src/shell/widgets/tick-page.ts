import { PageContainer } from '../../toolkit/page.ts'
import { type AnyWidget, ColumnPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { EntryList } from './entry-list.ts'
import { SearchBox } from './search-box.ts'
import { tickRow } from './tick-row.ts'

interface TickPageOptions<R> {
  pageId: string
  title: string
  /** Stands above the search. */
  heading?: string
  rows: readonly R[]
  key: (row: R) => string | undefined
  /** What the search looks at, and the row's text when it draws no more. */
  text: (row: R) => string | undefined
  row?: (row: R) => AnyWidget
  ticked: (row: R) => boolean
  /** Rows whose ticks can't be changed. */
  fixed?: (row: R) => boolean
  toggled?: (row: R, ticked: boolean) => void
  /** Gets the choice when the user has confirmed it; the page has closed. */
  done: (chosen: R[]) => void
  /** Icon and name of the tool that confirms it. */
  confirm?: readonly [icon: string, name: string]
  /** Has a tool that takes all ticks away. */
  clears?: boolean
  search?: string
  match?: 'CONTAINS' | 'STARTSWITH'
  empty?: string
}

/** A page on which records are ticked. The tool in its header hands back the choice, the back icon drops it. */
export class TickPage<R> extends PageContainer {
  constructor(options: TickPageOptions<R>) {
    super(options.pageId)
    const { title, heading, rows, key, text, row, ticked, fixed, toggled, done, search } = options
    const [icon, name] = options.confirm ?? ['resources/images/icon/tick.png', 'Done']
    const list = new EntryList<R, true>({
      ...options,
      row: (record, entry, set) =>
        tickRow(row?.(record) ?? text(record) ?? '', {
          id: key(record),
          ticked: Boolean(entry),
          enabled: !fixed?.(record),
          toggled: on => {
            set(on || undefined)
            toggled?.(record, on)
          },
        }),
    })
    list.showItems(
      rows,
      rows.filter(ticked).map(record => [key(record) ?? '', true]),
    )
    const confirm = (): void => {
      this.goBack()
      done(list.entries().map(([record]) => record))
    }
    const clear = (): void => {
      list.typed = rows.filter(row => fixed?.(row) && ticked(row)).map(row => [key(row) ?? '', true])
    }
    this.head(title, [
      [icon, name, confirm],
      ...(options.clears ? [['resources/images/icon/clear.png', 'Clear', clear] as const] : []),
    ])
    const find = new SearchBox(typed => list.filterItems(typed), search)
    this.setPageContent(new ColumnPanel().add(...(heading ? [new WidgetLabel(heading)] : []), find, list))
  }
}
