// biome-ignore-all format: one class, a few lines
import { A, bigInteger, day, integer, record, recordOf, text } from '../framework/record.ts'

export class PostalAddress extends record('zentro.common.contact.data.PostalAddress', {
  id: bigInteger, addressOwnerType: text, addressOwnerID: text, addressType: text, usage: text, address1: text,
  address2: text, landmark: text, location: text, city: text, district: text, state: text, country: text,
  postalCode: text, longitude: text, latitude: text, remarks: text, status: text, startDate: day, endDate: day, $: A,
}, { typedOnly: true }) {}

export class Phone extends record('zentro.common.contact.data.Phone', {
  id: bigInteger, addressOwnerType: text, addressOwnerID: text, addressType: text, countryCode: text, areaCode: text,
  phoneNo: text, extension: text, remarks: text, status: text, startDate: day, endDate: day, $: A,
}, { typedOnly: true }) {}

export class EmailAddress extends record('zentro.common.contact.data.EmailAddress', {
  id: bigInteger, addressOwnerType: text, addressOwnerID: text, addressType: text, emailID: text, remarks: text,
  status: text, startDate: day, endDate: day, $: A,
}, { typedOnly: true }) {}

export class WebSite extends record('zentro.common.contact.data.WebSite', {
  id: bigInteger, addressOwnerType: text, addressOwnerID: text, addressType: text, websiteURL: text, remarks: text,
  status: text, startDate: day, endDate: day, $: A,
}, { typedOnly: true }) {}

export class Contact extends record('zentro.common.contact.data.Contact', {
  address1: text, address2: text, postalCode: text, latitude: text, longitude: text, emailID: text, landlineNo: text,
  mobileNo: text, addresstype: text, addressusage: text, location: text, city: text, state: text, country: text,
  contactid: text, fax: text, entity: text, code: text,
}) {}

/** Codes and names are records here; the text form only writes them. */
const coded = { ...recordOf(), text: 'write' } as const

/** The ways to reach somebody, for forms. */
export class Contacts extends record('contacts', {
  address1: text, address2: text, postalCode: text, latitude: text, longitude: text, emailID: text, landlineNo: text,
  mobileNo: text, addressType: coded, addressUsage: coded, location: coded, city: coded, state: coded, country: coded,
  $: '',
}) {}

export class AddressDetail extends record('zentro.common.contact.data.AddressDetail', {
  addressOwnerType: text, addressOwnerID: text, addressOwnerName: text, addressType: text, landmark: text,
  locationCode: text, emailID: text, locationName: text, postalCode: integer, phoneAddressType: text, phoneNo: text,
  emailAddressType: text, address1: text, address2: text, cityCode: text, cityName: text, stateName: text,
  stateCode: text, countryCode: text, countryName: text, latitude: text, longitude: text, $: '',
}, { unstored: true, enhanced: false }) {}
