import { getTenantId } from '../../framework/client-manager.ts'
import { getOpenEndDate } from '../../framework/days.ts'
import { newBigIntegerRecordId, newPrefixedRecordId, newRecordIdText } from '../../framework/ids.ts'
import type { CallManagerData } from '../../records/calls.ts'
import { CustomerImageMap } from '../../records/customers.ts'
import { UserSmsManagerData } from '../../records/firm-settings.ts'
import { PurchaseOrderConfirmationFileDetails } from '../../records/orders.ts'
import { showAlert } from '../../shell/alert.ts'
import { currentAccountManager, getLoggedInEmployee } from '../../shell/employee.ts'
import { request } from '../../shell/request.ts'
import { CameraChooserWidget } from '../../shell/widgets/camera-chooser.ts'
import { asking } from '../../shell/widgets/questions.ts'
import { showToast } from '../../shell/widgets/toast.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { MobileImage } from '../../toolkit/image.ts'
import { MobileIntegerField } from '../../toolkit/integer-field.ts'
import { ColumnPanel, Panel } from '../../toolkit/panel.ts'
import { RadioButton, RadioGroup } from '../../toolkit/radio-button.ts'

/** How the party has confirmed the order: by a code, or by pictures, which wait on the phone for the network. */
export interface Proof {
  files: PurchaseOrderConfirmationFileDetails[]
  pictures: CustomerImageMap[]
}

/** Takes a picture, and offers places for more. */
class Pictures extends ColumnPanel {
  readonly #choosers = new Set<CameraChooserWidget>()
  readonly #more = new MobileImage('resources/images/add.png', 'Another picture', () => this.#another())

  constructor() {
    super('order-pictures')
    this.add(this.#more)
    this.#another()
  }

  get paths(): string[] {
    return [...this.#choosers].flatMap(chooser => chooser.chosenImagePath ?? [])
  }

  #another(): void {
    const place = new Panel()
    const chooser = new CameraChooserWidget('HORIZONTAL', place)
    if (this.#choosers.size)
      chooser.add(
        new MobileImage('resources/images/delete.png', 'Remove the picture', () => {
          this.#choosers.delete(chooser)
          this.remove(place)
        }),
      )
    this.#choosers.add(chooser)
    this.insert(place.add(chooser), this.children.length - 1)
  }
}

/** Where the party confirms the order: by a code that the server sends to it, or by pictures. */
export class ProofPanel extends ColumnPanel {
  readonly #orderId: string
  readonly #call: CallManagerData
  readonly #code = new MobileIntegerField()
  readonly #pictures = new Pictures()
  readonly #image = new RadioButton('', 'IMAGE UPLOAD')
  #sent: UserSmsManagerData | undefined

  constructor(orderId: string, call: CallManagerData) {
    super('order-proof')
    this.#orderId = orderId
    this.#call = call
    this.#code.setFieldPlaceholder('Enter OTP')
    const send = new MobileButton('Send OTP', async () => {
      const options = { remote: true, action: true } as const
      const reply = await request('FMCG', 'PURCHASE_ORDER_SEND_OTP', { CALL_DETAILS: call }, options)
      this.#sent = reply.output(UserSmsManagerData, 'USER_SMS_MANAGER_DATA') ?? this.#sent
      if (reply.ok) showToast('The code is on its way.', 3000)
    })
    const byCode = new ColumnPanel().add(send, this.#code)
    const kinds = new RadioGroup()
    const otp = new RadioButton('', 'OTP')
    const showKind = (): void => {
      byCode.show(otp.checked)
      this.#pictures.show(this.#image.checked)
    }
    for (const kind of [otp, this.#image]) {
      kinds.addRadioButton(kind)
      kind.on('value', showKind)
    }
    this.#image.setRadioButtonValue(true)
    showKind()
    this.add(kinds, byCode, this.#pictures)
  }

  /** Undefined while the proof is missing; the user has been told. A code that is right needs no pictures. */
  read(): Proof | undefined {
    const typed = this.#code.getValue()
    if (typed !== null && this.#sent?.id === BigInt(typed))
      return { files: [this.#confirmation('OTP').with({ otp: String(typed) })], pictures: [] }
    const pictures = this.#pictures.paths.map(localFilePath =>
      new CustomerImageMap().with({
        id: newBigIntegerRecordId(),
        ownerid: this.#orderId,
        ownerType: 'Purchase Order',
        imageTo: newRecordIdText(),
        localFilePath,
        startDate: new Date(),
        endDate: getOpenEndDate(),
        createdBy: getLoggedInEmployee().employeeCode,
      }),
    )
    if (!pictures.length)
      return void showAlert(this.#image.checked ? 'Please upload atleast one image' : 'Please Enter Given OTP.')
    const filePath = `${getTenantId()}/CustomerImages/`
    const files = pictures.map(({ imageTo, ownerid }) =>
      this.#confirmation('IMAGE').with({ filePath, fileName: `${imageTo}${ownerid}.jpg` }),
    )
    return { files, pictures }
  }

  #confirmation(fileType: 'OTP' | 'IMAGE'): PurchaseOrderConfirmationFileDetails {
    return new PurchaseOrderConfirmationFileDetails().with({
      fileId: newPrefixedRecordId('FILE-'),
      orderId: this.#orderId,
      eventId: this.#call.eventId,
      orderDate: this.#call.startDate,
      partyType: 'RETAILER',
      partyCode: this.#call.partyCode,
      accountManagerCode: currentAccountManager.accountManagerCode,
      fileType,
      createdOn: new Date(),
      createdBy: getLoggedInEmployee().employeeCode,
    })
  }
}

/** Asks for the party's confirmation. Undefined when the user cancels. */
export const askProof = (orderId: string, call: CallManagerData): Promise<Proof | undefined> =>
  asking('ORDER COMFIRMATION', (dialog, answer) => {
    dialog.el.classList.add('order-dialog')
    const proof = new ProofPanel(orderId, call)
    const save = new MobileButton('Save Order', () => {
      const given = proof.read()
      if (given) answer(given)
    })
    dialog.add(proof, save)
  })
