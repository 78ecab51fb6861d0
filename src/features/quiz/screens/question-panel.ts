import { Question, SurveyQuestionPanel } from '../../../business/surveys/survey-question.ts'
import { copyBusinessData } from '../../../framework/record.ts'
import { is } from '../../../framework/text.ts'
import { type SurveyDoctorAnswer, type SurveyQuestion, SurveyTransactionData } from '../../../records/surveys.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { MobileTextArea } from '../../../toolkit/text-area.ts'
import { element } from '../../../toolkit/widget.ts'
import { loadOptions } from '../quiz-requests.ts'
import { type Given, optionMark, quizAnswers } from '../quiz-rules.ts'

/** One question with its options, to be answered or, in a review, with what was answered. */
export class QuizQuestionPanel extends Panel {
  readonly question: SurveyQuestion
  readonly #number: number
  readonly #isReview: boolean
  readonly #isText: boolean
  #options: readonly SurveyTransactionData[] = []
  #before: readonly Given[] = []
  #given: readonly Given[] = []

  constructor(question: SurveyQuestion, number: number, isReview = false) {
    super(isReview ? 'quiz-question quiz-review' : 'quiz-question')
    this.question = question
    this.#number = number
    this.#isReview = isReview
    this.#isText = is(question.surveyQuestionType, 'freetext')
  }

  /** Asks the server for the options. `given` is what the user had answered before the client was closed. */
  async loadQuizQuestion(given?: readonly Given[]): Promise<boolean> {
    const options = await loadOptions(this.question)
    if (!options) return false
    this.#options = options
    this.#before = options.flatMap(({ surveySelectedAnswerId: answerId, subQuestionId }) =>
      answerId ? { answerId, ...(subQuestionId && { subQuestionId }) } : [],
    )
    this.#given = given ?? this.#before
    if (this.#isText) this.#showText()
    else this.#showOptions()
    return true
  }

  get given(): readonly Given[] {
    return this.#given
  }

  /** Whether a published result has a wrong choice here. */
  get isWrong(): boolean {
    return this.#options.some(option => optionMark(option) === 'wrong')
  }

  answers(): SurveyDoctorAnswer[] {
    const { sessionEmployeeCode } = loginSession
    return quizAnswers(this.question, this.#options, this.#given, this.#isText ? [] : this.#before, sessionEmployeeCode)
  }

  #take(given: readonly Given[]): void {
    this.#given = given
    this.fire('value', undefined)
  }

  #showText(): void {
    const field = new MobileTextArea()
    field.setFieldPlaceholder('Your answer')
    field.setFieldText(this.#given[0]?.answerId ?? null)
    field.setFieldEnabled(!this.#isReview)
    field.on('input', () => {
      const answerId = field.getTextFieldText()?.trim()
      this.#take(answerId ? [{ answerId }] : [])
    })
    this.el.append(element('h2', '', `${this.#number}. ${this.question.surveyQuestion ?? ''}`))
    this.add(field)
  }

  #showOptions(): void {
    const question = new Question(copyBusinessData(this.question, new SurveyTransactionData()), this.#options)
    const panel = new SurveyQuestionPanel(question, this.#number, this.#given, this.#isReview, given =>
      this.#take(given),
    )
    if (this.#isReview)
      for (const input of panel.el.querySelectorAll('input')) {
        const option = this.#options.find(row => {
          const { answerId, subQuestionId } = question.answerOf(row)
          return answerId === input.id && (subQuestionId ?? row.surveyQuestionId ?? '') === input.name
        })
        const mark = option && optionMark(option)
        if (mark) input.closest('label')?.classList.add(mark)
      }
    this.add(panel)
  }
}
