import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: { 'QUIZ001*': async () => new (await import('./screens/quiz-list-screen.ts')).QuizListScreen() },
}
