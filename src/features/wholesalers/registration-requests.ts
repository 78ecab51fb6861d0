import { getFirstDateOfMonth, getOpenEndDate } from '../../framework/days.ts'
import { newBigIntegerRecordId } from '../../framework/ids.ts'
import type { BusinessData } from '../../framework/record.ts'
import { noteChanges } from '../../framework/record-sql.ts'
import type { PostalAddress } from '../../records/contact.ts'
import type { CustomerImageMap } from '../../records/customers.ts'
import { DealerDetail } from '../../records/dealers.ts'
import type { StockistMasterDataExt } from '../../records/stockists.ts'
import { WholesellerMaster, type WholesellerMasterExt, WholesellerStockistMap } from '../../records/wholesalers.ts'
import { newPhoto } from './party-photos.ts'
import type { WholesalerEntry } from './registration-checks.ts'

/** A registration's save, as `request` takes it. */
export interface SaveRequest {
  service: string
  data: Record<string, BusinessData | undefined>
  lists: Record<string, readonly BusinessData[]>
}

/** The entered photo, unless it is the one that the party has already; a changed one keeps the other's id. */
const changedPhoto = (
  imageTo: string,
  path: string | undefined,
  known: string | undefined,
  id: string | bigint | undefined,
): CustomerImageMap | undefined => (path && path !== known ? newPhoto(imageTo, path, id) : undefined)

interface WholesalerForm {
  entered: WholesalerEntry
  /** The registered wholesaler that is changed. */
  party?: WholesellerMasterExt | undefined
  territory: string | undefined
  /** The employee's own, whose state and country a new wholesaler gets. */
  address?: PostalAddress | undefined
  /** The distributors that the wholesaler had. */
  earlier?: readonly StockistMasterDataExt[]
}

export function wholesalerRequest(
  { entered, party, territory, address, earlier = [] }: WholesalerForm,
  now = new Date(),
): SaveRequest {
  const { distributors = [], personImagePath, firmImagePath } = entered
  const masterOf = (from: WholesalerEntry | WholesellerMasterExt): WholesellerMaster => {
    const { contactpersonname, firmname, phoneNumber, address: street, cityName, postalCode, dob, doa } = from
    return new WholesellerMaster().with({
      wholesellerId: party?.wholesellerId,
      contactpersonname,
      firmname,
      phoneNumber,
      address: street,
      cityName,
      postalCode,
      dob,
      doa,
      cityCode: cityName === party?.cityName ? party?.cityCode : undefined,
      startdate: party?.startdate ?? now,
      enddate: party?.enddate ?? getOpenEndDate(),
      acmcode: party?.acmcode ?? territory,
      stateCode: party?.stateCode ?? address?.state,
      countryCode: party?.countryCode ?? address?.country,
    })
  }
  const lacks = (list: readonly StockistMasterDataExt[]) => (one: StockistMasterDataExt) =>
    !list.some(({ stockistCode }) => stockistCode === one.stockistCode)
  /** A firm's server stores the new distributor of a registered wholesaler as it comes. */
  const tieTo = ({ stockistCode: stockistid }: StockistMasterDataExt): WholesellerStockistMap => {
    const tie = new WholesellerStockistMap().with({ stockistid })
    if (!party) return tie
    const { wholesellerId, acmcode } = party
    const period = { startdate: now, enddate: getOpenEndDate() }
    return tie.with({ id: newBigIntegerRecordId(), wholesellerId, acmcode, ...period, createdOn: now })
  }
  const added = distributors.filter(lacks(earlier)).map(tieTo)
  // One that no longer supplies the wholesaler doesn't count for this month any more, not even for its first day.
  const enddate = new Date(getFirstDateOfMonth(now).getTime() - 1)
  const ended = earlier
    .filter(lacks(distributors))
    .map(({ dealerStockistMapid: id, stockistCode: stockistid }) =>
      new WholesellerStockistMap().with({ id, stockistid, enddate }).setPropertyValue('PRIMARY_KEY', 'id'),
    )
  return {
    service: party ? 'WHOLE_SELLER_UPDATE_SERVICE' : 'WHOLE_SELLER_SAVE_SERVICE',
    data: {
      WHOLESELLER_INSERT_DATA: party ? noteChanges(masterOf(entered), masterOf(party)) : masterOf(entered),
      WHOLESELLER_IMAGE_DATA: changedPhoto('Person', personImagePath, party?.personImagePath, party?.imageMapPersonId),
      FIRM_IMAGE_DATA: changedPhoto('Firm', firmImagePath, party?.firmImagePath, party?.imageMapFirmId),
      EDIT_WS_MASTER_DETAILS: party,
    },
    lists: party
      ? { WHOLESALER_STOCKIEST_MAP_LIST_TO_INSERT: added, WHOLESALER_STOCKIEST_MAP_LIST_TO_UPDATE: ended }
      : { WHOLESALER_STOCKIEST_MAP_LIST: added },
  }
}

/** The form keeps the shop's name as `employeeName`; servers take its phone number as `brnNumber`. */
export function retailerRequest(
  entered: WholesellerMasterExt,
  party?: WholesellerMasterExt,
  now = new Date(),
): SaveRequest {
  const dealerOf = (from: WholesellerMasterExt): DealerDetail =>
    new DealerDetail().with({
      dealerCode: party?.employeeCode,
      dealerName: from.employeeName,
      address: from.address,
      pincode: from.postalCode,
      cityCode: from.cityCode,
      dealerType: 'Retailer',
      status: 'Approved',
      brnNumber: from.phoneNumber,
      startDate: party?.startdate ?? now,
      endDate: getOpenEndDate(),
    })
  const dealer = dealerOf(entered)
  if (party)
    noteChanges(dealer, dealerOf(party))
      .setPropertyValue('PRIMARY_KEY', 'dealerCode')
      .setPropertyValue('CM_POSTAL_ADDRESS_ID', party.cmpostaladdressid)
      .setPropertyValue('CM_PHONE_ID', party.phoneNumberId)
      .setPropertyValue('DEALER_CUSTOMER_MAP_ID', party.dealercustomerid)
  const photos = [
    changedPhoto('ContractForm', entered.contractimgpath, party?.contractimgpath, party?.contractimgid),
    changedPhoto('CancelCheque', entered.cancelChequeimgpath, party?.cancelChequeimgpath, party?.cancelchequeimgid),
    changedPhoto('WindowImage', entered.windowimgpath, party?.windowimgpath, party?.windowimgid),
    changedPhoto('FrontView', entered.frontviewimgpath, party?.frontviewimgpath, party?.frontviewimgid),
  ]
  return {
    service: 'RETAILER_SAVE_SCREEN_DATA',
    // Servers read the one or the other.
    data: { RETAILER_SAVE_DATA: dealer, RETAILER_SAVE_INPUT_DATA: dealer },
    lists: { RETAILER_IMG_SAVE_LIST_DATA: photos.filter(photo => photo !== undefined) },
  }
}
