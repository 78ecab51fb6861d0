import { newPrefixedRecordId } from '../../../../framework/ids.ts'
import { is } from '../../../../framework/text.ts'
import { BrandDetailsData } from '../../../../records/call-products.ts'
import { showAlert } from '../../../../shell/alert.ts'
import { parameters } from '../../../../shell/parameters.ts'
import { request } from '../../../../shell/request.ts'
import { ProductQuantityRow, quantityField } from '../../../../shell/widgets/quantity-row.ts'
import { asking } from '../../../../shell/widgets/questions.ts'
import { FourCellRowPanel } from '../../../../shell/widgets/rows.ts'
import { MobileButton } from '../../../../toolkit/button.ts'
import { MobileImage } from '../../../../toolkit/image.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../../toolkit/panel.ts'
import { MobileTextField } from '../../../../toolkit/text-field.ts'

/** How much a chemist sold of a competing brand. */
export interface Competitor {
  company?: string | undefined
  /** The brand's code, or that of the row in which the user named it. */
  code: string
  name?: string | undefined
  quantity: number
}

type Line = Omit<Competitor, 'quantity'> & { quantity?: number | undefined }

/** Stands in place of the company where the user knew a brand that isn't in the firm's list. */
const named = 'OWNCOMPETITOR'

export const isNamed = ({ company }: Line): boolean => is(company, named)

/** Asks how much was sold of each brand that competes with this one; undefined leaves all as it was. */
export async function askCompetitors(
  { brandCode, brandName }: BrandDetailsData,
  entered: readonly Competitor[],
): Promise<Competitor[] | undefined> {
  const brand = new BrandDetailsData().with({ brandCode, brandName })
  const answer = await request('CALL_MANAGER', 'RCPA_COMP_SERVICE', { RCPA_COMP_DATA: brand })
  if (!answer.ok) return undefined
  const offered: Line[] = answer.list(BrandDetailsData, 'COMP_BRAND_LIST').map(rival => ({
    company: rival.competitorCode,
    code: rival.competitorBrandCode ?? '',
    name: rival.competitorBrandName,
    quantity: entered.find(({ code }) => code === rival.competitorBrandCode)?.quantity,
  }))
  const others = entered.filter(({ code }) => !offered.some(line => line.code === code))
  const lines = [...offered, ...others.map(line => ({ ...line }))]
  const canName = parameters.isOn('CALL_MANAGER', 'CHEMIST_CALL', 'RCPA_FREE_TEXT_REQUIRED')
  if (lines.length || canName) return askLines(brandName ?? '', lines, canName)
  showAlert('Competitor Brand List is empty')
  return undefined
}

const askLines = (title: string, lines: Line[], canName: boolean): Promise<Competitor[] | undefined> =>
  asking(title, (dialog, answer) => {
    dialog.el.classList.add('choose-dialog')
    const list = new Panel('competitor-list').add(...lines.map(competitorRow))
    list.el.querySelector('input')?.setAttribute('autofocus', '')
    const head = new RowPanel('column-heads').add(new WidgetLabel('Comp Brand'), new WidgetLabel('Comp Qty'))
    if (canName)
      head.add(
        new MobileImage('resources/images/addButton.png', 'Add a brand', () => {
          const line = { company: named, code: newPrefixedRecordId('OWN') }
          lines.push(line)
          const row = competitorRow(line)
          list.add(row)
          row.el.querySelector('input')?.focus()
        }),
      )
    const ok = new MobileButton('OK', () =>
      answer(
        lines.flatMap(({ quantity, ...line }) =>
          quantity === undefined || (isNamed(line) && !line.name) ? [] : { ...line, quantity },
        ),
      ),
    )
    dialog.add(head, list, ok)
  })

function competitorRow(line: Line): FourCellRowPanel {
  const quantity = {
    id: line.code,
    value: line.quantity,
    entered(pieces?: number) {
      line.quantity = pieces
    },
  }
  if (!isNamed(line)) return new ProductQuantityRow(line.name ?? line.code, quantity)
  const name = new MobileTextField()
  name.setFieldPlaceholder('Brand')
  name.setTextFieldCase('UPPER')
  name.setTextFieldValue(line.name ?? null)
  name.on('input', () => {
    line.name = name.getTextFieldValue()?.trim()
  })
  const row = new FourCellRowPanel()
  row.setRowMiddleContent(name)
  row.setRowTrailingContent(quantityField(quantity))
  return row
}
