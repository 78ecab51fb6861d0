import { brands, priceFor, products } from './data/products.ts'

export const productsOf = (division: string): typeof products =>
  products.filter(({ brand }) => brands.find(({ code }) => code === brand)?.division === division)

/** What the firm has delivered to the stockist by now in a month: the same for everyone who asks. */
export function primaryInvoices(stockist: string, division: string, month: Date) {
  const seed = [...stockist].reduce((sum, letter) => sum + letter.charCodeAt(0), month.getMonth())
  return [4, 13, 23].flatMap((day, n) => {
    const date = new Date(month.getFullYear(), month.getMonth(), day + (seed % 3))
    if (date > new Date()) return []
    const lines = productsOf(division).flatMap((product, i) => {
      if ((i + n + seed) % 3) return []
      const quantity = 20 + ((i * 7 + seed + n * 3) % 6) * 10
      const price = priceFor('STDIS', product)
      return [{ product, quantity, price, value: price.times(quantity) }]
    })
    const number = `${stockist}/${date.getFullYear() % 100}${String(date.getMonth() + 1).padStart(2, '0')}${n + 1}`
    return lines.length ? [{ number, date, lines }] : []
  })
}
