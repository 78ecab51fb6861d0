import { divisionBrands } from '../../../business/products/division-brands.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { Services } from '../../../framework/services.ts'
import { type Sql, sql, validOn } from '../../../framework/sql.ts'
import { MoleculeData } from '../../../records/brands.ts'
import { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { DetailingContent, DetailingIconExt } from '../../../records/detailing.ts'
import { addParameters, parametersOf, type SystemParameters } from '../../../shell/parameters.ts'
import { withOtherDivisions } from '../../../shell/team.ts'

export const hasNewPlayer = (parameters: SystemParameters): boolean =>
  parameters.isOn('CALL_MANAGER_SCREEN', 'E-DETAILING_NEW_SCREEN', 'REQUIRED')

/** For whom presentations are chosen. */
interface Audience {
  call: CallManagerData
  /** Whose brands can be shown. */
  divisions: readonly (string | undefined)[]
  day: Date
  /** The doctor's, as far as it is known. */
  speciality: string | undefined
  /** The brands that are ticked in the call. */
  promoted: string[]
  newPlayer: boolean
}

async function audienceOf(context: FrameworkContext, db: Database, parameters: SystemParameters): Promise<Audience> {
  const call = context.input(CallManagerData, 'ICON_FILEPATH_INPUT') ?? new CallManagerData()
  const speciality = await db.first(
    ListValue,
    sql`select specialitycode as code from sfa_customer where customercode = ${call.partyCode}`,
  )
  if (speciality?.code) context.addOutputData('SPECIALITY_CODE', speciality)
  return {
    call,
    divisions: await withOtherDivisions(context, db, call.divisionCode),
    day: call.startDate ?? new Date(),
    speciality: speciality?.code ?? call.specialityCode,
    promoted: context.inputList(DetailingCalllog, 'POB_SELECTED_LIST').flatMap(({ detailCode }) => detailCode ?? []),
    newPlayer: hasNewPlayer(parameters),
  }
}

// Which icons a strip has: conditions on an icon and its detailing.

const isValid = ({ day }: Audience): Sql => sql`${validOn('icon', day)} and ${validOn('detailing', day)}`

/** Meant for the doctor's speciality, or for all. */
const isOpen = ({ speciality }: Audience): Sql =>
  speciality ? sql`ifnull(nullif(detailing.specialitycode, ''), ${speciality}) = ${speciality}` : sql`true`

const greetsAll = ({ day }: Audience): Sql => sql`detailing.detailingcode = 'WEL001' and ${validOn('icon', day)}`
const isWelcome = (to: Audience): Sql => sql`${greetsAll(to)} and ${isOpen(to)}`

/** Maps outlive their brands. */
const ofDivision = ({ call, divisions }: Audience): Sql =>
  call.divisionCode
    ? sql`icon.detailingcode in (select bundlecode from sfa_product_bundle
        where bundlecode in (${divisionBrands(divisions)}))`
    : sql`true`

const everything = (to: Audience): Sql => sql`${isValid(to)} and ${isOpen(to)} and ${ofDivision(to)}`

const inFocus = (to: Audience): Sql => sql`${isValid(to)} and ${ofDivision(to)}
  and detailing.defaultpromotiontype = 'true' and detailing.specialitycode = ${to.speciality}`

const isPromoted = (to: Audience): Sql =>
  sql`icon.detailingcode in (${to.promoted}) and ${validOn('icon', to.day)} and ${isOpen(to)}`

const ofPromoted = (to: Audience): Sql => sql`${isPromoted(to)} ${to.newPlayer ? sql`or ${isWelcome(to)}` : sql``}`

/** By the categories that the user chooses from. */
const strips: Record<string, (to: Audience) => Sql> = {
  'speciality wise': to => sql`${isWelcome(to)} or ${isValid(to)} and ${ofDivision(to)}
    and ${to.speciality ? sql`detailing.specialitycode = ${to.speciality}` : sql`true`}`,
  'customer brand': to => sql`${isWelcome(to)} or icon.detailingcode in (
    select map.brandcode from sfa_customer_brand_mapping_data map
    where map.customercode = ${to.call.partyCode} and ${validOn('map', to.day)})`,
  'focused brand': to => sql`${isWelcome(to)} or ${inFocus(to)}`,
  'selected brand': to => sql`${isPromoted(to)} and (${inFocus(to)}) is not true
    ${to.newPlayer ? sql`or ${greetsAll(to)}` : sql``}`,
}

/** Answers the icons of one strip, in the order of the presentation. */
const answerIcons =
  (stripOf: (context: FrameworkContext) => (to: Audience) => Sql) =>
  async (context: FrameworkContext, db: Database): Promise<void> => {
    const parameters = await parametersOf(db)
    const to = await audienceOf(context, db, parameters)
    addParameters(context, parameters, {
      EDETAILING_TIMER_SYS_PARAM: ['EDETAILING', 'EDETAILING_TIMER', 'EDETAILING_TIMER_AUTO_CLOSURE'],
    })
    const icons = await db.select(
      DetailingIconExt,
      sql`
      select icon.id, icon.resolution, icon.detailingicon, icon.filename, icon.filepath, icon.localfilepath,
        icon.detailingcode, icon.detailingid, detailing.detailinglabel, detailing.detailingname,
        detailing.defaultpromotiontype, detailing.orderby
      from sfa_detailing_icon icon join sfa_detailing detailing on detailing.id = icon.detailingid
      where ${stripOf(context)(to)} order by cast(detailing.orderby as integer), icon.detailingcode desc`,
    )
    context.addOutputListData('ICON_FILEPATH_LIST', icons)
  }

const ofMolecule =
  (code: string | undefined) =>
  (to: Audience): Sql =>
    sql`${isValid(to)} and icon.detailingcode in (select bundlecode from sfa_product_bundle where moleculecode = ${code})`

export const iconServices: Services = {
  'RETRIVE_ICON_FILEPATH_SERVICE*': answerIcons(() => everything),
  'NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE*': answerIcons(context => {
    const category = context.input(DetailingContent, 'CATEGORY_BASED_ON_PROMOTE_BRAND')?.description ?? ''
    return strips[category.toLowerCase()] ?? everything
  }),
  'POB_LIST_BASED_RETRIVE_ICON_FILEPATH_SERVICE*': answerIcons(() => ofPromoted),
}

/** Nothing in this client asks for it. */
export const iconsForOtherCallers: Services = {
  'NEW_DETAILING_POB_LIST_BASED_RETRIVE_ICON_FILEPATH_SERVICE*': answerIcons(() => ofPromoted),
}

/** Module "FMCG": what can be shown to a party of the trade. */
export const tradeIcons: Services = {
  'RETRIVE_ICON_FILEPATH_SERVICE*': answerIcons(context =>
    ofMolecule(context.input(MoleculeData, 'CATEGORY_DETAILS')?.moleculeCode),
  ),
}
