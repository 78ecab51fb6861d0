import { expect, test } from 'vitest'
import { SurveyQuestion, SurveyTransactionData } from '../../records/surveys.ts'
import { quizAnswers, quizButton } from './quiz-rules.ts'

test.each([
  [undefined, 3, false, 'Start'],
  [undefined, 0, false, undefined],
  [undefined, 3, true, 'Done'],
  ['Published', 3, true, 'Result'],
  ['Closed', 3, false, undefined],
])('a quiz of state %s with %i questions, taken: %s, offers %s', (status, questions, isTaken, text) => {
  expect(quizButton(status, questions, isTaken)?.text).toBe(text)
})

test.each([
  ['CHECKTYPE', ['A', 'B'], ['A'], ['B 1']],
  ['RadioType', [], [], [' 0']],
  ['Essay', ['A'], [], []],
])('%s with %j given and %j known answers %j', (surveyQuestionType, given, before, expected) => {
  const question = new SurveyQuestion().with({ surveyQuestionType })
  const options = ['A', 'B'].map(surveyAnswerId =>
    new SurveyTransactionData().with({ surveyAnswerId, surveyAnswerWeightage: '1' }),
  )
  const all = (ids: string[]) => ids.map(answerId => ({ answerId }))
  const answers = quizAnswers(question, options, all(given), all(before), 'E1')
  expect(answers.map(answer => `${answer.surveyAnswerId} ${answer.surveyAnswerWeightage}`)).toEqual(expected)
})
