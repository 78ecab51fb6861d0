import { is } from '../../../framework/text.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import type { DetailingContent } from '../../../records/detailing.ts'
import { ContentTrp } from '../../../records/detailing.ts'
import { parameters } from '../../../shell/parameters.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { ComposeMailScreen } from './compose-mail-screen.ts'

/** What the firm lets its people send of a brand; undefined when it has no such setting. */
export function sharedKinds(): { documents: boolean; videos: boolean } | undefined {
  const { value, dataType } = parameters.getSystemParameter('EDETAILING', 'EDETAILING_SHARE', 'REQUIRED') ?? {}
  if (!value || !dataType) return undefined
  return { documents: is(value, 'document-true'), videos: is(dataType, 'video-true') }
}

/** Opens a mail about the shown content, when its brand has what may be sent. */
export function shareContent(
  call: CallManagerData,
  { contentID, detailingCode, mimeType }: DetailingContent,
  brand: { pages: readonly DetailingContent[]; videos: readonly DetailingContent[] },
): void {
  const { documents, videos } = sharedKinds() ?? {}
  const hasDocuments = brand.pages.some(page => is(page.mimeType, 'pdf'))
  if (!(documents && (videos || hasDocuments)) && !(videos && brand.videos.length)) {
    showToast(' Share Files are not available ', 1200)
    return
  }
  const shown = { contentID, detailingCode, contentType: mimeType, customerCode: call.partyCode, eventId: call.eventId }
  pageNavigator.openPage(new ComposeMailScreen(call, new ContentTrp().with(shown)))
}
