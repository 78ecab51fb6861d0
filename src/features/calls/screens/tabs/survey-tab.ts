import { SurveyDoctorAnswer, SurveyTransactionData } from '../../../../records/surveys.ts'
import { showAlert } from '../../../../shell/alert.ts'
import { request } from '../../../../shell/request.ts'
import { EntryList } from '../../../../shell/widgets/entry-list.ts'
import type { CallManagerData } from '../../../../records/calls.ts'
import type { CallTab, TabEntries } from '../call-tab.ts'
import { type Answer, earlierAnswers, type Question, SurveyQuestion, surveyQuestions } from '../survey-question.ts'

/** Questions and what is answered to each. */
export class SurveyList extends EntryList<Question, Answer[]> {
  locked = false

  constructor(empty: string) {
    super({
      key: ({ about }) => about.surveyQuestionId,
      row: (question, answers = [], set) =>
        new SurveyQuestion(question, answers, this.locked, given => set(given.length ? given : undefined)),
      empty,
    })
  }

  /** A record for each answer, with what the question and the option are known by. */
  answers<R extends SurveyDoctorAnswer>(newRecord: () => R): R[] {
    return this.entries().flatMap(([{ about }, answers]) =>
      answers.map(({ answerId, subQuestionId }) =>
        newRecord().with({
          surveyId: about.surveyId,
          surveyQuestionId: about.surveyQuestionId,
          subQuestionId,
          surveyAnswerId: answerId,
        }),
      ),
    )
  }
}
