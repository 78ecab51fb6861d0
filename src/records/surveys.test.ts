import { expect, test } from 'vitest'
import {
  JCCInput,
  SurveyDetail,
  SurveyDoctorAnswer,
  SurveyQuestion,
  SurveyQuestionCount,
  SurveyRank,
} from './surveys.ts'

test.each([
  [SurveyDoctorAnswer, 'answerCount=2;createdBy=E1;id=SUR1;', 'id=SUR1;createdBy=E1;answerCount=2;'],
  [SurveyDetail, 'stateCode=S;versionNo=1;createdBy=E1;', 'createdBy=E1;versionNo=1;stateCode=S;'],
  [SurveyQuestion, 'createdBy=E1;surveyQuestionNo=010;', 'surveyQuestionNo=010;createdBy=E1;'],
  [
    SurveyRank,
    'timeTaken=9;surveyAnswerWeightage=0;lastModifiedBy=E2;surveyId=Q;',
    'surveyId=Q;lastModifiedBy=E2;surveyAnswerWeightage=0;timeTaken=9;',
  ],
  [SurveyQuestionCount, 'id=1;Id=2;', 'Id=2;'],
  [JCCInput, 'fromJCCEmpCode=E1;fromjccempcode=E2;toJCCEmpCode=E3,E4;', 'toJCCEmpCode=E3,E4;fromjccempcode=E2;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})
