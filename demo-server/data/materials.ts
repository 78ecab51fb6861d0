import { formatDate } from '../../src/framework/dates.ts'
import { getFirstDateOfMonth } from '../../src/framework/days.ts'
import { stepMonth } from '../../src/framework/month-grid.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { people } from './people.ts'

/** What representatives leave with doctors. */
export const items = table(
  'code type product name',
  `
  IT01  SAMPLE  PR01  Corvelin 5 mg Sample
  IT02  SAMPLE  PR04  Glucaben 500 Sample
  IT03  SAMPLE  PR09  Brevoxa 10 mg Sample
  IT04  SAMPLE  PR11  Gastamir 40 mg Sample
  IT05  SAMPLE  PR15  Vitarunda Sample
  IT06  INPUT   -     Pen Stand
  IT07  INPUT   -     Writing Pad
  IT08  INPUT   -     Diet Chart Poster
  IT09  INPUT   -     Heart Model`,
)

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

export const dispatchOf = (employee: string, item: string, month: Date): string =>
  `DP${formatDate(month, 'yyyyMM')}-${employee}-${item}`

export const rows: Area = (today, isNew) => ({
  sfa_mm_item_master: items.map(({ code, type, product, name }) => ({
    itemCode: code,
    itemName: name,
    itemTypeCode: type,
    productCode: product || undefined,
    divisionCode: 'DIV1',
  })),
  // Each month everybody gets some of everything; the last parcel is still to be confirmed.
  sfa_mm_item_master_dispatch: (isNew ? [-2, -1, 0] : [0]).flatMap(months => {
    const month = stepMonth(getFirstDateOfMonth(today), months)
    const monthNumber = month.getMonth() + 1
    const year = month.getFullYear()
    return people.flatMap(({ code: employee, territory, role }) =>
      items.map(({ code, type }, i) => {
        const isReceived = months < 0 || i < items.length - 1
        const quantity = type === 'SAMPLE' ? 60 : 30
        return {
          itemDispatchId: dispatchOf(employee, code, month),
          itemCode: code,
          itemTypeCode: type,
          divsionCode: 'DIV1',
          roleId: role,
          employeeId: employee,
          accountManagerCode: territory,
          dispatchDate: month,
          dispatchQuantity: quantity,
          fromMonth: monthNumber,
          toMonth: monthNumber,
          year,
          invoiceNo: `IN${year}${monthNumber}${employee}`,
          lrNumber: `LR${year}${monthNumber}${isReceived ? 1 : 2}`,
          status: isReceived ? 'Received' : 'Pending',
          ...(isReceived && { receivedDate: month, receivedQuantity: quantity }),
        }
      }),
    )
  }),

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
  sfa_survey_question: questions.map(({ id, survey, type, text }, i) => ({
    surveyQuestionId: id,
    surveyId: survey,
    surveyQuestion: text,
    surveyQuestionNo: String(i + 1),
    surveyQuestionType: type,
    displayOrder: i + 1,
    surveyStatus: 'Active',
  })),
  sfa_survey_sub_question: questions.flatMap(({ id, rows }) =>
    (rows ? rows.split('/') : []).map((text, i) => ({
      subQuestionId: `${id}-R${i + 1}`,
      surveyQuestionId: id,
      subQuestionNo: String(i + 1),
      subQuestionDescr: text,
      status: 'Active',
    })),
  ),
  sfa_survey_answer: questions.flatMap(({ id, options }) =>
    options.split('/').map((text, i) => ({
      surveyAnswerId: `${id}-A${i + 1}`,
      surveyQuestionId: id,
      surveyAnswer: text,
      surveyAnswerNo: String(i + 1),
      surveyAnswerWeightage: String(10 - i * 3),
      surveyStatus: 'Active',
    })),
  ),
  sfa_survey_target: [
    { surveyTargetId: 'SVT3', surveyId: 'SV3', divisionCode: 'DIV1', surveyTargetType: 'Role', surveyTarget: 'ABM' },
  ],
})
