import { insertNew } from '../../../business/rows/stamped-rows.ts'
import { date, integer, record, text } from '../../../framework/record.ts'
import type { Services } from '../../../framework/services.ts'
import { SimpleAppDatas } from '../../../records/files.ts'
import { memberOf } from '../../../shell/team.ts'
import { type FieldCheck, missing } from '../../../shell/widgets/field-checks.ts'

/** What a doctor's part in a brand programme has come to. */
export class BrandProgrammeEntry extends record('brand-programme-entry', {
  metDate: date,
  pharmacies: integer,
  prescriptions: integer,
  engaged: text,
}) {}

export const brandProgrammeChecks = (now = new Date()): FieldCheck<BrandProgrammeEntry>[] => [
  missing('metDate', 'Please select Dr Met Date'),
  ['metDate', ({ metDate = now }) => metDate > now, 'Please select current date /past date'],
  ['pharmacies', ({ pharmacies = 0 }) => pharmacies > 99, 'More than 2 digits not allowed in no.of pharmacies'],
  missing('prescriptions', 'Please enter No.of prescriptions generated'),
  [
    'prescriptions',
    ({ prescriptions = 0 }) => prescriptions > 999,
    'More than 3 digits not allowed in  prescriptions generated ',
  ],
]

export const brandProgrammeServices: Services = {
  async SAVE_BRAND_PROGRAMME(context, db) {
    const figures = context.input(SimpleAppDatas, 'SIMPLE_APP_DATA')
    if (!figures?.customercode) return context.refuse('The request names no doctor.')
    const { accountManagerCode } = await memberOf(context, db)
    await db.write([insertNew('sfa_simple_app_datas', figures.with({ accountManagerCode }), context)])
  },
}
