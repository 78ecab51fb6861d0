import { expect, test } from 'vitest'
import { ContentFeedback, ContentTrp, CqmAnswerDetails, CqmData } from './customer-feedback.ts'

test.each([
  [
    ContentTrp,
    'disLikeStatus=no;likeStatus=TRUE;verifiedBy=E2;createdBy=E1;date=5;noOfVisits=0;timeSpent=30;',
    'timeSpent=30;noOfVisits=0;date=5;createdBy=E1;verifiedBy=E2;likeStatus=true;disLikeStatus=false;',
  ],
  [
    ContentFeedback,
    'lastModifiedBy=E1;verifiedBy=E2;topicCode=P1;topic=Brand;',
    'topic=Brand;topicCode=P1;verifiedBy=E2;lastModifiedBy=E1;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('questions and answers share the question id; their other keys differ in case', () => {
  const source = 'questionid=CQM7;answerId=a;answerDesc=b;questiondesc=c;fileName=d;createddate=5;'
  const [question, answer] = [new CqmData(), new CqmAnswerDetails()]
  for (const read of [question, answer]) read.setKeyValue(source)
  expect(question.getKeyValue()).toBe(
    'answerId=a;answerDesc=b;fileName=d;questionid=CQM7;questiondesc=c;createddate=5;',
  )
  expect(answer.getKeyValue()).toBe('questionid=CQM7;')
})
