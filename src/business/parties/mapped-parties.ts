import './mapped-parties.css'
import { type BusinessData, copyBusinessData } from '../../framework/record.ts'
import { showAlert } from '../../shell/alert.ts'
import type { FormPart } from '../../shell/widgets/form.ts'
import { rowTexts } from '../../shell/widgets/rows.ts'
import { TickPage } from '../../shell/widgets/tick-page.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { MobileImage } from '../../toolkit/image.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { ColumnPanel, Panel, RowPanel, WidgetLabel } from '../../toolkit/panel.ts'

interface MappedOptions<R extends BusinessData> {
  record: new () => R
  code: (party: R) => string | undefined
  name: (party: R) => string | undefined
  /** What stands below the name. */
  more?: (party: R) => (string | undefined)[]
  /** Above the button. */
  label?: string
  button: string
  /** Stands in place of the button, beside the label. */
  icon?: string
  /** Stands there while none is chosen. */
  none?: string
  /** Brings those among which the user can choose; undefined when the user has been told why that fails. */
  find: () => Promise<readonly R[] | undefined>
  page: MappingPage<R>
}

/** The page on which they are ticked. */
interface MappingPage<R> {
  pageId: string
  title: string
  search?: string
  clears?: boolean
  /** What stands below the name. */
  more?: (party: R) => (string | undefined)[]
  /** Those of the chosen ones that are taken away in the form only. */
  fixed?: (party: R) => boolean
}

/** Parties that belong to the one whose form this is a part of: a doctor's hospitals, for instance. */
export class MappedParties<R extends BusinessData> extends ColumnPanel implements FormPart<R[]> {
  readonly widget = this
  readonly #options: MappedOptions<R>
  readonly #list = new Panel('mapped-parties')
  readonly #why = new WidgetLabel('', 'field-error')
  readonly #button: MobileButton | MobileImage
  #enabled = true
  /** Nothing until somebody has chosen, which is not the same as an empty choice. */
  #parties: readonly R[] | undefined
  #changed = (): void => {}
  #isSearching = false

  constructor(options: MappedOptions<R>) {
    super()
    const { label, button, icon } = options
    this.#options = options
    this.#button = icon ? new MobileImage(icon, button) : new MobileButton(button)
    this.#button.on('click', () => this.#search())
    const above = [...(label ? [new WidgetLabel(label, 'form-label')] : []), this.#button]
    this.add(...(icon ? [new RowPanel('mapped-choice').add(...above)] : above), this.#list, this.#why)
    this.set(null)
  }

  get = (): R[] | undefined => this.#parties && [...this.#parties]

  set = (parties: readonly BusinessData[] | null): void => {
    this.#parties = parties?.map(party => copyBusinessData(party, new this.#options.record()))
    this.#why.text = ''
    const { more, none } = this.#options
    const rows = this.#chosen.map(party => {
      const name = this.#options.name(party) ?? ''
      const row = new RowPanel('mapped-party').add(rowTexts(name, ...(more?.(party) ?? [])))
      if (!this.#enabled) return row
      const remove = new MobileImage('resources/images/delete.png', `Remove ${name}`, () =>
        this.#change(this.#chosen.filter(other => other !== party)),
      )
      return row.add(remove)
    })
    this.#list.showOnly(...(rows.length || !none ? rows : [new WidgetLabel(none, 'empty-list')]))
  }

  enable = (enabled: boolean): void => {
    this.#enabled = enabled
    this.#button.show(enabled)
    if (this.#parties) this.set(this.#parties)
  }

  mark = (why: string): void => {
    this.#why.text = why
    if (why) this.#button.el.focus()
  }

  onChange = (run: () => void): void => {
    this.#changed = run
  }

  get #chosen(): readonly R[] {
    return this.#parties ?? []
  }

  async #search(): Promise<void> {
    if (this.#isSearching) return
    this.#isSearching = true
    const found = await this.#options.find()
    this.#isSearching = false
    if (!found) return
    if (!found.length) return void showAlert('No Data Retrived')
    const { code, name, page } = this.#options
    const codes = new Set(found.map(code))
    const isChosen = (party: R): boolean => this.#chosen.some(other => code(other) === code(party))
    pageNavigator.openPage(
      new TickPage<R>({
        ...page,
        rows: found,
        key: code,
        text: name,
        row: party => rowTexts(name(party), ...(page.more?.(party) ?? [])),
        ticked: isChosen,
        fixed: party => isChosen(party) && Boolean(page.fixed?.(party)),
        // Those of an earlier search stay.
        done: ticked => this.#change([...this.#chosen.filter(party => !codes.has(code(party))), ...ticked]),
      }),
    )
  }

  #change(parties: readonly R[]): void {
    this.set(parties)
    this.#changed()
  }
}
