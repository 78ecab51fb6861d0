import { formatDate } from '../../src/framework/dates.ts'
import { daysBetween } from '../../src/framework/days.ts'
import { Decimal } from '../../src/framework/decimal.ts'
import type { Area } from '../data.ts'
import { chemists, dealers, stockists } from './parties.ts'
import { people } from './people.ts'
import { place, workdays } from './places.ts'
import { priceFor, products } from './products.ts'
import { attendeeRow, eventRow } from './visits.ts'

/** The orders that somebody took on a day: one from a chemist or two from dealers. */
function ordersOf(person: (typeof people)[number], day: Date, n: number) {
  const inTrade = person.role === 'TSR'
  const own = inTrade ? dealers : chemists.filter(({ territory }) => territory === person.territory)
  return (inTrade ? [0, 1] : [0]).flatMap(k => {
    const party = own[(n * 2 + k) % own.length]
    const supplier = stockists.find(({ area }) => area.slice(0, 3) === party?.area.slice(0, 3))
    if (!party || !supplier) return []
    const id = `OD-${formatDate(day, 'yyyyMMdd')}${person.code}-${k + 1}`
    const items = [0, 4, 9].slice(0, 2 + (n % 2)).flatMap((step, i) => {
      const product = products[(n * 3 + k + step) % products.length]
      if (!product) return []
      const quantity = 10 + ((n + i) % 4) * 5
      const price = priceFor(inTrade ? 'CTRET' : 'CTPHA', product)
      const value = price.times(quantity).round(2)
      const tax = value.times(Decimal.from(product.tax)).over(100, 2)
      return [{ product, quantity, price, value, tax }]
    })
    // Orders have numbers, as those that phones take.
    const number = `${formatDate(day, 'yyMMdd')}${person.code.slice(1)}${k + 1}`
    return [{ id, number, person, day, party, supplier, items }]
  })
}

type Order = ReturnType<typeof ordersOf>[number]

/** How far an order has come: approved after three days, then invoiced, and delivered within two weeks. */
function progress({ number, day }: Order, today: Date) {
  const days = daysBetween(today, day)
  const isSent = days > 5
  return {
    orderStatus: days > 3 ? 'ORDER_STATUS1' : 'ORDER_STATUS0',
    invoiceNumber: isSent ? `SI-${number}` : undefined,
    invoiceStatus: isSent ? 'Invoiced' : undefined,
    deliveryStatus: isSent ? (days > 13 ? 'Delivered' : 'On the way') : undefined,
  }
}

const sum = (items: Order['items'], of: 'value' | 'tax'): Decimal => Decimal.sum(items.map(item => item[of]))

export const rows: Area = (today, isNew) => {
  const days = isNew ? [...workdays(today, -1), ...workdays(today, 0)].filter(day => day < today) : []
  const takers = people.filter(({ role }) => role !== 'ABM')
  const orders = days.flatMap((day, n) => takers.flatMap(person => ordersOf(person, day, n)))
  return {
    cm_event: orders.map(({ id, person, day, party }) => ({
      ...eventRow(id, person, day, 'Chemist', party),
      title: 'Meet Retailer',
      eventType: 'ORDER',
      latitude: place(party.area, party.n).latitude,
      longitude: place(party.area, party.n).longitude,
      reminder: 'met',
      createdOn: day,
    })),
    cm_event_attendees: orders.map(({ id, person, day }) => ({ ...attendeeRow(id, person, day), createdOn: day })),
    sfa_purchase_order_master: orders.map(({ items, ...order }) => ({
      orderId: order.number,
      eventId: order.id,
      orderDate: order.day,
      partyType: order.person.role === 'TSR' ? 'RETAILER' : 'DEALER',
      partyCode: order.party.code,
      dealerCode: order.supplier.code,
      contactpersoncode: `CP-${order.party.code}`,
      accountManagerCode: order.person.territory,
      orderValue: sum(items, 'value'),
      totalTaxValue: sum(items, 'tax'),
      totalOrderValue: sum(items, 'value').plus(sum(items, 'tax')),
      totalQuantity: items.reduce((total, item) => total + item.quantity, 0),
      ...progress({ ...order, items }, today),
      createdOn: order.day,
    })),
    sfa_purchase_order_item: orders.flatMap(({ number, day, items }) =>
      items.map(({ product, quantity, price, value, tax }, i) => ({
        itemId: `${number}-${i + 1}`,
        orderId: number,
        productCode: product.code,
        productName: product.name,
        quantity,
        // One in ten is free from twenty pieces on.
        ...(quantity >= 20 && { freeProductCode: product.code, freeQuantity: Math.floor(quantity / 10) }),
        price,
        orderValue: value,
        taxPercentage: product.tax,
        taxValue: tax,
        netValue: value.plus(tax),
        createdOn: day,
      })),
    ),
  }
}
