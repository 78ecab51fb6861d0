import { insertRow } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { newNumericId } from '../../../framework/ids.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { type Sql, sql, validOn } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { ContentTrp, DetailingContent, DetailingIconExt } from '../../../records/detailing.ts'
import { listValues } from '../../../shell/list-values.ts'
import { parametersOf } from '../../../shell/parameters.ts'
import { hasNewPlayer } from './icons.ts'

/** Answers the pages and the videos of the chosen icon. */
async function loadContents(context: FrameworkContext, db: Database): Promise<void> {
  const { detailingId, detailingLabel } = context.input(DetailingIconExt, 'CONTENT_FILEPATH_INPUT') ?? {}
  const day = context.input(CallManagerData, 'CALLMANAGER_DATA_EXT')?.startDate ?? new Date()
  const isWelcome = is(detailingLabel, 'welcome') && hasNewPlayer(await parametersOf(db))
  const pages = ['Image', 'image', 'Html', 'pdf', ...(isWelcome ? ['Video'] : [])]
  const contents = (kind: Sql) =>
    db.select(
      DetailingContent,
      sql`select * from sfa_detailing_content content
        where content.detailingid = ${detailingId} and ${validOn('content', day)} and ${kind}
        order by cast(content.displayorder as integer)`,
    )
  context
    .addOutputListData('CONTENT_IMAGE_FILEPATH_LIST', await contents(sql`content.mimetype in (${pages})`))
    .addOutputListData('CONTENT_VIDEO_FILEPATH_LIST', await contents(sql`lower(content.mimetype) = 'video'`))
}

/** How long each page was shown, and whether the doctor liked it; at the event, where the call had none before. */
export function storeViewingTimes(context: FrameworkContext, eventId?: string): Sql[] {
  return context.inputList(ContentTrp, 'CONTENT_TRP_INPUT').map(row => {
    row.id ??= newNumericId()
    row.eventId ??= eventId
    return insertRow('sfa_content_trp', row)
  })
}

const valuesOf =
  (domain: string): Service =>
  async (context, db) => {
    context.addOutputListData('QUERY_DATA_LIST', await listValues(db, domain))
  }

export const contentServices: Services = {
  'RETRIVE_CONTENT_FILEPATH_SERVICE*': loadContents,
  'CONTENT_TRP_SAVE_SERVICE*': async (context, db) => {
    await db.write(storeViewingTimes(context))
  },
  'DETAILING_CATEGORY_TYPE_LIST*': valuesOf('EDETAILING_BRAND_PROMOTION_CATAGORY_LIST'),
}

/** Nothing in this client asks for it. */
export const contentsForOtherCallers: Services = {
  'WELCOME_SCREEN_ONLOAD_SERVICE*': valuesOf('EDETAILING_WELCOME_SCREEN'),
}
