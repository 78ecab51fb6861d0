import { type Asked, answerLists, type List } from '../../../business/visits/answer-lists.ts'
import { isActive, surveyOptions, surveyQuestions } from '../../../business/visits/joint-call-services.ts'
import type { Services } from '../../../framework/services.ts'
import { inForce, Sql, sql } from '../../../framework/sql.ts'
import { SurveyTransactionData } from '../../../records/surveys.ts'

/**
 * What the doctor can be asked on the call's day, and what the visit has answered: the firm may have ended it since, and
 * nobody but their first reporter knows the speciality of a doctor who is in no list.
 */
export const doctorQuestions = (asked: Asked): Sql => sql`${surveyQuestions(asked, 'Survey')}
  and (question.surveyquestionid in (select surveyquestionid from sfa_survey_doctor_answer where eventid = ${asked.event})
    or ${isActive} and ${inForce('survey.surveystartdate', 'survey.surveyenddate', asked.day)}
      and ifnull(nullif(survey.spacality, ''), ${asked.call.speciality}) is ${asked.call.speciality})`

/**
 * The option's id when it was chosen: in the joint call or the draft, else when the doctor last answered the question to
 * this employee. All that one visit chose belongs together.
 */
function chosen({ call, mode, event }: Asked, subQuestion = sql`true`): Sql {
  const answers = sql`sfa_survey_doctor_answer given where given.customercode = ${call.partyCode}
    and given.surveyquestionid = question.surveyquestionid and ${subQuestion}`
  const visit =
    mode === 'joint'
      ? sql`${event}`
      : sql`(select given.eventid from ${answers} and given.employeecode = ${call.attendeeCode}
          order by given.eventid = ${event} desc, given.surveydate desc, given.createdon desc limit 1)`
  return sql`(select given.surveyanswerid from ${answers} and given.surveyanswerid = answer.surveyanswerid
    and given.eventid is ${visit} limit 1) as surveydoctoranswerid`
}

const columns = new Sql(`question.surveyid, question.surveyquestionid, question.surveyquestion,
  question.surveyquestiontype, answer.surveyanswerid, answer.surveyanswer, answer.surveyanswerno`)

/** A row for each option; the question's number travels as the sub-question's id. */
const doctorSurvey: List = asked =>
  asked.db.select(
    SurveyTransactionData,
    sql`
    select ${columns}, question.surveyquestionno as subquestionid, ${chosen(asked)}
    from ${doctorQuestions(asked)} ${surveyOptions}
    order by survey.divisioncode, cast(question.surveyquestionno as integer), question.surveyquestionid,
      cast(answer.surveyanswerno as integer)`,
  )

/** A row for each cell of the questions that are grids; the question's number travels as the survey's name. */
const doctorGrids: List = asked =>
  asked.db.select(
    SurveyTransactionData,
    sql`
    select ${columns}, question.surveyquestionno as surveyname, sub.subquestionid, sub.subquestiondescr,
      ${chosen(asked, sql`given.subquestionid = sub.subquestionid`)}
    from ${doctorQuestions(asked)} ${surveyOptions}
    join sfa_survey_sub_question sub on sub.surveyquestionid = question.surveyquestionid
    order by cast(answer.surveyanswerno as integer), sub.subquestionid`,
  )

export const surveyServices: Services = {
  LOAD_SURVEY_SERVICE: answerLists('BRAND_PROMOTION_DATA', {
    SURVEY_DETAILS: doctorSurvey,
    SURVEY_SUB_QUESTION_DETAILS: doctorGrids,
  }),
}
