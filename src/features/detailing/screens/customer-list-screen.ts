import { is } from '../../../framework/text.ts'
import type { DetailingContent } from '../../../records/detailing.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { EDetailingPlayerScreen } from './player.ts'

/** The pictures of the division's brands, outside of a call. */
export class EDetailingCustomerListScreen extends EDetailingPlayerScreen {
  constructor() {
    super({ title: 'E-Detailing', division: getLoggedInEmployee().divisionID })
  }

  protected override selectContents(contents: DetailingContent[]): DetailingContent[] {
    return contents.filter(({ mimeType }) => is(mimeType, 'image'))
  }
}
