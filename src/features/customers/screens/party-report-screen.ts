import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import {
  CustomerImageUploadScreen,
  DealerImageUploadScreen,
  HospitalImageUploadScreen,
} from '../../../business/pictures/party-picture-screens.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { Customer } from '../../../records/customers.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { HospitalMasterData } from '../../../records/hospitals.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { PageContainer } from '../../../toolkit/page.ts'
import {
  CustomerDetailsScreen,
  CustomerHistoryScreen,
  DealerDetailsScreen,
  HospitalDetailsScreen,
} from './party-details.ts'

/** Parties of one kind to look up. */
interface PartyReport<R extends BusinessData> {
  pageId: string
  title: string
  record: new () => R
  service: string
  /** Stands in the search. */
  hint: string
  /** The first is the name, by which a party is found. */
  lines: (party: R) => [name: string | undefined, ...(string | undefined)[]]
  /** Whose picture the firm has, and where one is added for the others. */
  isPictured: (party: R) => boolean
  camera: new (party: R) => PageContainer
  /** What opens from a party's menu; a tap on the party is "View". */
  pages: Record<string, new (party: R) => PageContainer> & { View: new (party: R) => PageContainer }
}

const join = (...texts: (string | undefined)[]): string => texts.filter(Boolean).join(' · ')

/** All parties of a kind that the phone knows, by name. */
class PartyReportScreen<R extends BusinessData> extends PartyListScreen<R> {
  constructor({ pageId, title, record, service, hint, lines, isPictured, camera, pages }: PartyReport<R>) {
    const open = (Page: new (party: R) => PageContainer) => (party: R) => pageNavigator.openPage(new Page(party))
    super({
      pageId,
      title,
      record,
      load: () => request('FMCG', service),
      empty: 'No data retrieved!',
      search: { hint, text: party => lines(party)[0] },
      card: {
        lines,
        taps: party => ({
          details: open(pages.View),
          menu: Object.fromEntries(Object.entries(pages).map(([name, Page]) => [name, open(Page)])),
          ...(!isPictured(party) && { edit: open(camera) }),
        }),
      },
    })
  }
}

export const newCustomerReport = () =>
  new PartyReportScreen<Customer>({
    pageId: 'CUSTOMER_REPORT',
    title: 'Customer Report',
    record: Customer,
    service: 'CUSTOMER_DETAILS_OFF_LINE',
    hint: 'Customer Name',
    lines: ({ customerName, customerType, speciality, phone, locationName, hospitalAccreditation }) => [
      customerName,
      join(customerType, speciality),
      join(locationName, phone),
      hospitalAccreditation,
    ],
    isPictured: ({ practiceType: photographed }) => Boolean(photographed),
    camera: CustomerImageUploadScreen,
    pages: { View: CustomerDetailsScreen, History: CustomerHistoryScreen },
  })

export const newDealerReport = () =>
  new PartyReportScreen<DealerDetail>({
    pageId: 'DEALER_REPORT',
    title: 'Dealer Report',
    record: DealerDetail,
    service: 'DEALER_DETAILS_OFF_LINE',
    hint: 'Dealer Name',
    lines: ({ dealerName, dealerType, distributorName: contactPerson, locationName, cityName, phone }) => [
      dealerName,
      join(dealerType, contactPerson),
      join(locationName, cityName),
      phone,
    ],
    isPictured: ({ districtCode: photographed }) => Boolean(photographed),
    camera: DealerImageUploadScreen,
    pages: { View: DealerDetailsScreen },
  })

export const newHospitalReport = () =>
  new PartyReportScreen<HospitalMasterData>({
    pageId: 'HOSPITAL_REPORT',
    title: 'Hospital Master',
    record: HospitalMasterData,
    service: 'HOSPITAL_MASTER_REPORT_DETAILS',
    hint: 'Hospital Name',
    lines: ({ hospitalName, locationCode: type, locationName, pincode }) => [
      hospitalName,
      type,
      join(locationName, pincode),
    ],
    isPictured: ({ hospitalImage }) => Boolean(hospitalImage),
    camera: HospitalImageUploadScreen,
    pages: { View: HospitalDetailsScreen },
  })
