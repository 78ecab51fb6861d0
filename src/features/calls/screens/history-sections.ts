import { textTable } from '../../../business/figures/text-table.ts'
import { brandActivitySection } from '../../../business/parties/brand-activity-section.ts'
import { column, counted, heading, note } from '../../../business/parties/history-parts.ts'
import { isDoctor } from '../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { parseDate } from '../../../framework/dates.ts'
import { is } from '../../../framework/text.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'
import { BrandActivityOutCome, CallManagerData } from '../../../records/calls.ts'
import { CustomerWisePotentialData } from '../../../records/customers.ts'
import { FollowUpData } from '../../../records/follow-ups.ts'
import { ItemTransaction } from '../../../records/inventory.ts'
import { SurveyDoctorAnswer, SurveyTransactionData } from '../../../records/surveys.ts'
import { parameters } from '../../../shell/parameters.ts'
import { type CollapsiblePanel, openedSection, section } from '../../../shell/widgets/collapsible-panel.ts'
import { picture } from '../../../toolkit/icons.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { ProgressBar } from '../../../toolkit/progress-bar.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

/** Makes one section of the history out of what is known of the party, if the firm and the party have a use for it. */
export type Section = (answer: FrameworkContext, call: CallManagerData) => CollapsiblePanel | undefined

/** What the firm calls the audits of its chemists. */
export const auditLabel = (): string | undefined =>
  parameters.getSystemParameter('CALL_MANAGER', 'CHEMIST_SCREEN', 'RCPA')?.dataType

const fact = (icon: string, ...texts: (string | undefined)[]): Widget[] => {
  const lines = texts.filter(text => text?.trim())
  if (!lines.length) return []
  const box = element('div', '', ...lines.map(line => element('div', '', line ?? '')))
  return [new Widget(element('div', 'history-fact', picture(`resources/images/precallhistory/${icon}.png`), box))]
}

const doctorDetails: Section = (answer, call) => {
  const details = answer.output(CallManagerData, 'CALL_DETAILS')
  const visits = call.noOfVisitPerMonth
  const panel = openedSection(
    'Doctor Details',
    column(
      new WidgetLabel(call.partyName, 'history-party'),
      ...(isDoctor(call)
        ? [
            new Panel('history-facts').add(
              ...fact('speciality', details?.speciality),
              ...fact('graduate', details?.qualification),
              ...fact('visit', visits === undefined ? undefined : `${visits} a month`),
            ),
          ]
        : []),
      ...fact('location', details?.address1, details?.city, details?.state, details?.country),
    ),
  )
  panel.el.classList.add('always-open')
  return panel
}

/** The survey comes with how many questions it has and how many are answered in place of their texts. */
const surveyRow = ({ surveyName, surveyQuestion: all, surveyAnswer: answered }: SurveyTransactionData): Widget => {
  const percent = Number(all) ? Math.trunc((Number(answered) / Number(all)) * 100) : 0
  const bar = new ProgressBar()
  bar.setProgressMax(100)
  bar.setProgressValue(percent)
  bar.el.ariaLabel = surveyName ?? ''
  return new Panel('survey-progress').add(
    new WidgetLabel(surveyName),
    new WidgetLabel(`${answered}/${all}`),
    bar,
    new WidgetLabel(`${percent}%`),
  )
}

const toDo: Section = (answer, call) => {
  if (!isDoctor(call) || !is(auditLabel(), 'rcpa')) return undefined
  const items = answer
    .list(ItemTransaction, 'PLANNED_SAMPLES_INPUTS')
    .map(({ itemName, plannedquantity }) => `${itemName}-${plannedquantity}`)
  const surveys = answer.list(SurveyTransactionData, 'SURVEY_ANSWERS')
  return section(
    'To-Do Details',
    column(
      heading('Samples & Input'),
      note(items.join(',') || 'Nothing planned!!'),
      heading('Survey Details'),
      ...(surveys.length ? surveys.map(surveyRow) : [note('Survey details not available.')]),
    ),
  )
}

/** A person or a brand has the same colour at each visit. */
const colourOf = (text: string): string =>
  `hsl(${[...text].reduce((sum, c) => sum * 31 + c.charCodeAt(0), 7) % 360} 55% 35%)`

const promotedBrand = ({ brandName = '' }: BrandDetailsData): HTMLElement => {
  const badge = element('i', '', brandName.charAt(0))
  badge.style.background = colourOf(brandName)
  return element('span', 'promoted-brand', badge, brandName)
}

const brandsPromoted: Section = (answer, call) => {
  if (!isDoctor(call)) return undefined
  const days = Map.groupBy(answer.list(BrandDetailsData, 'BRAND_PROMOTION_DETAILS'), ({ startDate }) =>
    formatWidgetDate(startDate),
  )
  const panel = section(
    'Brand Promoted',
    column(
      ...[...days].flatMap(([day, brands]) => [
        heading(`Date : ${day}`),
        new Widget(element('div', 'promoted-brands', ...brands.map(promotedBrand))),
      ]),
    ),
  )
  return counted(panel, days.size)
}

const brandActivity: Section = answer =>
  parameters.getSystemParameter('CALL_MANAGER', 'CUSTOMER_SCREEN', 'Brand Details')?.dataType
    ? brandActivitySection(answer.list(BrandActivityOutCome, 'BRAND_ACTIVITY_DETAILS'))
    : undefined

const potential: Section = answer => {
  const rows = answer.list(CustomerWisePotentialData, 'CUSTOMER_WISE_PRODUCT_POTENTIAL_LIST')
  const brands = answer.list(CustomerWisePotentialData, 'DIVISION_WISE_BRAND_LIST')
  // A brand's code stands in the place of the customer's, its name in that of the employee's code.
  const sections = brands.map(({ empCode: name = '', customerCode: brandCode = '' }) => {
    const products = rows.filter(row => is(row.customerCode, brandCode))
    const table = () =>
      textTable(
        ['Product', 'Pot.Qty', 'Cur.Qty'],
        products.map(({ productCode, potentialQty, orderedQty }) => [productCode, potentialQty, orderedQty]),
      )
    return counted(section(name, table), products.length)
  })
  return counted(section('Customer Wise Potential Details', column(...sections)), rows.length)
}

const jointCalls: Section = answer => {
  const people = Map.groupBy(answer.list(SurveyDoctorAnswer, 'JCC_DETAILS'), ({ employeeCode }) => employeeCode ?? '')
  const answers = [...people].flatMap(([employee, given]) => {
    const title = heading(`${employee} - ${given[0]?.eventId ?? ''}`)
    title.el.style.color = colourOf(employee)
    return [
      title,
      ...[...Map.groupBy(given, ({ surveyDate }) => formatWidgetDate(surveyDate))].flatMap(([day, rows]) => [
        note(`Date : ${day}`),
        ...rows.map(
          // Their texts come in place of the ids.
          ({ surveyQuestionId: question = '', surveyAnswerId: answer = '' }) =>
            new Widget(element('p', 'joint-answer', element('b', '', question), answer)),
        ),
      ]),
    ]
  })
  const content = answers.length ? answers : [note('Jcc comments not available!!')]
  return counted(section('Jcc Details', column(...content)), people.size)
}

/** When a follow-up was noted stands in its description: as milliseconds or as a text. */
const momentOf = (text = ''): Date | undefined =>
  /^\d+$/.test(text) ? new Date(Number(text)) : parseDate(text.slice(0, 10), 'yyyy-MM-dd')

const followUp: Section = answer => {
  const [last] = answer.list(FollowUpData, 'FOLLOWUP_REMARKS')
  const content = last?.remarks
    ? textTable(['Remarks', 'Date'], [[last.remarks, formatWidgetDate(momentOf(last.description))]])
    : note('No Data Found!')
  return counted(section('FollowUp Details', column(content)), last?.remarks ? 1 : 0)
}

export const beforeAudits: readonly Section[] = [doctorDetails, toDo, brandsPromoted, brandActivity, potential]
export const afterAudits: readonly Section[] = [jointCalls, followUp]
