import { callMode } from '../../../../business/visits/call-state.ts'
import type { CallManagerData } from '../../../../records/calls.ts'
import { SurveyDoctorAnswer, SurveyTransactionData } from '../../../../records/surveys.ts'
import { showAlert } from '../../../../shell/alert.ts'
import { request } from '../../../../shell/request.ts'
import type { CallTab, TabEntries } from '../call-tab.ts'
import { SurveyList } from '../survey-list.ts'

/** The questions that the firm has for the doctor. */
export class DoctorSurveyTab implements CallTab {
  readonly widget = new SurveyList('Survey not available for the Doctor!')

  async load(call: CallManagerData): Promise<boolean> {
    const answer = await request('CALL_MANAGER', 'LOAD_SURVEY_SERVICE', { BRAND_PROMOTION_DATA: call }, { quiet: true })
    if (!answer.ok) return false
    const questions = answer.list(SurveyTransactionData, 'SURVEY_DETAILS')
    const cells = answer.list(SurveyTransactionData, 'SURVEY_SUB_QUESTION_DETAILS')
    const locked = callMode(call) === 'joint'
    this.widget.showSurvey({ questions, cells }, locked)
    if (questions.length && !locked) showAlert('Survey is available for the Doctor!')
    return true
  }

  getDoctorSurveyAnswers(): SurveyDoctorAnswer[] {
    return this.widget.answers().map(answer => new SurveyDoctorAnswer().with(answer))
  }

  entries(): TabEntries {
    return { answers: this.getDoctorSurveyAnswers() }
  }

  get typed(): SurveyList['typed'] {
    return this.widget.typed
  }

  set typed(answers) {
    this.widget.typed = answers
  }
}
