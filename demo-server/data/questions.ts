import { addDays } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'

/** What Asha's doctors wanted to know, days ago, and what was answered; questions without an answer are open. */
const questions = table(
  'customer days question answer file',
  `
  DR01  20  Is there a study on use over more than a year?            Yes, with 240 patients; its summary is attached.  long-use-study.png
  DR01  6   Can it be taken together with blood thinners?             Yes, without a change of the dose.                -
  DR02  12  Which pack sizes come next season?                        Packs of 15 and 30 tablets.                       pack-sizes.png
  DR04  4   From which age may the syrup be given?                    -                                                 -`,
)

export const rows: Area = today => ({
  sfa_cqm_details: questions.map(({ customer, days, question, answer }, i) => ({
    questionid: `CQM-${i + 1}`,
    customercode: customer,
    empcode: 'E1',
    questiondesc: question,
    status: answer ? 'closed' : 'open',
    createddate: addDays(today, -days),
  })),
  sfa_cqm_answer_details: questions.flatMap(({ answer, file }, i) =>
    answer
      ? {
          answerid: i + 1,
          questionid: `CQM-${i + 1}`,
          answerdesc: answer,
          filename: file || undefined,
          filepath: file ? 'umbrix/Answers' : undefined,
          mimetype: file ? 'image/png' : undefined,
        }
      : [],
  ),
})
