import { worksOffline } from '../../framework/client-manager.ts'
import type { FrameworkContext } from '../../framework/context.ts'
import { whileBusy } from '../../framework/execute.ts'
import { record, text } from '../../framework/record.ts'
import type { Position } from '../../platform/index.ts'
import { ifPrecise, positionTexts } from '../../platform/places.ts'
import type { Customer, CustomerImageMap } from '../../records/customers.ts'
import type { DealerDetail } from '../../records/dealers.ts'
import type { HospitalMasterData } from '../../records/hospitals.ts'
import { findPosition } from '../../shell/phone.ts'
import { sendPictures } from '../../shell/pictures.ts'
import { request } from '../../shell/request.ts'
import type { FieldCheck } from '../../shell/widgets/field-checks.ts'
import { rowTexts } from '../../shell/widgets/rows.ts'
import { MasterScreen, type MasterSection } from '../parties/master-screen.ts'
import { newPicture } from './new-picture.ts'
import { sendPicture } from './send-picture.ts'

/** The pictures that were taken and aren't saved yet. */
class PictureEntry extends record('picture-entry', { photo: text, visitingCard: text }) {}

interface PartyPictures<R> {
  kind: 'Customer' | 'Dealer' | 'Hospital'
  party: R & { latitude: string | undefined; longitude: string | undefined }
  code: string | undefined
  lines: (string | undefined)[]
  /** Each picture: its label, what it shows, and the key under which it is sent. */
  pictures: Partial<Record<'photo' | 'visitingCard', [label: string, shows: string, key: string]>>
  saved: string
}

/** Adds pictures to a party that the firm knows already. */
class PartyPicturesScreen<R> extends MasterScreen<PictureEntry> {
  readonly #about: PartyPictures<R>
  /** Where the page was opened: perhaps on the way to the party. */
  readonly #opened = findPosition()
  /** Where the last picture was taken. */
  #taken: Promise<Position | undefined> | undefined

  constructor(about: PartyPictures<R>) {
    super({
      pageId: `${about.kind.toUpperCase()}_IMAGE_UPLOAD`,
      title: `${about.kind} Image Upload`,
      entry: PictureEntry,
      saved: about.saved,
      about: about.code,
    })
    this.#about = about
    this.open()
  }

  protected sections(): MasterSection<PictureEntry>[] {
    const { kind, lines, pictures } = this.#about
    const fields = Object.entries(pictures).map(
      ([key, [label]]) =>
        ({ kind: 'picture', key, label, cameraOnly: true }) as MasterSection<PictureEntry>['fields'][0],
    )
    return [
      { title: `${kind} Details`, open: true, facts: rowTexts(...lines), fields: [] },
      { title: `${kind} Image`, open: true, fields },
    ]
  }

  protected override changed(): void {
    const before = this.#taken
    this.#taken = findPosition().then(found => found ?? before)
  }

  protected checks(): FieldCheck<PictureEntry>[] {
    return [['photo', ({ photo, visitingCard }) => !photo && !visitingCard, 'Please take a picture first.']]
  }

  protected async send(entry: PictureEntry): Promise<FrameworkContext | undefined> {
    const { kind, party, code = '', pictures } = this.#about
    const position = ifPrecise(await whileBusy(async () => (await this.#taken) ?? this.#opened))
    if (position?.latitude && position.longitude) Object.assign(party, positionTexts(position))
    const sent: Record<string, CustomerImageMap> = {}
    for (const [name, [, shows, key]] of Object.entries(pictures)) {
      const localFilePath = entry[name as 'photo']
      if (!localFilePath) continue
      const imagePath = worksOffline() ? undefined : await sendPicture(localFilePath, shows + code)
      if (!worksOffline() && !imagePath) return undefined
      sent[key] = newPicture(shows, localFilePath, imagePath)
    }
    const name = kind.toUpperCase()
    const data = { [`${name}_MASTER`]: party, ...sent }
    const answer = await request('FMCG', `${name}_IMAGE_SAVE_SERVICE`, data, { saving: this.saving })
    if (answer.ok && worksOffline()) sendPictures()
    return answer
  }
}

export class CustomerImageUploadScreen extends PartyPicturesScreen<Customer> {
  constructor(party: Customer) {
    super({
      kind: 'Customer',
      party,
      code: party.customerCode,
      lines: [party.customerName, party.locationName, party.phone],
      pictures: {
        photo: ['Customer Image', 'Customer', 'CUSTOMER_IMAGES'],
        visitingCard: ['Visiting Card', 'VisitingCard', 'CUSTOMER_IMAGES1'],
      },
      saved: 'Customer image uploaded successfully.',
    })
  }
}

export class DealerImageUploadScreen extends PartyPicturesScreen<DealerDetail> {
  constructor(party: DealerDetail) {
    super({
      kind: 'Dealer',
      party,
      code: party.dealerCode,
      lines: [party.dealerName, party.locationName, party.phone],
      pictures: { photo: ['Dealer Image', 'Dealer', 'DEALER_IMAGES'] },
      saved: 'Dealer image uploaded successfully.',
    })
  }
}

export class HospitalImageUploadScreen extends PartyPicturesScreen<HospitalMasterData> {
  constructor(party: HospitalMasterData) {
    super({
      kind: 'Hospital',
      party,
      code: party.hospitalId,
      lines: [party.hospitalName, party.locationName, party.pincode],
      pictures: { photo: ['Hospital Image', 'Hospital', 'CUSTOMER_IMAGES'] },
      saved: 'hospital image uploaded successfully.',
    })
  }
}
