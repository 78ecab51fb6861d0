import { ListValue } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { choose } from '../../../shell/widgets/questions.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { type DetailedCall, openPlayer } from '../../detailing/index.ts'

/** Opens the player of the brands' contents, where the firm wants it after a choice of what to show. */
export async function openDetailing(screen: DetailedCall): Promise<void> {
  if (screen.isDetailingOver) return showToast('Your time execeed.', 2000)
  let category: string | undefined
  const byCategory =
    parameters.isOn('CALL_MANAGER_SCREEN', 'E-DETAILING_NEW_SCREEN', 'REQUIRED') &&
    parameters.isOn('DETAILING', 'E-DETAILING_BRAND_PROMOTION_CATEGORY', 'REQUIRED')
  if (byCategory) {
    category = await chooseCategory()
    if (!category) return
    if (is(category, 'selected brand') && !screen.promotedBrands.length)
      return showToast('Please select detailing brand', 1200)
  }
  await openPlayer(screen, category)
}

async function chooseCategory(): Promise<string | undefined> {
  const answer = await request('CALL_MANAGER', 'DETAILING_CATEGORY_TYPE_LIST')
  const categories = answer.list(ListValue, 'QUERY_DATA_LIST')
  const label = ({ dataType, description }: ListValue) => dataType || description
  const [chosen] = (categories.length > 1 ? await choose('E-Detailing', categories, label) : categories) ?? []
  return chosen?.description
}
