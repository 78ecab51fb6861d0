import { clockText } from '../../src/features/quiz/quiz-rules.ts'
import type { FrameworkContext } from '../../src/framework/context.ts'
import type { Database } from '../../src/framework/database.ts'
import { newPrefixedRecordId } from '../../src/framework/ids.ts'
import { insert } from '../../src/framework/record-sql.ts'
import type { Service, ServiceAreas } from '../../src/framework/services.ts'
import { type Sql, sql } from '../../src/framework/sql.ts'
import {
  SurveyDetail,
  SurveyDoctorAnswer,
  SurveyQuestion,
  SurveyQuestionCount,
  SurveyRank,
  SurveyTransactionData,
} from '../../src/records/surveys.ts'

const quizOf = (context: FrameworkContext): string | undefined =>
  context.input(SurveyDetail, 'SURVEY_DETAILS_INPUT')?.surveyId

const attempts = (db: Database, quiz: string | undefined, employee: string): Promise<SurveyDoctorAnswer[]> =>
  db.select(
    SurveyDoctorAnswer,
    sql`select * from sfa_survey_doctor_answer where surveyid = ${quiz} and employeecode = ${employee}`,
  )

/** A question's options, in a grid for each of its lines, with what the asking employee chose. */
const options =
  (input: string, lines = sql`left join (select null as subquestionid, null as subquestiondescr) line`): Service =>
  async (context, db) => {
    const { surveyQuestionId: question } = context.input(SurveyQuestion, input) ?? {}
    const { employeeCode } = context.session
    const rows = await db.select(
      SurveyTransactionData,
      sql`
      select option.surveyquestionid, option.surveyanswerid, option.surveyanswer, line.subquestionid,
        line.subquestiondescr, given.surveyanswerid as surveyselectedanswerid,
        -- What is right stays secret until the results are out.
        iif(quiz.surveystatus = 'Published', option.surveyanswerweightage, null) as surveyanswerweightage,
        iif(given.surveyanswerid is null, null, option.surveyanswerweightage) as surveyselectedweightage
      from sfa_survey_answer option
      join sfa_survey_question question on question.surveyquestionid = option.surveyquestionid
      join sfa_survey_detail quiz on quiz.surveyid = question.surveyid
      ${lines}
      left join sfa_survey_doctor_answer given on given.surveyanswerid = option.surveyanswerid
        and given.surveyquestionid = option.surveyquestionid and given.subquestionid is line.subquestionid
        and given.employeecode = ${employeeCode}
      where option.surveyquestionid = ${question}
      order by line.subquestionid, cast(option.surveyanswerno as integer)`,
      'surveySelectedAnswerId surveySelectedWeightage',
    )
    context.addOutputListData('QUIZ_ANSWER_DETAILS_OUTPUT_LIST', rows)
  }

const gridLines: Sql = sql`
  join sfa_survey_sub_question line on line.surveyquestionid = option.surveyquestionid`

const secondsOf = (clock: unknown): number => {
  const [minutes = 0, seconds = 0] = String(clock ?? '')
    .split(':')
    .map(Number)
  return minutes * 60 + seconds
}

export const operations: ServiceAreas = {
  QUIZ: async () => ({
    async GET_SURVEY_DETAILS(context, db) {
      const quizzes = sql`select * from sfa_survey_detail where surveytype = 'Quiz' order by surveyname`
      context.addOutputListData('SURVEY_DETAILS_OUTPUT_LIST', await db.select(SurveyDetail, quizzes))
    },
    async GET_SURVEY_REPEAT_CHECK_DETAILS(context, db) {
      const { surveyId } = context.input(SurveyDoctorAnswer, 'SURVEY_DETAILS_INPUT') ?? {}
      const earlier = await attempts(db, surveyId, context.session.employeeCode)
      context.addOutputListData('SURVEY_REPEATED_OUTPUT_LIST', earlier)
    },
    async GET_SURVEY_AND_QUESTIONCOUNT_DETAILS(context, db) {
      const counts = await db.select(
        SurveyQuestionCount,
        sql`select surveyquestiontype, count(*) as surveyquestioncount from sfa_survey_question
          where surveyid = ${quizOf(context)} group by surveyquestiontype`,
      )
      context.addOutputListData('QUIZ_QUESTION_COUNT_OUTPUT_LIST', counts)
    },
    async GET_QUIZ_DETAILS(context, db) {
      const questions = await db.select(
        SurveyQuestion,
        sql`select * from sfa_survey_question where surveyid = ${quizOf(context)}
          order by cast(surveyquestionno as integer)`,
      )
      context.addOutputListData('QUIZ_DETAILS_LIST', questions)
    },
    GET_ANSWER_LIST_DETAILS: options('QUESTION_DETAILS'),
    GET_FREETEXT_ANSWER_LIST_DETAILS: options('FREE_QUESTION_DETAILS', gridLines),
    async GET_ANSWER_FOR_FREETEXT_DETAILS(context, db) {
      const { surveyId, surveyQuestionId } = context.input(SurveyQuestion, 'QUESTION_DETAILS') ?? {}
      const earlier = await attempts(db, surveyId, context.session.employeeCode)
      const written = earlier.filter(answer => answer.surveyQuestionId === surveyQuestionId && answer.surveyAnswerId)
      const rows = written.map(answer =>
        new SurveyTransactionData().with({ surveyQuestionId, surveySelectedAnswerId: answer.surveyAnswerId }),
      )
      context.addOutputListData('QUIZ_ANSWER_DETAILS_OUTPUT_LIST', rows)
    },
    /** Each employee's first answers count; the same ones may come twice when the phone didn't hear that they arrived. */
    async SAVE_QUIZ_ANSWER_DETAILS(context, db) {
      const { employeeCode } = context.session
      const quiz = await db.first(
        SurveyDetail,
        sql`select * from sfa_survey_detail where surveyid = ${quizOf(context)}`,
      )
      if (!quiz || quiz.surveyStatus) return context.refuse('This quiz is closed.')
      if ((await attempts(db, quiz.surveyId, employeeCode)).length) return
      const taken = (quiz.surveyTime ?? 0) * 60 - secondsOf(context.inputData.get('QUIZ_REMAINING_TIME'))
      const timeTaken = clockText(taken)
      const answers = context.inputList(SurveyDoctorAnswer, 'QUIZ_ANSWER_DETAILS_INPUT_LIST')
      await db.write(
        answers.map(answer =>
          insert(
            'sfa_survey_doctor_answer',
            answer.with({ id: newPrefixedRecordId('QUIZ'), surveyId: quiz.surveyId, employeeCode, timeTaken }),
          ),
        ),
      )
    },
    async GET_RESULT_DETAILS_LIST(context, db) {
      const { surveyId } = context.input(SurveyDetail, 'QUIZ_RESULT_DETAILS') ?? {}
      const result = await db.select(
        SurveyRank,
        sql`
        select given.surveyid, given.employeecode, max(given.timetaken) as timetaken,
          sum(cast(ifnull(option.surveyanswerweightage, 0) as integer)) as surveyanswerweightage
        from sfa_survey_doctor_answer given
        join sfa_survey_detail quiz on quiz.surveyid = given.surveyid and quiz.surveystatus = 'Published'
        left join sfa_survey_answer option on option.surveyanswerid = given.surveyanswerid
        where given.surveyid = ${surveyId} and given.employeecode = ${context.session.employeeCode}
        group by given.surveyid, given.employeecode`,
      )
      context.addOutputListData('RESULT_MARK_DETAILS_LIST', result)
    },
  }),
}
