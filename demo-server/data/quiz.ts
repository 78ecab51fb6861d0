import { addDays } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { people } from './people.ts'
import { questionRows } from './surveys.ts'

const quizzes = table(
  'id minutes status name',
  `
  QZ1  5  -          Heart Care Basics
  QZ2  3  Published  Safe Storage`,
)

/** The right options have a "*". */
const questions = table(
  'id survey type text options rows',
  `
  QQ1  QZ1  CheckType  Which of these are risks for the heart?     Smoking*/High blood pressure*/Walking                -
  QQ2  QZ1  RadioType  What does ECG stand for?                    Electrocardiogram*/Echo cardio graph/Neither         -
  QQ3  QZ1  Y/N        Is a pulse of 70 at rest normal?            Yes*/No                                              -
  QQ4  QZ1  Matrix     When should it be taken?                    Morning*/Evening                                     Corvelin/Dolunar
  QQ5  QZ1  FreeText   What would you tell a doctor first?         -                                                    -
  QQ6  QZ2  RadioType  Up to which temperature are vaccines kept?  8 degrees*/15 degrees/25 degrees                     -
  QQ7  QZ2  CheckType  What harms tablets?                         Light*/Moisture*/Silence                             -`,
)

export const rows: Area = (today, isNew) => ({
  sfa_survey_detail: quizzes.map(({ id, minutes, status, name }) => ({
    surveyId: id,
    surveyType: 'Quiz',
    surveyName: name,
    surveyDescription: `What everybody should know: ${name.toLowerCase()}`,
    surveyTime: +minutes,
    surveyStatus: status || undefined,
    surveyStartDate: addDays(today, -30),
    surveyEndDate: new Date(2099, 11, 31),
  })),
  ...questionRows(questions, option => Number(option.endsWith('*'))),
  // Everybody has taken the published one, not without a mistake.
  sfa_survey_doctor_answer: isNew
    ? people.flatMap(({ code }) =>
        ['QQ6-A2', 'QQ7-A1'].map(surveyAnswerId => ({
          id: `${code}-${surveyAnswerId}`,
          surveyId: 'QZ2',
          surveyQuestionId: surveyAnswerId.slice(0, 3),
          surveyAnswerId,
          employeeCode: code,
          timeTaken: '1:40',
          surveyDate: addDays(today, -14),
        })),
      )
    : [],
})
