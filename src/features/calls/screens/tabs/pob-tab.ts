import { callRow } from '../../../../business/visits/call-state.ts'
import { getToday } from '../../../../framework/days.ts'
import { BrandDetailsData, PersonalOrderBookingData } from '../../../../records/call-products.ts'
import { ProductQuantityRow } from '../../../../shell/widgets/quantity-row.ts'
import type { AnyWidget } from '../../../../toolkit/panel.ts'
import type { TabEntries } from '../call-tab.ts'
import { ListTab } from './list-tab.ts'

/** What the party orders from the representative. */
export class PobTab extends ListTab<BrandDetailsData, number> {
  override readonly followsBrands = true
  protected readonly service: string = 'LOAD_POB_SERVICE'

  constructor() {
    super({ rows: BrandDetailsData, code: 'productCode', name: 'productname', empty: 'No Active Product' })
  }

  getPobBookings(): PersonalOrderBookingData[] {
    const { call } = this
    return this.list.entries().map(([{ productCode }, quantity]) =>
      callRow(new PersonalOrderBookingData(), call, {
        productCode,
        quantity,
        eventId: call.eventId,
        employeeCode: call.attendeeCode,
        date: getToday(),
        requestorType: 'Customer',
        requestorId: call.partyCode,
      }),
    )
  }

  override entries(): TabEntries {
    return { orders: this.offersNothing ? undefined : this.getPobBookings() }
  }

  protected stored({ quantity }: BrandDetailsData): number | undefined {
    return quantity
  }

  protected row(product: BrandDetailsData, value: number | undefined, entered: (quantity?: number) => void): AnyWidget {
    return new ProductQuantityRow(this.nameOf(product), {
      id: product.productCode,
      value,
      placeholder: 'Quantity',
      enabled: !this.locked,
      signed: true,
      entered,
    })
  }
}
