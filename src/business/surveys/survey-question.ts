import './survey.css'
import type { SurveyTransactionData } from '../../records/surveys.ts'
import { CheckField } from '../../toolkit/check-field.ts'
import { Panel } from '../../toolkit/panel.ts'
import { element } from '../../toolkit/widget.ts'

const kinds = { radiotype: 'radio', 'y/n': 'radio', checktype: 'checkbox', matrix: 'grid' } as const

export interface Answer {
  answerId: string
  /** The line of a grid. */
  subQuestionId?: string
}

/** A question of a survey with its options; those of a grid stand there once for each of its lines. */
export class Question {
  readonly about: SurveyTransactionData
  readonly options: readonly SurveyTransactionData[]
  /** Undefined for a kind that this client doesn't know: it shows its text alone. */
  readonly kind: (typeof kinds)[keyof typeof kinds] | undefined

  constructor(about: SurveyTransactionData, options: readonly SurveyTransactionData[]) {
    this.about = about
    this.options = options
    this.kind = kinds[about.surveyQuestionType?.toLowerCase() as keyof typeof kinds]
  }

  answerOf({ surveyAnswerId = '', subQuestionId }: SurveyTransactionData): Answer {
    return { answerId: surveyAnswerId, ...(this.kind === 'grid' && subQuestionId && { subQuestionId }) }
  }
}

/** One question of a survey: a choice of one or several options, or a grid with one for each line. */
export class SurveyQuestionPanel extends Panel {
  readonly #question: Question
  readonly #fields: [field: CheckField, answer: Answer][] = []
  #answers: readonly Answer[]

  constructor(
    question: Question,
    number: number,
    answers: readonly Answer[],
    locked: boolean,
    answered: (answers: Answer[]) => void,
  ) {
    const { kind, about, options } = question
    const box = element('fieldset', '', element('legend', '', `${number}. ${about.surveyQuestion ?? ''}`))
    box.disabled = locked
    super('survey-question', box)
    this.#question = question
    this.#answers = answers
    if (kind === 'grid') box.append(this.#grid())
    else if (kind) box.append(element('div', 'survey-options', ...options.map(row => this.#field(row, kind))))
    this.on('change', () => {
      const given = this.#fields.filter(([field]) => field.checked).map(([, answer]) => answer)
      this.#answers = given
      answered(given)
    })
  }

  #field(row: SurveyTransactionData, type: 'radio' | 'checkbox', label = row.surveyAnswer ?? ''): HTMLElement {
    const answer = this.#question.answerOf(row)
    const { answerId, subQuestionId } = answer
    const isGiven = () => this.#answers.some(a => a.answerId === answerId && a.subQuestionId === subQuestionId)
    const field = new CheckField(type, label)
    field.inputId = answerId
    field.name = subQuestionId ?? row.surveyQuestionId ?? ''
    field.checked = isGiven()
    // A slip of the thumb can be taken back; but who first taps the answer of an earlier visit gives it once more.
    let isTapped = false
    if (type === 'radio')
      field.on('click', () => {
        const isSlip = isTapped && isGiven()
        isTapped = true
        if (!isSlip) return
        field.checked = false
        this.el.dispatchEvent(new Event('change', { bubbles: true }))
      })
    this.#fields.push([field, answer])
    return field.el
  }

  #grid(): HTMLElement {
    const { options } = this.#question
    const columns = new Map(options.map(row => [row.surveyAnswerId, row.surveyAnswer ?? '']))
    const lines = new Map(options.map(row => [row.subQuestionId, row.subQuestionDescr ?? '']))
    const head = element('tr', '', element('td'), ...[...columns.values()].map(text => element('th', '', text)))
    const cell = (line: string | undefined, column: string | undefined): HTMLElement => {
      const row = options.find(row => row.subQuestionId === line && row.surveyAnswerId === column)
      if (!row) return element('td')
      const field = this.#field(row, 'radio', '')
      field.querySelector('input')?.setAttribute('aria-label', `${row.subQuestionDescr}: ${row.surveyAnswer}`)
      return element('td', '', field)
    }
    const rows = [...lines].map(([line, text]) =>
      element('tr', '', element('th', '', text), ...[...columns.keys()].map(column => cell(line, column))),
    )
    return element('div', 'survey-grid', element('table', '', head, ...rows))
  }
}
