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
  /** Whose order was tried last, or found again: changed units correct it. Entered anew later, they are the next order. */
  #tried: string | undefined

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
    this.#tried = entry.chemistName
    super.fill(entry)
  }

  override clearForm(): void {
    forgetSave(this.#savingOf(this.read()))
    super.clearForm()
  }

  /** Another chemist's order, typed over one whose answer got lost, is a save of its own. */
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
    const options = { saving: this.#savingOf(entry), countsByItself: chemistName === this.#tried }
    this.#tried = chemistName
    const answer = await request('POB', 'POB_ENTRY_SAVE_SERVICE', data, options)
    if (answer.ok) void sendPictures()
    return answer
  }
}
