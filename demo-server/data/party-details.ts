import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { dealers, doctors, hospitals } from './parties.ts'
import { lastWorkdayBefore } from './places.ts'
import { brands } from './products.ts'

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
  const visited = isNew ? doctors.slice(0, 2) : []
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
    cm_event: visited.map(({ code, name, area }) => ({
      eventID: `TD-${code}`,
      title: 'Meet Doctor',
      eventType: 'CALLPLAN',
      startDate: day,
      endDate: day,
      partyType: 'Customer',
      partyCode: code,
      partyName: name,
      accountManagerCode: 'AM4',
      location: area,
      reminder: 'met',
    })),
    cm_event_attendees: visited.map(({ code }) => ({
      attendeeID: `TD-${code}-E4`,
      eventID: `TD-${code}`,
      attendeeType: 'Employee',
      attendeeCode: 'E4',
      attendeeName: 'Kiran',
      accountManagerCode: 'AM4',
      typeOfEvent: 'UnPlanned Event',
      eventStatus: 'met',
      startDate: day,
    })),
    sfa_brand_activity_outcome: visited.flatMap(({ code }) =>
      brands.slice(5, 8).map((brand, n) => ({
        eventId: `TD-${code}`,
        partyCode: code,
        brandCode: brand.code,
        activity: `AC0${n + 1}`,
        outCome: `OC0${n + 1}`,
        nextFollowUp: `NF0${n + 1}`,
      })),
    ),
  }
}
