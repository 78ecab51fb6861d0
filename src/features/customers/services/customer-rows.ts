import { pictureOf, registrarOf, storeAddress } from '../../../business/parties/new-party.ts'
import { insertAll, insertRow } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getFirstDateOfMonth, getMonthYearText, getOpenEndDate, getToday } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { sql } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { CustomerGroupingData, CustomerGroupMapping } from '../../../records/call-planning.ts'
import { EmailAddress, Phone, PostalAddress } from '../../../records/contact.ts'
import {
  Customer,
  CustomerAnniversary,
  CustomerAvailableTime,
  CustomerEducation,
  CustomerHospitalMap,
  CustomerImageMap,
} from '../../../records/customers.ts'
import { DealerCustomerMap } from '../../../records/dealers.ts'
import { HospitalMasterData } from '../../../records/hospitals.ts'
import { CustomerAcccountManagerMap } from '../../../records/territories.ts'
import { listValues } from '../../../shell/list-values.ts'

/**
 * Stores a new doctor with all that belongs to it, together or not at all, in the territory of who asks. A programme
 * has codes for its doctors; the others get theirs here.
 */
export async function registerCustomer(context: FrameworkContext, db: Database, code?: string): Promise<void> {
  const customer = context.input(Customer, 'CUSTOMER')
  if (!customer) return context.refuse('The request names no customer.')
  if (code && (await db.value(sql`select 1 from sfa_customer where customercode = ${code}`)) !== null)
    return context.refuse(`The code ${code} belongs to another doctor.`)
  const group =
    context.input(CustomerGroupingData, 'CUSTOMER_GROUPING') ??
    context.input(CustomerGroupingData, 'CUSTOMER_GROUP_MAPPING_DATA')
  const { accountManagerCode, divisionID: divisionCode } = await registrarOf(context, db, group?.groupID)
  if (!accountManagerCode) return context.refuse('You have no territory today.')

  const customerCode = code ?? newPrefixedRecordId('CUS')
  const startDate = getFirstDateOfMonth(new Date())
  const endDate = getOpenEndDate()
  const [firstDate] = await listValues(db, 'SET_CURRENT_DATE_AS_FIRST_DATE')
  const groupStart = is(firstDate?.code, 'true') ? startDate : getToday()
  const owner = { addressOwnerID: customerCode, addressOwnerType: 'Customer' }
  const period = { startDate, endDate }

  const address = context.input(PostalAddress, 'POSTAL_ADDRESS')
  const phone = context.input(Phone, 'PHONE')
  const email = context.input(EmailAddress, 'EMAIL_ADDRESS')
  const anniversary = context.input(CustomerAnniversary, 'CUSTOMER_ANNIVERSARY_BEAN')
  const anniversaryDate = anniversary?.anniversaryDate ?? customer.anniversarydate
  const time = context.input(CustomerAvailableTime, 'CUSTOMER_AVAILABLE_TIME_BEAN')
  await db.write([
    insertRow('sfa_customer', customer.with({ customerCode }), context),
    ...(address ? await storeAddress(context, db, address.with({ ...owner, ...period })) : []),
    ...insertAll(context, {
      sfa_cust_acctmgr_map: [
        new CustomerAcccountManagerMap().with({ customerCode, accountManagerCode, divisionCode, ...period }),
      ],
      cm_phone: [phone?.phoneNo && phone.with({ ...owner, ...period })],
      cm_email_address: [email?.emailID && email.with({ ...owner, ...period })],
      sfa_customer_anniversary: [anniversaryDate && new CustomerAnniversary().with({ customerCode, anniversaryDate })],
      sfa_customer_available_time: [time?.startTime && time.with({ customerCode })],
      sfa_customer_education: context
        .inputList(CustomerEducation, 'CUSTOMER_EDUCATION_BEAN')
        .map(row => row.with({ customerCode, ...period })),
      sfa_customer_grouping_map: [
        group &&
          new CustomerGroupMapping().with({
            customerCode,
            groupID: group.groupID,
            status: 'Active',
            startDate: groupStart,
            endDate,
            effectiveMonth: getMonthYearText(new Date()),
          }),
      ],
      sfa_customer_hospital_map: context
        .inputList(HospitalMasterData, 'HOSPITAL_MAPPING_LIST')
        .map(({ hospitalId: hospitalCode }) =>
          new CustomerHospitalMap().with({
            customerCode,
            hospitalCode,
            accountManagerCode,
            startDate,
            endData: endDate,
          }),
        ),
      sfa_customer_image_map: [
        pictureOf(context.input(CustomerImageMap, 'CUSTOMER_IMAGES'), 'Customer', customerCode),
        pictureOf(context.input(CustomerImageMap, 'VISITINGCARD_IMAGES'), 'VisitingCard', customerCode),
      ],
      sfa_dealer_customer_map: context
        .inputList(DealerCustomerMap, 'CUSTOMER_CHEMIST_MAPPING')
        .map(map => map.with({ customerCode, accountmanagerCode: accountManagerCode })),
    }),
  ])
}
