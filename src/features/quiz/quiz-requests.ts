import type { FrameworkContext } from '../../framework/context.ts'
import type { BusinessData } from '../../framework/record.ts'
import {
  SurveyDetail,
  SurveyDoctorAnswer,
  SurveyQuestion,
  SurveyQuestionCount,
  SurveyRank,
  SurveyTransactionData,
} from '../../records/surveys.ts'
import { getLoggedInEmployee } from '../../shell/employee.ts'
import { type RequestOptions, request } from '../../shell/request.ts'

// Quizzes live on the server alone.
const ask = (
  action: string,
  service: string,
  data: Record<string, unknown>,
  options: RequestOptions = {},
): Promise<FrameworkContext> => request('QUIZ', service, data, { remote: true, action, ...options })

/** The answered list, or undefined when there was no answer; the user has been told. */
const listOf = <T extends BusinessData>(answer: FrameworkContext, rows: new () => T, key: string): T[] | undefined =>
  answer.ok ? answer.list(rows, key) : undefined

export async function loadQuizzes(): Promise<SurveyDetail[] | undefined> {
  const answer = await ask('SURVEY_DETAILS', 'GET_SURVEY_DETAILS', { SURVEY_DETAILS_INPUT: new SurveyDetail() })
  return listOf(answer, SurveyDetail, 'SURVEY_DETAILS_OUTPUT_LIST')
}

/** How many questions a quiz has, and whether the user has taken it. */
export interface QuizState {
  questions: number
  isTaken: boolean
}

export async function loadQuizState(quiz: SurveyDetail): Promise<QuizState | undefined> {
  const { employeeCode } = getLoggedInEmployee()
  const mine = new SurveyDoctorAnswer().with({ employeeCode, surveyId: quiz.surveyId })
  const [attempts, counts] = await Promise.all([
    ask('SURVEY_DETAILS', 'GET_SURVEY_REPEAT_CHECK_DETAILS', { SURVEY_DETAILS_INPUT: mine }),
    ask('SURVEY_DETAILS', 'GET_SURVEY_AND_QUESTIONCOUNT_DETAILS', { SURVEY_DETAILS_INPUT: quiz }),
  ])
  if (!attempts.ok || !counts.ok) return undefined
  const count = counts.list(SurveyQuestionCount, 'QUIZ_QUESTION_COUNT_OUTPUT_LIST')
  return {
    questions: count.reduce((sum, { surveyQuestionCount = 0 }) => sum + surveyQuestionCount, 0),
    isTaken: attempts.list(SurveyDoctorAnswer, 'SURVEY_REPEATED_OUTPUT_LIST').length > 0,
  }
}

export async function loadQuestions(quiz: SurveyDetail): Promise<SurveyQuestion[] | undefined> {
  const answer = await ask('QUIZ_DETAILS', 'GET_QUIZ_DETAILS', { SURVEY_DETAILS_INPUT: quiz })
  return listOf(answer, SurveyQuestion, 'QUIZ_DETAILS_LIST')
}

/** Action, service and input key by the question's kind in small letters. */
const lookups: Record<string, [action: string, service: string, key: string]> = {
  freetext: ['GET_ANSWER_FOR_FREETEXT', 'GET_ANSWER_FOR_FREETEXT_DETAILS', 'QUESTION_DETAILS'],
  matrix: ['GET_FREETEXT_ANSWER_LIST', 'GET_FREETEXT_ANSWER_LIST_DETAILS', 'FREE_QUESTION_DETAILS'],
}

/** The question's options, with what the user chose of them; for a free text what the user has written. */
export async function loadOptions(question: SurveyQuestion): Promise<SurveyTransactionData[] | undefined> {
  const [action, service, key] = lookups[question.surveyQuestionType?.toLowerCase() ?? ''] ?? [
    'GET_ANSWER_LIST',
    'GET_ANSWER_LIST_DETAILS',
    'QUESTION_DETAILS',
  ]
  question.createdBy = getLoggedInEmployee().employeeCode
  const answer = await ask(action, service, { [key]: question })
  return listOf(answer, SurveyTransactionData, 'QUIZ_ANSWER_DETAILS_OUTPUT_LIST')
}

/** `remaining` is what the clock showed at the end. */
export async function submitQuiz(
  quiz: SurveyDetail,
  answers: readonly SurveyDoctorAnswer[],
  remaining: string,
): Promise<boolean> {
  const data = { SURVEY_DETAILS_INPUT: quiz, QUIZ_REMAINING_TIME: remaining }
  const lists = { QUIZ_ANSWER_DETAILS_INPUT_LIST: answers }
  return (await ask('SAVE_QUIZ_ANSWER', 'SAVE_QUIZ_ANSWER_DETAILS', data, { lists })).ok
}

/** The user's marks, as the weightage, and the time taken; empty for who hasn't taken the quiz. */
export async function loadResult({ surveyId }: SurveyDetail): Promise<SurveyRank | undefined> {
  const asked = new SurveyDetail().with({ surveyId, roleCode: getLoggedInEmployee().employeeCode })
  const answer = await ask('RESULT_DETAILS', 'GET_RESULT_DETAILS_LIST', { QUIZ_RESULT_DETAILS: asked })
  const results = listOf(answer, SurveyRank, 'RESULT_MARK_DETAILS_LIST')
  return results && (results[0] ?? new SurveyRank())
}
