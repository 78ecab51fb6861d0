import type { Area } from '../data.ts'
import { table } from '../text-table.ts'

const surveys = table(
  'id type name speciality',
  `
  SV1  Survey     Treatment Habits     -
  SV2  Survey     Heart Care Camp      Cardiology
  SV3  JCC Input  Joint Call Feedback  -`,
)

/** Options are parted by "/"; a grid has a row for each of its further questions. */
const questions = table(
  'id survey type text options rows',
  `
  SQ1  SV1  RadioType  How many patients do you see a day?                   Up to 20/20 to 50/More than 50    -
  SQ2  SV1  CheckType  What matters most when you choose a medicine?         Effect/Price/Availability/Safety  -
  SQ3  SV1  Y/N        Would you attend an evening lecture?                  Yes/No                            -
  SQ4  SV1  Matrix     How satisfied are you with us?                        Very/Fairly/Not at all            Samples/Visits/Literature
  SQ5  SV2  RadioType  When should the camp take place?                      Morning/Afternoon/Weekend         -
  SQ6  SV2  Y/N        Do you need an ECG device for it?                     Yes/No                            -
  SQ7  SV3  RadioType  How well was the call prepared?                       Well/Fairly/Poorly                -
  SQ8  SV3  RadioType  How well did the representative answer questions?     Well/Fairly/Poorly                -`,
)

/** The rows of questions with all that can be answered; `weigh` says how much an option counts. */
export const questionRows = (all: typeof questions, weigh: (option: string, n: number) => number) => ({
  sfa_survey_question: all.map(({ id, survey, type, text }, i) => ({
    surveyQuestionId: id,
    surveyId: survey,
    surveyQuestion: text,
    surveyQuestionNo: String(i + 1),
    surveyQuestionType: type,
    displayOrder: i + 1,
    surveyStatus: 'Active',
  })),
  sfa_survey_sub_question: all.flatMap(({ id, rows }) =>
    (rows ? rows.split('/') : []).map((text, i) => ({
      subQuestionId: `${id}-R${i + 1}`,
      surveyQuestionId: id,
      subQuestionDescr: text,
      status: 'Active',
    })),
  ),
  sfa_survey_answer: all.flatMap(({ id, options }) =>
    (options ? options.split('/') : []).map((text, i) => ({
      surveyAnswerId: `${id}-A${i + 1}`,
      surveyQuestionId: id,
      surveyAnswer: text.replace('*', ''),
      surveyAnswerNo: String(i + 1),
      surveyAnswerWeightage: String(weigh(text, i)),
      surveyStatus: 'Active',
    })),
  ),
})

export const rows: Area = today => ({
  sfa_survey_detail: surveys.map(({ id, type, name, speciality }) => ({
    surveyId: id,
    surveyName: name,
    surveyDescription: name,
    surveyType: type,
    divisionCode: 'DIV1',
    spacality: speciality || undefined,
    surveyStatus: 'Active',
    surveyStartDate: new Date(today.getFullYear() - 1, 0, 1),
    surveyEndDate: new Date(2099, 11, 31),
  })),
  ...questionRows(questions, (_, n) => 10 - n * 3),
  sfa_survey_target: [
    { surveyTargetId: 'SVT3', surveyId: 'SV3', divisionCode: 'DIV1', surveyTargetType: 'Role', surveyTarget: 'ABM' },
  ],
})
