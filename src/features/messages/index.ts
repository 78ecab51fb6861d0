import type { Broadcasting } from '../../records/messages.ts'
import type { Feature } from '../../shell/features.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'

const loadList = () => import('./screens/download-file-list-screen.ts')

export const feature: Feature = {
  screens: { '0F390989*': async () => new (await loadList()).DownloadFileListScreen() },
}

/** For other features: shows the firm's messages, a single one at once. */
export async function openBroadcasts(broadcasts: readonly Broadcasting[]): Promise<void> {
  const [first] = broadcasts
  const page =
    first && broadcasts.length === 1
      ? new (await import('./screens/broadcast-screen.ts')).BroadcastScreen(first)
      : new (await loadList()).DownloadFileListScreen(broadcasts)
  pageNavigator.openPage(page)
}
