import '../../../business/figures/figures.css'
import { LocationTaggingScreen } from '../../../business/parties/location-tagging.ts'
import { Customer } from '../../../records/customers.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { StockistMasterData } from '../../../records/stockists.ts'
import { request } from '../../../shell/request.ts'

export class CustomerLocationTaggingScreen extends LocationTaggingScreen<Customer> {
  constructor() {
    super({
      pageId: 'CUSTOMER_LOCATION_REPORT_SCREEN',
      title: 'Customer Location Tagging',
      search: 'Customer Name',
      record: Customer,
      service: 'CUSTOMER_LOCATION_SERVICE',
      key: 'customerCode',
      lines: ({ customerName, speciality, locationName }) => [customerName, speciality, locationName],
      save: (customer, options) => request('REPORT', 'SAVE_CUSTOMER_LOCATION', { CUSTOMER_DATA: customer }, options),
    })
  }
}

export class RetailerLocationTaggingScreen extends LocationTaggingScreen<DealerDetail> {
  constructor() {
    super({
      pageId: 'CUSTOMER_LOCATION_REPORT_SCREEN',
      title: 'Retailer Location Tagging',
      search: 'Retailer Name',
      record: DealerDetail,
      service: 'RETAILER_LOCATION_SERVICE',
      key: 'dealerCode',
      lines: ({ dealerName, dealerType, locationName }) => [dealerName, dealerType, locationName],
      save: (dealer, options) => request('REPORT', 'REPORT_SAVE_RETAILER_LOCATION', { RETAILER_DATA: dealer }, options),
      remote: 'SAVE_RETAILER_LOCATION',
    })
  }
}

export class StockistLocationReportScreen extends LocationTaggingScreen<StockistMasterData> {
  constructor() {
    super({
      pageId: 'STOCKIST LOCATION_REPORT_SCREEN',
      title: 'Stockist Location Tagging',
      search: 'Stockist Name',
      record: StockistMasterData,
      service: 'STOCKIST_LOCATION_SERVICE',
      key: 'stockistCode',
      lines: ({ stockistName, locationName }) => [stockistName, locationName],
      save: (stockist, options) =>
        request('REPORT', 'REPORT_SAVE_STOCKIST_LOCATION', { LOCATION_OF_STOCKIST: stockist }, options),
      remote: 'SAVE_STOCKIST_LOCATION',
    })
  }
}
