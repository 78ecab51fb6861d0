import './quiz.css'
import type { SurveyDetail } from '../../../records/surveys.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { loadQuizState, loadQuizzes, type QuizState } from '../quiz-requests.ts'
import { quizButton } from '../quiz-rules.ts'
import { QuizResultScreen } from './quiz-result-screen.ts'
import { QuizScreen } from './quiz-screen.ts'

/** A quiz of the list with what the user can do with it. */
class QuizListItem extends Panel {
  constructor(quiz: SurveyDetail, state: QuizState | undefined) {
    super('quiz-card')
    this.add(
      facts({
        Name: quiz.surveyName,
        Description: quiz.surveyDescription,
        'Time(in mins)': quiz.surveyTime,
        'Total(Questions)': state?.questions,
      }),
    )
    const offered = state && quizButton(quiz.surveyStatus, state.questions, state.isTaken)
    if (!offered) return
    const button = new MobileButton(offered.text, () =>
      pageNavigator.openPage(offered.text === 'Result' ? new QuizResultScreen(quiz) : new QuizScreen(quiz)),
    )
    button.setButtonEnabled(offered.enabled)
    button.setButtonElementIds(quiz.surveyId ?? '')
    this.add(button)
  }
}

/** The quizzes that the firm has for its people. */
export class QuizListScreen extends PageContainer {
  readonly #cards = new ColumnPanel('quiz-list')
  #asked = 0

  constructor() {
    super('QUIZ_LIST_SCREEN')
    this.head(`IQuest for  ${getLoggedInEmployee().employeeName ?? ''}`)
    this.setPageContent(this.#cards)
    this.#load()
  }

  override onShownAgain(): void {
    this.#load()
  }

  async #load(): Promise<void> {
    const asked = ++this.#asked
    const quizzes = await loadQuizzes()
    if (!quizzes) return
    const offered = quizzes.filter(({ surveyStatus }) => !surveyStatus || surveyStatus === 'Published')
    // Shown whole: a card that grew would move the next one's button under the thumb.
    const cards = await Promise.all(offered.map(async quiz => new QuizListItem(quiz, await loadQuizState(quiz))))
    if (asked !== this.#asked) return
    this.#cards.showOnly(...(cards.length ? cards : [new WidgetLabel('No quiz available.', 'empty-list')]))
  }
}
