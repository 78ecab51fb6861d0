// biome-ignore-all format: one class, a few lines
import { B, boolean, C, day, integer, record, text, unstored } from '../framework/record.ts'

/** The address card of one owner. */
export class AddressCard extends record('zentro.sfa.common.data.AddressDetail', {
  addressOwnerType: text, addressOwnerID: text, addressOwnerName: text, addressType: text, landmark: text,
  locationCode: text, locationName: text, postalCode: integer, phoneAddressType: text, phoneNo: text,
  emailAddressType: text, emailID: text, address1: text, address2: text, cityCode: text, cityName: text,
  stateCode: text, stateName: text, countryCode: text, countryName: text, longitude: text, latitude: text,
}, { enhanced: false }) {}

const cast = {
  id: text, role: text, state: text, employee: text, division: text, hqcode: text, startdate: day, enddate: day,
  status: text, content: text, description: text, type: text, filetype: text, filename: text, filepath: text,
  localFileName: text, localFilePath: text, casttoType: text, broadcastTime: text,
}
const joined = unstored(text)
const names = { employeeName: joined, roleName: joined, stateName: joined, divisionName: joined, hqName: joined }

export class Broadcasting extends record('zentro.sfa.common.data.Broadcasting', {
  ...cast, timeInSeconds: integer, color: text, userText: joined, ...names,
}) {}

export class BroadcastViewDetails extends record('zentro.sfa.common.data.BroadcastViewDetails', {
  ...cast, viewText: text, timeInSeconds: integer, ...names,
}) {}

export class EMailSentData extends record('zentro.sfa.common.data.EMailSentData', {
  id: text, fromEmployeeCode: text, subject: text, mailDate: day, isVisible: boolean, status: text, $: B,
  bodyText: text,
}) {}

export class MailPersonDetailsData extends record('zentro.sfa.common.data.MailPersonDetailsData', {
  id: text, refId: text, ToEmployeeCode: text, ccEmployeeCode: text, bccEmployeeCode: text, status: text,
  isVisible: boolean, $: B, mailDate: day,
}) {}

export class EMailAttachmentDetails extends record('zentro.sfa.common.data.EMailAttachmentDetails', {
  id: text, refId: text, fileName: text, filePath: text, mimeType: text, size: text, $: B, mailDate: day,
}) {}

export class MailGrouping extends record('zentro.sfa.common.data.MailGrouping', {
  groupid: text, groupname: text, employeecode: text, startdate: day, enddate: day, $: C,
}) {}

export class MailGroupMappingData extends record('zentro.sfa.common.data.MailGroupMappingData', {
  id: integer, groupid: text, member: text, $: C,
}) {}

export class QAQCDetails extends record('zentro.sfa.common.data.data.QAQCDetails', {
  id: text, employeeCode: text, customerCode: text, brandCode: text, status: text, message: text, raisedDate: day,
}, { dates: 'text' }) {}

export class QAQCMessage extends record('zentro.sfa.common.data.data.QAQCMessage', {
  id: text, refId: text, employeeCode: text, message: text, date: day,
}, { dates: 'text' }) {}
