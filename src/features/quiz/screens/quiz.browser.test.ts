import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { operations } from '../../../../demo-server/operations/quiz.ts'
import { type Line, startOnlineClient } from '../../../../demo-server/test-client.ts'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { Sql } from '../../../framework/sql.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { QuizListScreen } from './quiz-list-screen.ts'

let db: Database
let line: Line

const option = (question: string, n: number, surveyAnswer: string, weightage: number) => ({
  surveyAnswerId: `${question}${n}`,
  surveyQuestionId: question,
  surveyAnswerNo: `${n}`,
  surveyAnswer,
  surveyAnswerWeightage: String(weightage),
})

beforeEach(async () => {
  db = await openFirm(
    {
      sfa_survey_detail: [{ surveyId: 'QZ', surveyName: 'Heart', surveyType: 'Quiz', surveyTime: 1 }],
      sfa_survey_question: ['CheckType', 'RadioType', 'FreeText'].map((surveyQuestionType, n) => ({
        surveyQuestionId: `Q${n}`,
        surveyId: 'QZ',
        surveyQuestionNo: String(n),
        surveyQuestionType,
        surveyQuestion: `Question ${n}`,
      })),
      sfa_survey_answer: [
        option('Q0', 1, 'Smoking', 1),
        option('Q0', 2, 'Stress', 1),
        option('Q0', 3, 'Sleep', 0),
        option('Q1', 1, 'Right', 1),
        option('Q1', 2, '<b>Wrong</b>', 0),
      ],
    },
    await openSqlite(':memory:'),
  )
  line = await startOnlineClient(db, operations)
  pageNavigator.setHomePage(new QuizListScreen())
  pageNavigator.showHomePage()
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
const answers = () =>
  db
    .rows(new Sql('select surveyanswerid as id, timetaken as time from sfa_survey_doctor_answer order by 1'))
    .then(rows => rows.map(({ id, time }) => `${id} ${time}`))

test('a quiz is taken page by page, sent once there is a network, and its result is marked when it is out', async () => {
  await tap('Start')
  await page.getByText('Smoking').click()
  await page.getByText('Sleep').click()
  await page.getByRole('button', { name: 'Next' }).dblClick()
  await page.getByText('<b>Wrong</b>').click()
  // Who comes back goes on where the quiz was left.
  await tap('Back')
  await tap('Start')
  await expect.element(page.getByText('2 Out Of 3')).toBeVisible()
  await tap('Next')
  await page.getByPlaceholder('Your answer').fill('Walk')
  line.lost = 'request'
  await tap('Submit')
  await tap('Ok')
  line.lost = undefined
  // The browser translates the page.
  page.getByText('Submit').element().textContent = 'Enviar'
  await tap('Enviar')
  await expect.element(page.getByText('Quiz has been submitted successfully')).toBeVisible()
  await tap('Ok')
  expect((await answers()).map(answer => answer.split(' ')[0])).toEqual(['Q01', 'Q03', 'Q12', 'Walk'])
  await expect.element(page.getByRole('button', { name: 'Done' })).toBeDisabled()

  await db.write([new Sql("update sfa_survey_detail set surveystatus = 'Published'")])
  pageNavigator.homePage?.onShownAgain()
  await tap('Result')
  await expect.element(page.getByText('Marks')).toBeVisible()
  await tap('View Answers')
  const first = page.getByRole('button', { name: 'Question 0' })
  await expect.element(first).toHaveStyle({ color: 'rgb(179, 38, 30)' })
  await first.click()
  const mark = (name: string) => page.getByRole('checkbox', { name }).element().closest('label')?.className
  expect(['Smoking', 'Stress', 'Sleep'].map(mark)).toEqual([
    expect.stringContaining('right'),
    expect.stringContaining('right'),
    expect.stringContaining('wrong'),
  ])
})

test("a quiz's result also opens for who has not taken it", async () => {
  await db.write([new Sql("update sfa_survey_detail set surveystatus = 'Published'")])
  pageNavigator.homePage?.onShownAgain()
  await tap('Result')
  await expect.element(page.getByText('You have not taken this quiz.')).toBeVisible()
  await tap('View Answers')
  await expect.element(page.getByRole('button', { name: 'Question 0' })).toBeVisible()
})

test('a quiz closes two seconds before its end and sends what was answered', async () => {
  await expect.element(page.getByRole('button', { name: 'Start' })).toBeVisible()
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  await tap('Start')
  await page.getByText('Stress').click()
  vi.advanceTimersByTime(57_000)
  await expect.element(page.getByText('0:03 mins')).toBeVisible()
  vi.advanceTimersByTime(1000)
  await expect.element(page.getByText('Quiz session closed')).toBeVisible()
  await expect.element(page.getByText('Quiz has been submitted successfully')).toBeVisible()
  expect((await answers()).at(-1)).toBe('Q02 1:00')
})
