import { expect, test } from 'vitest'
import { CqmAnswerDetails, CqmData } from './customer-questions.ts'

test('questions and answers share the question id; their other keys differ in case', () => {
  const source = 'questionid=CQM7;answerId=a;answerDesc=b;questiondesc=c;fileName=d;createddate=5;'
  const question = new CqmData()
  const answer = new CqmAnswerDetails()
  for (const read of [question, answer]) read.setKeyValue(source)
  expect(question.getKeyValue()).toBe(
    'answerId=a;answerDesc=b;fileName=d;questionid=CQM7;questiondesc=c;createddate=5;',
  )
  expect(answer.getKeyValue()).toBe('questionid=CQM7;')
})
