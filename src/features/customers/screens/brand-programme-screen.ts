import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { SimpleAppDatas } from '../../../records/files.ts'
import { request } from '../../../shell/request.ts'
import { uploadGroups } from '../../../shell/upload.ts'
import type { FieldCheck } from '../../../shell/widgets/field-checks.ts'
import { BrandProgrammeEntry } from '../entries.ts'
import { brandProgrammeChecks } from '../programme.ts'

/** What came of a client's brand programme at one doctor. */
export class BrandProgrammeScreen extends MasterScreen<BrandProgrammeEntry> {
  readonly #customerCode: string | undefined

  constructor(customerCode: string | undefined) {
    super({
      pageId: 'Simple App',
      title: 'Velmizor CV',
      entry: BrandProgrammeEntry,
      saved: 'Saved successfully.',
      about: customerCode,
      clearFirst: true,
    })
    this.#customerCode = customerCode
    this.open()
  }

  protected sections(): MasterSection<BrandProgrammeEntry>[] {
    return [
      {
        fields: [
          { kind: 'date', key: 'metDate', label: 'Dr Met Date *' },
          { kind: 'number', key: 'pharmacies', label: 'No.of Pharmacies Velmizor-CV made available', hint: 'How many' },
          { kind: 'number', key: 'prescriptions', label: 'No.of Prescriptions Generated*', hint: 'How many' },
          { kind: 'choice', key: 'engaged', label: 'Velmizor-CV engagement Dr', shows: 'description', keeps: 'code' },
        ],
      },
    ]
  }

  protected override fresh(): BrandProgrammeEntry {
    return new BrandProgrammeEntry().with({ engaged: 'No' })
  }

  protected checks(): FieldCheck<BrandProgrammeEntry>[] {
    return brandProgrammeChecks()
  }

  protected override opened(): undefined {
    const answers = ['YES', 'No'].map(code => new ListValue().with({ code, description: code }))
    this.offer('engaged', answers)
  }

  protected async send({
    metDate,
    pharmacies,
    prescriptions,
    engaged,
  }: BrandProgrammeEntry): Promise<FrameworkContext> {
    const figures = new SimpleAppDatas().with({
      customercode: this.#customerCode,
      date: metDate,
      secondarysales: pharmacies,
      prescriptions,
      prescribres: engaged === 'YES' ? 1 : 0,
    })
    const data = { SIMPLE_APP_DATA: figures }
    const options = { saving: this.saving, countsByItself: true }
    const answer = await request('CUSTOMER_PROGRAMME', 'SAVE_BRAND_PROGRAMME', data, options)
    if (answer.ok) void uploadGroups()
    return answer
  }
}
