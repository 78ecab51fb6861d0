import './quiz.css'
import type { SurveyDetail } from '../../../records/surveys.ts'
import { section } from '../../../shell/widgets/collapsible-panel.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel } from '../../../toolkit/panel.ts'
import { loadQuestions, loadResult } from '../quiz-requests.ts'
import { QuizQuestionPanel } from './question-panel.ts'

/** What the user has reached in a published quiz. */
export class QuizResultScreen extends PageContainer {
  constructor(quiz: SurveyDetail) {
    super('QUIZ_RESULT_SCREEN')
    this.head(quiz.surveyName ?? '')
    this.#load(quiz)
  }

  async #load(quiz: SurveyDetail): Promise<void> {
    const result = await loadResult(quiz)
    if (!result) return
    const answers = new MobileButton(' View Answers', () => pageNavigator.openPage(new QuizAnswerReview(quiz)))
    const values = {
      Name: quiz.surveyName,
      Description: quiz.surveyDescription,
      Marks: result.surveyAnswerWeightage ?? 'You have not taken this quiz.',
      TimeTaken: result.timeTaken,
    }
    this.setPageContent(new Panel('quiz-card').add(facts(values), answers))
  }
}

/** Each question in a section of its own, with what was right and what was wrong. */
class QuizAnswerReview extends PageContainer {
  readonly #sections = new ColumnPanel()

  constructor(quiz: SurveyDetail) {
    super('QUIZ_ANSWER_REVIEW')
    this.head(quiz.surveyName ?? '')
    this.setPageContent(this.#sections)
    this.#load(quiz)
  }

  async #load(quiz: SurveyDetail): Promise<void> {
    const questions = (await loadQuestions(quiz)) ?? []
    for (const [i, question] of questions.entries()) {
      const panel = new QuizQuestionPanel(question, i + 1, true)
      const answers = section(question.surveyQuestion ?? '', panel)
      answers.el.id = question.surveyQuestionId ?? ''
      this.#sections.add(answers)
      panel.loadQuizQuestion().then(() => answers.el.classList.toggle('quiz-wrong', panel.isWrong))
    }
  }
}
