import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { dealers, doctors, hospitals } from './parties.ts'
import { people } from './people.ts'
import { lastWorkdayBefore } from './places.ts'
import { brands } from './products.ts'
import { attendeeRow, eventRow } from './visits.ts'

const contacts = table(
  'hospital name designation',
  `
  HO01  Sister Mary Thomas  Head of Purchase
  HO02  Gopal Shenoy        Pharmacist
  HO03  Asha Kini           Owner
  HO04  Imran Qureshi       Stores Officer
  HO05  Latha Murthy        Pharmacist
  HO06  Vikram Singh        Head of Purchase`,
)

const beds = { 'General Ward': 0.7, 'Private Room': 0.2, 'Intensive Care': 0.1 }

/** Some parties have been photographed, the others are still to be. */
const photo = (imageTo: string, ownerid: string) => ({
  ownerType: imageTo,
  ownerid,
  imageTo,
  imagePath: `umbrix/PartyImages/${imageTo}${ownerid}.jpg`,
})
const some = <T>(list: readonly T[]): T[] => list.filter((_, n) => n % 3 === 0)

export const rows: Area = (today, isNew) => {
  const day = lastWorkdayBefore(today)
  // Kiran looks in on doctors beside his shops.
  const visited = people
    .filter(({ role }) => isNew && role === 'TSR')
    .flatMap(person => doctors.slice(0, 2).map(doctor => ({ id: `TD-${doctor.code}`, person, doctor })))
  return {
    sfa_customer_contact: contacts.map(({ hospital, name, designation }, n) => ({
      id: `CN-${hospital}`,
      customerCode: hospital,
      contactPersonName: name,
      designation,
      mobileNo: `900000090${n}`,
    })),
    sfa_hospital_bed_details: hospitals.flatMap(({ code, beds: all }) =>
      Object.entries(beds).map(([bedType, share]) => ({
        hospitalCode: code,
        bedType,
        numberOfBed: Math.round(+all * share),
      })),
    ),
    cm_phone: dealers.map(({ code, n }) => ({
      addressOwnerType: 'Chemist',
      addressOwnerID: code,
      addressType: 'Office',
      phoneNo: `90000010${String(n).padStart(2, '0')}`,
    })),
    sfa_customer_image_map: [
      ...some(doctors).flatMap(({ code }) => [photo('Customer', code), photo('VisitingCard', code)]),
      ...some(dealers).map(({ code }) => photo('Dealer', code)),
      ...some(hospitals).map(({ code }) => photo('Hospital', code)),
    ],
    cm_event: visited.map(({ id, person, doctor }) => ({
      ...eventRow(id, person, day, 'Customer', doctor),
      reminder: 'met',
    })),
    cm_event_attendees: visited.map(({ id, person }) => attendeeRow(id, person, day)),
    sfa_brand_activity_outcome: visited.flatMap(({ id, doctor }) =>
      brands.slice(5, 8).map((brand, n) => ({
        eventId: id,
        partyCode: doctor.code,
        brandCode: brand.code,
        activity: `AC0${n + 1}`,
        outCome: `OC0${n + 1}`,
        nextFollowUp: `NF0${n + 1}`,
      })),
    ),
  }
}
