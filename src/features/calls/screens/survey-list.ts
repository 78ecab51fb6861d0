import { type Answer, Question, SurveyQuestionPanel } from '../../../business/surveys/survey-question.ts'
import { is } from '../../../framework/text.ts'
import type { SurveyTransactionData } from '../../../records/surveys.ts'
import { EntryList } from '../../../shell/widgets/entry-list.ts'

const same = (a = '', b = ''): boolean => is(a, b)

export interface SurveyRows {
  /** The questions of the survey, each in one or more rows. */
  questions: readonly SurveyTransactionData[]
  /** The options of the questions that are choices; without them the questions' own rows are options. */
  options?: readonly SurveyTransactionData[]
  /** The cells of the questions that are grids. */
  cells?: readonly SurveyTransactionData[]
}

/** The questions of surveys, and what is answered to them. */
export class SurveyList extends EntryList<Question, Answer[]> {
  #questions: Question[] = []
  #locked = false

  constructor(empty: string) {
    super({
      key: ({ about }) => about.surveyQuestionId,
      row: (question, answers = [], set) => {
        const number = this.#questions.indexOf(question) + 1
        return new SurveyQuestionPanel(question, number, answers, this.#locked, given =>
          set(given.length ? given : undefined),
        )
      },
      empty,
    })
    this.el.classList.add('survey-list')
  }

  /** Shows the questions in the order of their first rows, with what was answered before. */
  showSurvey({ questions, options = questions, cells = [] }: SurveyRows, locked = false): void {
    const first = new Map(questions.toReversed().map(row => [row.surveyQuestionId, row]))
    this.#questions = [...first.values()].toReversed().map(about => {
      const isOwn = (row: SurveyTransactionData): boolean => same(row.surveyQuestionId, about.surveyQuestionId)
      return new Question(about, (same(about.surveyQuestionType, 'matrix') ? cells : options).filter(isOwn))
    })
    this.#locked = locked
    const before = this.#questions.map(question => {
      const chosen = question.options.filter(
        ({ surveyDoctorAnswerId, surveyAnswerId }) =>
          surveyDoctorAnswerId && same(surveyDoctorAnswerId, surveyAnswerId),
      )
      return [question.about.surveyQuestionId ?? '', chosen.map(row => question.answerOf(row))] as const
    })
    this.showItems(
      this.#questions,
      before.filter(([, answers]) => answers.length),
    )
  }

  /** The answers by the ids of their questions and options. */
  answers() {
    return this.entries().flatMap(([{ about }, answers]) =>
      answers.map(({ answerId, ...line }) => ({
        surveyId: about.surveyId,
        surveyQuestionId: about.surveyQuestionId,
        surveyAnswerId: answerId,
        ...line,
      })),
    )
  }
}
