import { tell } from '../../toolkit/message-box.ts'
import { phone } from '../phone.ts'
import { countUnsent } from './clear-data.ts'

const told = 'DELETION_TOLD'

/** Browsers may delete what a page has stored. Says so once, when entries would be lost with it. */
export async function warnOfDeletion(): Promise<void> {
  if ((await phone.keepsData) || (await phone.store.get(told)) || !(await countUnsent())) return
  await phone.store.set(told, 'true')
  await tell(
    'Some entries have not been sent yet, and this browser may delete them when the app is not opened for a week. ' +
      'Please synchronize soon. Then add the app to the home screen ("Share" or the browser\'s menu), and open it from there.',
    'WARNING',
  )
}
