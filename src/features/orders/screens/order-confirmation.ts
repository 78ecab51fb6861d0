import { getTenantId } from '../../../framework/client-manager.ts'
import { newBigIntegerRecordId, newPrefixedRecordId, newRecordIdText } from '../../../framework/ids.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import { UserSmsManagerData } from '../../../records/firm-settings.ts'
import { PurchaseOrderConfirmationFileDetails } from '../../../records/orders.ts'
import { showAlert } from '../../../shell/alert.ts'
import { getOpenEndDate } from '../../../shell/dates.ts'
import { currentAccountManager, getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { CameraChooserWidget } from '../../../shell/widgets/camera-chooser.ts'
import { asking } from '../../../shell/widgets/questions.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { MobileIntegerField } from '../../../toolkit/integer-field.ts'
import { IconButton } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel } from '../../../toolkit/panel.ts'
import { RadioButton, RadioGroup } from '../../../toolkit/radio-button.ts'

/** How the party has confirmed the order: by a code, or by pictures, which wait on the phone for the network. */
export interface Proof {
  files: PurchaseOrderConfirmationFileDetails[]
  pictures: CustomerImageMap[]
}

/** Takes a picture, and offers a place for another one. */
class Pictures extends ColumnPanel {
  readonly #choosers: CameraChooserWidget[] = []
  readonly #more = new IconButton('resources/images/add.png', 'Another picture', () => this.#another())

  constructor() {
    super('order-pictures')
    this.add(this.#more)
    this.#another()
  }

  get paths(): string[] {
    return this.#choosers.flatMap(chooser => chooser.chosenImagePath ?? [])
  }

  #another(): void {
    const place = new Panel()
    const chooser = new CameraChooserWidget('HORIZONTAL', place)
    this.#choosers.push(chooser)
    this.insert(place.add(chooser), this.children.length - 1)
  }
}

/** Asks for the party's confirmation: a code that the server sends to it, or pictures. Undefined when the user cancels. */
export const askProof = (orderId: string, call: CallManagerData): Promise<Proof | undefined> =>
  asking('ORDER COMFIRMATION', (dialog, answer) => {
    dialog.el.classList.add('order-dialog')
    let sent: UserSmsManagerData | undefined
    const code = new MobileIntegerField()
    code.setFieldPlaceholder('Enter OTP')
    const send = new MobileButton('Send OTP')
    send.on('click', async () => {
      const options = { remote: true, action: true } as const
      const reply = await request('FMCG', 'PURCHASE_ORDER_SEND_OTP', { CALL_DETAILS: call }, options)
      sent = reply.output(UserSmsManagerData, 'USER_SMS_MANAGER_DATA') ?? sent
    })
    const byCode = new ColumnPanel().add(send, code)
    const pictures = new Pictures()
    const kinds = new RadioGroup()
    const [otp, image] = [new RadioButton('', 'OTP'), new RadioButton('', 'IMAGE UPLOAD')]
    const showKind = (): void => {
      byCode.show(otp.checked)
      pictures.show(image.checked)
    }
    for (const kind of [otp, image]) {
      kinds.addRadioButton(kind)
      kind.on('value', showKind)
    }
    image.setRadioButtonValue(true)
    showKind()

    const confirmation = (fileType: 'OTP' | 'IMAGE') =>
      new PurchaseOrderConfirmationFileDetails().with({
        fileId: newPrefixedRecordId('FILE-'),
        orderId,
        eventId: call.eventId,
        orderDate: call.startDate,
        partyType: 'RETAILER',
        partyCode: call.partyCode,
        accountManagerCode: currentAccountManager.accountManagerCode,
        fileType,
        createdOn: new Date(),
        createdBy: getLoggedInEmployee().employeeCode,
      })
    const save = new MobileButton('Save Order')
    save.on('click', () => {
      const typed = code.getValue()
      if (typed !== null && sent?.id === BigInt(typed))
        return answer({ files: [confirmation('OTP').with({ otp: String(typed) })], pictures: [] })
      const taken = pictures.paths.map(localFilePath =>
        new CustomerImageMap().with({
          id: newBigIntegerRecordId(),
          ownerid: orderId,
          ownerType: 'Purchase Order',
          imageTo: newRecordIdText(),
          localFilePath,
          startDate: new Date(),
          endDate: getOpenEndDate(),
          createdBy: getLoggedInEmployee().employeeCode,
        }),
      )
      if (!taken.length)
        return void showAlert(image.checked ? 'Please upload atleast one image' : 'Please Enter Given OTP.')
      const filePath = `${getTenantId()}/CustomerImages/`
      const files = taken.map(({ imageTo, ownerid }) =>
        confirmation('IMAGE').with({ filePath, fileName: `${imageTo}${ownerid}.jpg` }),
      )
      answer({ files, pictures: taken })
    })
    dialog.add(kinds, byCode, pictures, save)
  })
