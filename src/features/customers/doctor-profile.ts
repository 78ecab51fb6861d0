import { getOpenEndDate } from '../../framework/days.ts'
import { Phone } from '../../records/contact.ts'
import type { Customer } from '../../records/customers.ts'
import {
  ChemistTypesData,
  CustomerOpdFeeData,
  CustomerPotentialMonth,
  OlviMasterData,
  RegularKolData,
} from '../../records/doctor-profiles.ts'
import type { Sent } from './customer-master.ts'
import type { ProfileEntry } from './entries.ts'

/** A doctor without a profile gets one; another's is changed. */
export type ProfileMode = 'NEW' | 'MODIFY'

/**
 * What the server gets of a profile. `known` is what it told of the doctor and of who covers them; there it keeps the ids
 * of two of the records in fields of other names.
 */
export function profileRequest(
  entry: ProfileEntry,
  customer: Customer,
  known: Customer | undefined,
  mode: ProfileMode,
  now = new Date(),
): Sent {
  const { olviId } = customer
  const { opd, consulationFee, phone: phoneNo, chemistType, potentialMonth } = entry
  return {
    data: {
      DATA_ONE: new OlviMasterData().with({
        accountManagerCode: known?.accountManagerCode,
        customerCode: known?.customerCode,
        divisionCode: known?.country,
        olviId: mode === 'MODIFY' ? olviId : undefined,
      }),
      DATA_TWO: new CustomerOpdFeeData().with({
        opd,
        consulationFee,
        id: known?.districtCode,
        olviId: known?.olviId,
      }),
      DATA_SIX: new RegularKolData().with({
        regular: entry.regular || undefined,
        kol: entry.kol || undefined,
        id: known?.districtName,
      }),
      DATA_SEVEN: chemistType ? new ChemistTypesData().with({ chemistType, olviId }) : undefined,
      DATA_EIGHT: potentialMonth ? new CustomerPotentialMonth().with({ potentialMonth, olviId }) : undefined,
      PHONE_DETAILS: new Phone().with({
        phoneNo,
        addressOwnerID: known?.customerCode,
        addressOwnerType: 'Customer',
        // A number that was emptied ends.
        endDate: phoneNo ? getOpenEndDate() : now,
      }),
    },
    lists: { DATA_THREE: entry.competitors, DATA_FOUR: entry.products, DATA_FIVE: entry.shares },
  }
}
