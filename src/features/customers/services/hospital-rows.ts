import { pictureOf, registrarOf, storeAddress } from '../../../business/parties/new-party.ts'
import { insertAll, insertRow } from '../../../business/rows/stamped-rows.ts'
import { getFirstDateOfMonth, getMonthYearText, getOpenEndDate } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Service } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { CustomerGroupingData, CustomerGroupMapping } from '../../../records/call-planning.ts'
import { PostalAddress } from '../../../records/contact.ts'
import { CustomerContact, CustomerImageMap } from '../../../records/customers.ts'
import { HospitalBedDetailsData, HospitalMasterData } from '../../../records/hospitals.ts'
import { CustomerAcccountManagerMap } from '../../../records/territories.ts'

/** Under which keys the parts of a new hospital come. */
interface HospitalKeys {
  hospital: string
  address: string
  contacts: string
}

/** Stores a new hospital with all that belongs to it, together or not at all, in the territory of who asks. */
export const registerHospital =
  ({ hospital: key, address, contacts }: HospitalKeys): Service =>
  async (context, db) => {
    const hospital = context.input(HospitalMasterData, key)
    if (!hospital) return context.refuse('The request names no hospital.')
    const group = context.input(CustomerGroupingData, 'HOSPITAL_GROUPING_DETAILS')
    const { accountManagerCode, divisionID: divisionCode } = await registrarOf(context, db, group?.groupID)
    if (!accountManagerCode) return context.refuse('You have no territory today.')
    const hospitalId = newPrefixedRecordId('HOS')
    const owned = { customerCode: hospitalId }
    const period = { startDate: getFirstDateOfMonth(new Date()), endDate: getOpenEndDate() }
    const place = context.input(PostalAddress, address)
    // Lists show the city beside the name.
    const city = place && (await db.value(sql`select cityname from osp_city where citycode = ${place.city}`))
    const owner = { addressOwnerID: hospitalId, addressOwnerType: 'Hospital' }
    await db.write([
      insertRow(
        'sfa_hospital_master',
        hospital.with({ id: hospitalId, hospitalId, place: String(city ?? place?.city ?? '') }),
        context,
      ),
      ...(place ? await storeAddress(context, db, place.with({ ...owner, ...period })) : []),
      ...insertAll(context, {
        sfa_cust_acctmgr_map: [
          new CustomerAcccountManagerMap().with({ ...owned, accountManagerCode, divisionCode, ...period }),
        ],
        sfa_customer_grouping_map: [
          group &&
            new CustomerGroupMapping().with({
              ...owned,
              groupID: group.groupID,
              status: 'Active',
              ...period,
              effectiveMonth: getMonthYearText(new Date()),
            }),
        ],
        sfa_customer_contact: context.inputList(CustomerContact, contacts).map(row => row.with(owned)),
        sfa_hospital_bed_details: context
          .inputList(HospitalBedDetailsData, 'HOSPITAL_CATEGORY_DETAILS')
          .map(row => row.with({ hospitalCode: hospitalId })),
        sfa_customer_image_map: [pictureOf(context.input(CustomerImageMap, 'CUSTOMER_IMAGES'), 'Hospital', hospitalId)],
      }),
    ])
  }
