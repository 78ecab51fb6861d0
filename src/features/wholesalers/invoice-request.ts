import type { Decimal } from '../../framework/decimal.ts'
import { sharedRecordId } from '../../framework/ids.ts'
import type { CustomerImageMap } from '../../records/customers.ts'
import { WholeSalerInvoiceDetails, type WholesellerMasterExt } from '../../records/wholesalers.ts'
import { newPhoto, type PartyType } from './party-photos.ts'

/** One invoice as entered, and as its form showed it before when it isn't new. */
export interface InvoiceEntry {
  /** A new one brings an id, too, which it keeps until it is saved. */
  entered: WholeSalerInvoiceDetails
  stored?: WholeSalerInvoiceDetails | undefined
}

/** An invoice's amount as it is stored. */
const roundedAmount = (amount: Decimal): Decimal => amount.round(2, 'up')

export const missingAmount = (word: string): string => `Please enter ${word.toLowerCase()} amount`

/** What is wrong with the amount of an "Invoice" or a "Bill". */
export function amountFault(amount: Decimal, word: string): string | undefined {
  if (amount.sign <= 0) return missingAmount(word)
  return roundedAmount(amount).compare(1) < 0 ? `The ${word} amount should not accept zero` : undefined
}

function valuesOf(invoice: WholeSalerInvoiceDetails | undefined) {
  const { invoiceNumber, invoiceDate, totalAmount, stockistCode, filePath } = invoice ?? new WholeSalerInvoiceDetails()
  return { invoiceNumber, invoiceDate, totalAmount: totalAmount && roundedAmount(totalAmount), stockistCode, filePath }
}

/** A new invoice counts as changed, too. */
export const isChanged = ({ entered, stored }: InvoiceEntry): boolean =>
  !stored || JSON.stringify(valuesOf(entered)) !== JSON.stringify(valuesOf(stored))

/** What the save of a party's invoices sends; undefined when there is nothing to save. Unchanged ones keep their approval. */
export function invoiceRequest(
  entries: readonly InvoiceEntry[],
  { wholesellerId, contactpersonname }: WholesellerMasterExt,
  type: PartyType,
  removed: readonly WholeSalerInvoiceDetails[],
): Record<string, (WholeSalerInvoiceDetails | CustomerImageMap)[]> | undefined {
  const lists = {
    WHOLESALER_INVOICE_SAVE_FILE_PATH_LIST_DATA: [] as WholeSalerInvoiceDetails[],
    WHOLESALER_CUSTOMER_IMAGE_LIST_DATA: [] as CustomerImageMap[],
    WHOLESALER_INVOICE_UPDATE_FILE_PATH_LIST_DATA: [] as WholeSalerInvoiceDetails[],
    UPDATE_CUSTOMER_IMG_INVOICE_DETAILS_LIST: [] as CustomerImageMap[],
    WHOLE_SALER_REMOVE_INVOCIE_DETAILS: [...removed],
  }
  for (const entry of entries.filter(isChanged)) {
    const { entered, stored } = entry
    // The firm may have a new one since a try whose answer got lost. Another number is another invoice.
    const id = stored?.id ?? sharedRecordId('INV-', entered.id, entered.invoiceNumber)
    const photoPath = entered.filePath === stored?.filePath ? undefined : entered.filePath
    const invoice = new WholeSalerInvoiceDetails().with({
      ...valuesOf(entered),
      filePath: photoPath,
      id,
      wholeSalerCode: wholesellerId,
      wholeSalerName: contactpersonname,
      status: 'Pending',
      invoicerType: type,
    })
    if (stored) lists.WHOLESALER_INVOICE_UPDATE_FILE_PATH_LIST_DATA.push(invoice)
    else lists.WHOLESALER_INVOICE_SAVE_FILE_PATH_LIST_DATA.push(invoice)
    if (!photoPath) continue
    const photo = newPhoto('Invoice', photoPath, stored?.imgId).with({ ownerid: id, ownerType: type })
    if (photo.id) lists.UPDATE_CUSTOMER_IMG_INVOICE_DETAILS_LIST.push(photo)
    else lists.WHOLESALER_CUSTOMER_IMAGE_LIST_DATA.push(photo)
  }
  return Object.values(lists).some(list => list.length) ? lists : undefined
}
