import type { BusinessData } from '../../framework/record.ts'
import type { PostalAddress } from '../../records/contact.ts'
import type { CustomerImageMap } from '../../records/customers.ts'
import { DealerDetail } from '../../records/dealers.ts'
import type { StockistMasterDataExt } from '../../records/stockists.ts'
import { WholesellerMaster, type WholesellerMasterExt, WholesellerStockistMap } from '../../records/wholesalers.ts'
import { getFirstDateOfMonth, getOpenEndDate } from '../../shell/dates.ts'
import { newPhoto } from './party-photos.ts'

/** Ten digits, which may be grouped like "(987) 654-3210", or twelve with the country's code. */
export const isMobileNumber = (number: string): boolean => /^(\(?\d{3}\)?[- ]?\d{3}[- ]?\d{4}|\d{12})$/.test(number)

/** A registration's save, as `request` takes it. */
export interface SaveRequest {
  service: string
  data: Record<string, BusinessData | undefined>
  lists: Record<string, readonly BusinessData[]>
}

type PhotoKey =
  'personImagePath' | 'firmImagePath' | 'contractimgpath' | 'cancelChequeimgpath' | 'windowimgpath' | 'frontviewimgpath'
type PhotoId =
  'imageMapPersonId' | 'imageMapFirmId' | 'contractimgid' | 'cancelchequeimgid' | 'windowimgid' | 'frontviewimgid'

/** The entered photo, unless it is the one that the party has already. */
function changedPhoto(
  imageTo: string,
  key: PhotoKey,
  id: PhotoId,
  entered: WholesellerMasterExt,
  party: WholesellerMasterExt | undefined,
): CustomerImageMap | undefined {
  const path = entered[key]
  return path && path !== party?.[key] ? newPhoto(imageTo, path, party?.[id]) : undefined
}

export interface WholesalerForm {
  entered: WholesellerMasterExt
  /** The registered wholesaler that is changed. */
  party?: WholesellerMasterExt | undefined
  territory: string | undefined
  /** The employee's own, whose state and country a new wholesaler gets. */
  address?: PostalAddress | undefined
  distributors: readonly StockistMasterDataExt[]
  /** Those that the wholesaler had. */
  earlier?: readonly StockistMasterDataExt[]
}

export function wholesalerRequest(
  { entered, party, territory, address, distributors, earlier = [] }: WholesalerForm,
  now = new Date(),
): SaveRequest {
  const { contactpersonname, firmname, phoneNumber, address: street, cityName, postalCode, dob, doa } = entered
  const master = new WholesellerMaster().with({
    ...{ contactpersonname, firmname, phoneNumber, address: street, cityName, postalCode, dob, doa },
    startdate: party?.startdate ?? now,
    enddate: party?.enddate ?? getOpenEndDate(),
    acmcode: party?.acmcode ?? territory,
    stateCode: party?.stateCode ?? address?.state,
    countryCode: party?.countryCode ?? address?.country,
  })
  const lacks = (list: readonly StockistMasterDataExt[]) => (one: StockistMasterDataExt) =>
    !list.some(({ stockistCode }) => stockistCode === one.stockistCode)
  const added = distributors
    .filter(lacks(earlier))
    .map(({ stockistCode: stockistid }) => new WholesellerStockistMap().with({ stockistid }))
  // One that no longer supplies the wholesaler doesn't count for this month any more.
  const ended = earlier
    .filter(lacks(distributors))
    .map(({ dealerStockistMapid: id }) => new WholesellerStockistMap().with({ id, enddate: getFirstDateOfMonth(now) }))
  return {
    service: party ? 'WHOLE_SELLER_UPDATE_SERVICE' : 'WHOLE_SELLER_SAVE_SERVICE',
    data: {
      WHOLESELLER_INSERT_DATA: master,
      WHOLESELLER_IMAGE_DATA: changedPhoto('Person', 'personImagePath', 'imageMapPersonId', entered, party),
      FIRM_IMAGE_DATA: changedPhoto('Firm', 'firmImagePath', 'imageMapFirmId', entered, party),
      EDIT_WS_MASTER_DETAILS: party,
    },
    lists: party
      ? { WHOLESALER_STOCKIEST_MAP_LIST_TO_INSERT: added, WHOLESALER_STOCKIEST_MAP_LIST_TO_UPDATE: ended }
      : { WHOLESALER_STOCKIEST_MAP_LIST: added },
  }
}

export function retailerRequest(
  entered: WholesellerMasterExt,
  party?: WholesellerMasterExt,
  now = new Date(),
): SaveRequest {
  const dealer = new DealerDetail().with({
    dealerName: entered.employeeName,
    address: entered.address,
    pincode: entered.postalCode,
    cityCode: entered.cityCode,
    dealerType: 'Retailer',
    status: 'Approved',
    brnNumber: entered.phoneNumber,
    startDate: party?.startdate ?? now,
    endDate: getOpenEndDate(),
  })
  if (party)
    dealer
      .with({ dealerCode: party.employeeCode })
      .setPropertyValue('CM_POSTAL_ADDRESS_ID', party.cmpostaladdressid)
      .setPropertyValue('CM_PHONE_ID', party.phoneNumberId)
      .setPropertyValue('DEALER_CUSTOMER_MAP_ID', party.dealercustomerid)
  const photos = [
    changedPhoto('ContractForm', 'contractimgpath', 'contractimgid', entered, party),
    changedPhoto('CancelCheque', 'cancelChequeimgpath', 'cancelchequeimgid', entered, party),
    changedPhoto('WindowImage', 'windowimgpath', 'windowimgid', entered, party),
    changedPhoto('FrontView', 'frontviewimgpath', 'frontviewimgid', entered, party),
  ]
  return {
    service: 'RETAILER_SAVE_SCREEN_DATA',
    data: { RETAILER_SAVE_DATA: dealer },
    lists: { RETAILER_IMG_SAVE_LIST_DATA: photos.filter(photo => photo !== undefined) },
  }
}
