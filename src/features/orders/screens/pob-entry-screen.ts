import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { integer, record, text } from '../../../framework/record.ts'
import { PersonalOrderBookingData } from '../../../records/call-products.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import { askingUser } from '../../../shell/login-session.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { forgetSave, request } from '../../../shell/request.ts'
import { type FieldCheck, missing } from '../../../shell/widgets/field-checks.ts'

/** An order that a chemist has given in passing. */
class PobEntry extends record('pob-entry', { chemistName: text, units: integer, photo: text }) {}

const pobChecks: FieldCheck<PobEntry>[] = [
  missing('chemistName', 'Please enter Chemist Name'),
  missing('units', 'Please enter Number Of Units'),
  ['units', ({ units = 0 }) => units <= 0, 'Please enter Number Of Units'],
]

/** Takes an order of a chemist, with a photo of it. */
export class PobEntryScreen extends MasterScreen<PobEntry> {
  /** The chemist whose order was tried last, or was found unsaved as the page opened. */
  #lastChemist: string | undefined

  constructor() {
    super({ pageId: 'POB', title: 'POB', entry: PobEntry, saved: 'POB saved successfully.', clearFirst: true })
    this.open()
  }

  protected sections(): MasterSection<PobEntry>[] {
    return [
      {
        fields: [
          { kind: 'text', key: 'chemistName', hint: 'Chemist Name' },
          { kind: 'number', key: 'units', hint: 'Number Of Units' },
          { kind: 'picture', key: 'photo', label: 'Photo' },
        ],
      },
    ]
  }

  protected checks(): FieldCheck<PobEntry>[] {
    return pobChecks
  }

  protected override fill(entry: PobEntry): void {
    this.#lastChemist = entry.chemistName
    super.fill(entry)
  }

  override clearForm(): void {
    forgetSave(this.#savingOf(this.read()))
    super.clearForm()
  }

  /** Each chemist's order is a save of its own, also one that is typed over another whose answer got lost. */
  #savingOf({ chemistName }: PobEntry): string {
    return `${this.saving} ${chemistName}`
  }

  protected async send(entry: PobEntry): Promise<FrameworkContext> {
    const { chemistName, units, photo } = entry
    const data = {
      USER: askingUser(),
      POB_DATA: new PersonalOrderBookingData().with({ quantity: units, remarks: chemistName }),
      DEALER_IMAGE_DETAILS: photo ? new CustomerImageMap().with({ localFilePath: photo }) : undefined,
    }
    // Where the answer got lost, changed units correct the same order. Once another chemist was entered in between, they are the
    // next one, which the user can save after all.
    const isCorrection = chemistName === this.#lastChemist
    this.#lastChemist = chemistName
    const options = { saving: this.#savingOf(entry), countsByItself: isCorrection }
    const answer = await request('POB', 'POB_ENTRY_SAVE_SERVICE', data, options)
    if (answer.ok) void sendPictures()
    return answer
  }
}
