import { DealerDetail } from '../../../records/dealers.ts'
import { Product } from '../../../records/products.ts'
import { currentAccountManager } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { FavouriteProductScreen } from './favourite-product-screen.ts'

const module = 'CHEMIST_FAVORATE'

/** Lets the user choose the products that stand first when the dealer orders. */
export async function openFavourites(dealerCode: string | undefined): Promise<void> {
  const data = { SELECTED_DETALER: new DealerDetail().with({ dealerCode }) }
  const answer = await request(module, 'GET_PRODUCT_DETAILS', data, { action: true })
  if (!answer.ok) return
  const save = async (changed: readonly Product[]): Promise<void> => {
    const saved = await request(
      module,
      'SAVE_DEALER_FAVOURITE_PRODUCT_DETAILS',
      { ...data, ACM_DETAILS: currentAccountManager },
      {
        action: true,
        saving: `FAVOURITES ${dealerCode}`,
        lists: { SELECTED_DEALER_FAVOURITE_PRODUCT_DETAILS_INPUT_LIST: changed },
      },
    )
    if (saved.ok) showToast('Favourite products saved.', 2000)
  }
  pageNavigator.openPage(new FavouriteProductScreen(answer.list(Product, 'QUERY_DATA_LIST'), save))
}
