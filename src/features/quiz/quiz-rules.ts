import { SurveyDoctorAnswer, type SurveyQuestion, type SurveyTransactionData } from '../../records/surveys.ts'

export interface QuizButton {
  text: 'Start' | 'Result' | 'Done'
  enabled: boolean
}

/** What the user can do with a quiz; undefined for nothing. */
export function quizButton(status: string | undefined, questions: number, isTaken: boolean): QuizButton | undefined {
  if (status === 'Published') return { text: 'Result', enabled: true }
  if (status) return undefined
  if (isTaken) return { text: 'Done', enabled: false }
  return questions ? { text: 'Start', enabled: true } : undefined
}

/** "4:05" */
export const clockText = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

/** The seconds at which a quiz closes by itself, so that the answers still go out in time. */
export const closingSeconds = 2

/** What the user has given to a question: a typed text, or options, which in a grid belong to a line. */
export interface Given {
  answerId: string
  subQuestionId?: string
}

const kinds = ['checktype', 'radiotype', 'y/n', 'matrix', 'freetext']

const isSame = (a: Given, b: Given): boolean => a.answerId === b.answerId && a.subQuestionId === b.subQuestionId

/**
 * One answer for each given option, without those that the server has already; an empty one when nothing is given. A kind
 * of question that the client doesn't know has none.
 */
export function quizAnswers(
  question: SurveyQuestion,
  options: readonly SurveyTransactionData[],
  given: readonly Given[],
  before: readonly Given[],
  employeeCode: string,
): SurveyDoctorAnswer[] {
  const answer = (values: Partial<SurveyDoctorAnswer>): SurveyDoctorAnswer =>
    new SurveyDoctorAnswer().with({
      surveyId: question.surveyId,
      surveyQuestionId: question.surveyQuestionId,
      employeeCode,
      createdBy: employeeCode,
      createdOn: new Date(),
      ...values,
    })
  if (!kinds.includes(question.surveyQuestionType?.toLowerCase() ?? '')) return []
  if (!given.length) return [answer({ surveyAnswerId: '', surveyAnswerWeightage: '0' })]
  return given
    .filter(one => !before.some(other => isSame(one, other)))
    .map(({ answerId, subQuestionId }) => {
      const option = options.find(({ surveyAnswerId }) => surveyAnswerId === answerId)
      return answer({
        surveyAnswerId: answerId,
        subQuestionId,
        surveyAnswer: option?.surveyAnswer ?? answerId,
        surveyAnswerWeightage: option?.surveyAnswerWeightage,
      })
    })
}

/** How a published result shows an option: what was chosen, right or wrong, and what would have been right. */
export function optionMark(option: SurveyTransactionData): 'right' | 'wrong' | undefined {
  const { surveySelectedAnswerId, surveySelectedWeightage, surveyAnswerWeightage = '0' } = option
  if (surveySelectedAnswerId) return surveySelectedWeightage === '0' ? 'wrong' : 'right'
  return surveyAnswerWeightage !== '0' && surveySelectedWeightage === undefined ? 'right' : undefined
}
