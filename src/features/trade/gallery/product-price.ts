import { ProductPriceInfoPanel } from '../screens/product-price-panel.ts'

function price() {
  const panel = new ProductPriceInfoPanel()
  panel.setProductPriceName('Corvelin 40')
  panel.setProductPriceValues('112.00', '89.60')
  panel.setProductPriceValidity('01-Jan-2025 - 31-Dec-2025')
  return panel
}

export default () => ({ 'Price line': price() })
