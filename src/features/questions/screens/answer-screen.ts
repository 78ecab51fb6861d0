import './questions.css'
import { explain } from '../../../framework/execute.ts'
import { is } from '../../../framework/text.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { CqmAnswerDetails, CqmData } from '../../../records/customer-questions.ts'
import { showAlert } from '../../../shell/alert.ts'
import { downloadFile } from '../../../shell/file-transfer.ts'
import { request } from '../../../shell/request.ts'
import { loadPhoto } from '../../../shell/widgets/photo.ts'
import { OverlayDialog } from '../../../toolkit/dialog.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { tell } from '../../../toolkit/message-box.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { Widget } from '../../../toolkit/widget.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { headingOf } from './heading.ts'

/** Lines below each other, the first in bold; missing ones take no room. */
class CqmInfoCard extends ColumnPanel {
  constructor(...lines: (string | undefined)[]) {
    super('cqm-card')
    for (const [i, line] of lines.entries()) if (line) this.add(new WidgetLabel(line, i ? '' : 'row-title'))
  }
}

/** What was answered to a customer's questions. */
export class CqmAnswerScreen extends PageContainer {
  readonly #cards = new ColumnPanel('cqm-answers')

  constructor(customer: CallManagerData) {
    super('CQM_ANSWER')
    this.head(customer.customerName ?? '')
    const contact = new CqmInfoCard(headingOf(customer), customer.phoneNumber, customer.emailId)
    this.setPageContent(new ColumnPanel('cqm').add(contact, this.#cards))
    this.#load(customer)
  }

  async #load(customer: CallManagerData): Promise<void> {
    const { customerCode: customercode, employeeCode: empcode, questionId: questionid } = customer
    const answer = await request('CQM', 'CQM_QUESTION_ANSWER_VIEW_DATA', {
      LOAD_QUESTIONS_DATA: new CqmData().with({ customercode, empcode }),
      LOAD_ANSWER_DATA: new CqmAnswerDetails().with({ questionid }),
    })
    if (!answer.ok) return
    const answers = answer.list(CqmAnswerDetails, 'ANSWSER_LIST')
    const cards = answer
      .list(CqmData, 'QUESTION_LIST')
      .flatMap(question =>
        answers
          .filter(({ questionid }) => is(questionid, question.questionid))
          .map(reply => answerCard(question, reply)),
      )
    this.#cards.showOnly(...(cards.length ? cards : [new WidgetLabel('No answers yet', 'empty-list')]))
  }
}

function answerCard({ questiondesc, createddate }: CqmData, reply: CqmAnswerDetails): CqmInfoCard {
  const card = new CqmInfoCard(questiondesc, formatWidgetDate(createddate), reply.answerdesc)
  if (reply.filename)
    card.add(
      new RowPanel('cqm-file').add(
        new WidgetLabel(reply.filename),
        new MobileImage('resources/images/downloadIcon.png', `Download ${reply.filename}`, () => download(reply)),
      ),
    )
  return card
}

async function download({ filename = '', filepath = '', mimetype }: CqmAnswerDetails): Promise<void> {
  let path: string
  try {
    path = await downloadFile(filename, filepath)
  } catch (error) {
    return void showAlert(`The file could not be downloaded. ${explain(error)[0]}`)
  }
  await tell(`Answer Saved to ${path}`)
  const image = mimetype?.includes('image') && (await loadPhoto(path, filename))
  if (!image) return
  const popup = new OverlayDialog(true)
  popup.setPopupCaption(filename)
  popup.el.classList.add('cqm-picture')
  popup.add(new Widget(image)).centerPopup()
}
