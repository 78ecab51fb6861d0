import './party-details.css'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { brandActivitySection } from '../../../business/parties/brand-activity-section.ts'
import { counted } from '../../../business/parties/history-parts.ts'
import { BrandActivityOutCome, CallManagerData } from '../../../records/calls.ts'
import { Customer } from '../../../records/customers.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { HospitalMasterData } from '../../../records/hospitals.ts'
import { request } from '../../../shell/request.ts'
import { type CollapsiblePanel, openedSection, section } from '../../../shell/widgets/collapsible-panel.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { Photo } from '../../../shell/widgets/photo.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

// Some values of these answers come under the names of others: they get their own where the answer is read.

type Values = Record<string, string | undefined>

/** A section of captions and values, unless no value is known. */
const known = (title: string, values: Values | [string, string | undefined][]): CollapsiblePanel[] => {
  const entries = Array.isArray(values) ? values : Object.entries(values)
  return entries.some(([, value]) => value) ? [openedSection(title, facts(entries))] : []
}

const pictures = (title: string, paths: Values, open = true): CollapsiblePanel[] => {
  const taken = Object.entries(paths).flatMap(([label, path]) =>
    path ? new Panel('party-picture').add(new Photo(path, label), new WidgetLabel(label)) : [],
  )
  return taken.length ? [section(title, new Panel('party-pictures').add(...taken), open)] : []
}

/** A section with the others that belong to the party, or with the word that there are none. */
const mapped = (title: string, rows: readonly (string | undefined)[][], none: string): CollapsiblePanel => {
  const lines = rows.map((texts): AnyWidget => {
    const row = new FourCellRowPanel()
    row.setRowMiddleContent(rowTexts(...texts))
    return row
  })
  const content = new Panel('mapped-to-party').add(...(lines.length ? lines : [new WidgetLabel(none)]))
  return counted(openedSection(title, content), rows.length)
}

/** What is known of a customer. */
export class CustomerDetailsScreen extends ReportPage {
  constructor(customer: Customer) {
    super({
      pageId: 'CUSTOMER_DETAILS',
      title: customer.customerName ?? 'Customer Details',
      load: () => request('FMCG', 'CUSTOMER_BASED_HOSPITAL_LIST_SERVICE', { CUSTOMER_MASTER: customer }),
      show(answer) {
        const [party] = answer.list(Customer, 'QUERY_DATA_LIST')
        if (!party) return []
        const {
          locationCode: pincode,
          imageView: photo,
          status: visitingCard,
          hospitalAccreditation: hospitals,
        } = party
        return [
          ...known('Customer Details', {
            'Customer Name': party.customerName,
            Gender: party.gender,
            Specialization: party.speciality,
            Qualification: party.qualification,
            'Customer Type': party.customerType,
            'Email ID': party.email,
            'Mobile No': party.phone,
          }),
          ...known('Customer Address', {
            Country: party.countryName,
            State: party.stateName,
            District: party.districtName,
            City: party.cityName,
            Area: party.locationName,
            Address: party.address,
            Pincode: pincode,
          }),
          ...pictures('Customer Images', { Customer: photo, 'Visiting Card': visitingCard }),
          ...known('Hospital Mapping', { 'Hospital Name': hospitals }),
        ]
      },
      empty: 'No data retrieved!',
    })
  }
}

/** What came of the brands at a customer. */
export class CustomerHistoryScreen extends ReportPage {
  constructor({ customerCode: partyCode }: Customer) {
    const asked = new CallManagerData().with({ partyType: 'Customer', partyCode })
    super({
      pageId: 'CUSTOMER_DETAILS_HISTORY',
      title: 'Customer History',
      load: () => request('FMCG', 'BRAND_ACTIVITY_HISTORY_CALL', { BRAND_HISTORY: asked }),
      show(answer) {
        const lines = answer.list(BrandActivityOutCome, 'QUERY_DATA_LIST')
        if (!lines.length) return []
        const activity = brandActivitySection(lines)
        activity.openSection()
        return [activity]
      },
      empty: 'Brand Activity  not available!!',
    })
  }
}

/** What is known of a dealer. */
export class DealerDetailsScreen extends ReportPage {
  constructor(dealer: DealerDetail) {
    super({
      pageId: 'DEALER_DETAILS',
      title: 'Dealer Details',
      load: () => request('FMCG', 'DEALER_BASED_HOSPITAL_LIST_SERVICE', { DEALER_MASTER: dealer }),
      show(answer) {
        const [party] = answer.list(DealerDetail, 'QUERY_DATA_LIST')
        if (!party) return []
        const { distributorName: contactPerson, districtCode: landmark, districtName: email, brnNumber: photo } = party
        const hospitals = answer
          .list(DealerDetail, 'HOSPITAL_LIST')
          .map(({ accountManagerName: name, status: area, category: city }) => [name, area, city])
        return [
          ...known('Dealer Details', {
            'Dealer Name': party.dealerName,
            'Dealer Type': party.dealerType,
            'Contact Person': contactPerson,
          }),
          ...known('Dealer Address', {
            Country: party.countryName,
            State: party.stateName,
            District: party.district,
            City: party.cityName,
            Area: party.locationName,
            Address: party.address,
            Pincode: party.pincode,
            Landmark: landmark,
            'Mobile No': party.phone,
            Email: email,
          }),
          ...pictures('Dealer Images', { Dealer: photo }),
          ...known('Financial Details', {
            'Tin Number': party.tinNumber,
            'Tin Date': formatWidgetDate(party.tinDate),
            'CST Number': party.cstNumber,
            'CST Date': formatWidgetDate(party.cstDate),
          }),
          mapped('Hospital Details', hospitals, 'No Hospital Mapped'),
        ]
      },
      empty: 'No data retrieved!',
    })
  }
}

/** What is known of a hospital. */
export class HospitalDetailsScreen extends ReportPage {
  constructor(hospital: HospitalMasterData) {
    super({
      pageId: 'HOSPITAL_DETAILS_SCREEN',
      title: 'Hospital List',
      load: () => request('FMCG', 'HOSPITAL_BASED_CUSTOMER_LIST_SERVICE', { HOSPITAL_MASTER: hospital }),
      show(answer) {
        const rows = answer.list(HospitalMasterData, 'QUERY_DATA_LIST')
        const [party] = rows
        if (!party) return []
        const { locationCode: type, locationName: category, districtCode: subCategory } = party
        const { contactNo: area, stateCode: pincode } = party
        const customers = answer.list(HospitalMasterData, 'CUSTOMER_LIST')
        return [
          ...known('Hospital Details', {
            'Hospital Name': party.hospitalName,
            Type: type,
            'Hospital Category': category,
            'Sub Category': subCategory,
          }),
          ...known('Address Details', {
            Country: party.countryName,
            State: party.stateName,
            District: party.districtName,
            City: party.cityName,
            Location: area,
            'Postal Code': pincode,
          }),
          ...pictures('Hospital Images', { Hospital: party.hospitalImage }, false),
          ...known('Contact Details', {
            'Contact Name': party.contactPersonName,
            'Phone Number': party.mobileNo,
            Designation: party.designation,
          }),
          ...known(
            'Bed Details',
            rows.map(({ bedType = '', numberOfBed }) => [bedType, numberOfBed]),
          ),
          mapped(
            'Customer Mapping',
            customers.map(({ customerName, speciality }) => [customerName, speciality]),
            'No Customer Mapped',
          ),
        ]
      },
      empty: 'No Customer Mapped',
    })
  }
}
