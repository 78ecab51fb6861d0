// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, date, day, decimal, integer, record, text, unstored } from '../framework/record.ts'

export class CallPlanDetail extends record('zentro.sfa.call.data.CallPlanDetail', {
  id: integer, employeeCode: text, accountManagerCode: text, year: integer, month: integer, processStatus: text,
  clientCreatedOn: date, clientLastModifiedOn: date, approvedBy: text, $: B, remarks: text,
}) {}

export class CallPlannerCriteria extends record('zentro.sfa.call.data.CallPlannerCriteria', {
  groupType: text, employeeCode: text, accountManagerCode: text, viewType: text, month: integer, year: integer,
  date: day, $: B, groupCode: text,
}) {}

export class CoverageDetail extends record('zentro.sfa.call.data.CoverageDetail', {
  partyName: text, partyType: text, speciality: text, visitsPerMonth: { ...integer, rpc: 'target' },
  plannedVisitCount: integer, splitDate: text, accountManagerCode: text, eventID: text, eventDate: day,
  attendeeName: text, attendeeType: text, attendeeCode: text, attendeeID: text, partyCode: text, groupCode: text,
  eventVersionNo: integer, customerCode: text, customerName: text, startDate: day, endDate: day,
  coverageEventType: { ...text, key: 'typeOfEvent', rpc: 'typeOfEvent' },
  exStartDate: day, location: text, groupName: unstored(text), title: unstored(text), attendeeStatus: unstored(text),
  eventStatus: unstored(text), locationCode: unstored(text), stationName: unstored(text),
}, { enhanced: false }) {}

export class CallMonthlySummary extends record('zentro.sfa.call.data.CallMonthlySummary', {
  employeeCode: text, accountManagerCode: text, groupCode: text, groupName: text, clientPlannedCount: integer,
  clientMetCount: integer, clientDetail: text, chemistPlannedCount: integer, chemistMetCount: integer,
  chemistDetail: text, jccFlag: text, jccParticipant: text, eventID: text, attendeeCode: text, attendeeName: text,
  attendeeStatus: text, attendeeType: text, speciality: text, address: text, partyCode: text, partyName: text,
  partyType: text, eventDate: day,
}, { enhanced: false }) {}

export class PlaceDetailsData extends record('zentro.sfa.call.data.PlaceDetailsData', {
  id: text, placeId: text, formattedAddress: text, latitude: text, longitude: text, url: text, $: C,
}) {}

export class CallManagerData extends record('zentro.sfa.callmanager.data.CallManagerData', {
  accountManagerCode: text, brandName: text, address1: text, address2: text, addressOwnerId: text, attendeeCode: text,
  attendeeId: text, attendeeName: text, attendeeStatus: text, attendeeType: text, callType: text, customerCode: text,
  callTypeBtn: text, city: text, state: text, country: text, customerName: text, divisionCode: text, employeeCode: text,
  employeeName: text, endDate: day, eventStatus: text, executionDate: day, executionDateStr: day,
  jccPersonNames: text, jccPersonStatus: text, jccTabEnable: boolean, landmark: text, location: text, partyCode: text,
  partyName: text, partyType: text, reSchduleDate: day, postalCode: text, selectedDate: day, selectedEventType: text,
  speciality: text, startDate: day, startDateStr: day, eventId: text, noOfVisitPerMonth: integer, title: text,
  typeOfEvent: text, emailId: text, phoneNumber: text, groupCode: text, groupName: text, remarks: text,
  qualification: text, createdDate: day, questionId: text, jccPersonCode: text, locationName: text,
  specialityCode: text, customerCount: bigInteger, chemistCount: bigInteger, customerMetCount: bigInteger,
  chemistMetCount: bigInteger, role: text, groupType: unstored(text), latitude: unstored(text),
  longitude: unstored(text), reason: unstored(text), expenceAmount: unstored(decimal), jccStatus: unstored(text),
  defaultVisitCount: unstored(integer), defaultStatus: unstored(text), confirmationParameter: unstored(text),
  rjcisManager: unstored(text), rjcHierarchylistsize: unstored(text), rjccautoEnable: unstored(text),
  mvdCalls: unstored(text),
}, { enhanced: false }) {}

export class CallAttendance extends record('zentro.sfa.callmanager.data.CallAttendance', {
  Id: bigInteger, eventID: text, employeeCode: text, partyType: text, partyCode: text, remarks: text, status: text,
  reason: text, callDate: day, clientCreatedOn: date, clientLastModifiedOn: date,
}) {}

export class DetailingCalllog extends record('zentro.sfa.callmanager.data.DetailingCalllog', {
  Id: text, eventID: text, employeeCode: text, partyType: text, partyCode: text, detailCode: text, detailType: text,
  remarks: text, status: text, month: text, detailName: text, count1: integer, count2: integer, finalCount: integer,
  speciality: text, frequencyVisit: integer, checkBox: boolean, clientCreatedOn: date, clientLastModifiedOn: date,
  callDate: day,
}) {}

export class BrandActivityOutCome extends record('zentro.sfa.callmanager.data.BrandActivityOutCome', {
  id: text, brandCode: text, brandName: text, nextFollowUp: text, nextFollowUpCode: text, eventId: text,
  partyCode: text, activity: text, activityCode: text, outCome: text, outComeCode: text, date: day,
}) {}

export class CallDeletionHistory extends record('zentro.sfa.callmanager.data.CallDeletionHistory', {
  id: text, tableName: text, eventId: text, eventAccCode: text, attendeeAccCode: text, userAccCode: text,
  partyType: text, partycode: text, eventStatus: text, deletionDate: day, $: C,
}) {}

export class DayWiseSyncDetails extends record('zentro.sfa.callmanager.data.DayWiseSyncDetails', {
  id: text, employeeCode: text, tableName: text, descriptiondata: text, date: day,
}, { dates: 'text' }) {}

export class CallManagerApprovalData extends record('zentro.sfa.callmanager.data.CallManagerApprovalData', {
  approvalId: text, accountmanagerCode: text, status: text, startDate: day, employeeCode: text, employeeName: text,
  $: 'createdBy verifiedOn lastModifiedOn lastModifiedBy entityID createdOn verifiedBy versionNo',
}) {}

export class CallTarget extends record('zentro.sfa.callmanager.data.CallTarget', {
  id: text, customercode: text, noOfVisitsPerMonth: integer, accountmanagerCode: text, speciality: text,
  coreTypeName: text, customerName: text, newVisitCount: integer, nextMonthVisitCount: integer, coreType: text,
  startDate: day, endDate: day, $: 'createdBy verifiedOn lastModifiedOn lastModifiedBy entityID versionNo verifiedBy',
  prescribtionType: text, prescribtionTypeName: text, fileName: text, divisionCode: text, areaOfPractice: text,
}) {}

export class CallRequest extends record('zentro.sfa.callmanager.data.CallRequest', {
  id: integer, category: text, incidentID: integer, requestorType: text, requestorID: text, requestType: text,
  issueType: text, resolution: text, itemCode: text, quantity: text, description: text, assignedTo: text, status: text,
  expectedDeliveryOn: day, reminderOn: day, addTodoOnReminderDate: day, addCallOnDeliveryDate: day,
}) {}

export class CallRequestAction extends record('zentro.sfa.callmanager.data.CallRequestAction', {
  actionID: text, requestID: text, employeeCode: text, description: text, givenProducts: text, attachment: text,
  attendedDate: day, statusFrom: day, statusTo: day, resolutionFrom: day, resolutionTo: day,
}) {}

export class CustomerDetailsData extends record('zentro.sfa.callmanager.data.CustomerDetailsData', {
  customerCode: text, customerName: text, speciality: text, mobileNumber: text, Address: text, customerCity: text,
  customerState: text, courseName: text, clinicAddress: text,
}) {}

export class Rcpa extends record('zentro.sfa.callmanager.data.Rcpa', {
  rcpaId: text, employeeCode: text, providerType: text, providerCode: text, eventId: text, rcpaDate: day,
  clientCreatedOn: date, clientLastModifiedOn: date,
}) {}

export class RcpaDetail extends record('zentro.sfa.callmanager.data.RcpaDetail', {
  id: text, rcpaID: text, prescribedBy: text, ownOrCompetitor: text, productCode: text, competitorProduct: text,
  saleDuration: text, soldQuantity: integer, compQuantity: integer, reason: text, remarks: text, productName: text,
  startDate: day, endDate: day, clientCreatedOn: date, clientLastModifiedOn: date,
}) {}

const competitorLine = {
  id: text, rcpaId: text, brandCode: text, brandName: text, customerCode: text, customerName: text,
  competitorCode: text, competitorName: text, competitorBrandCode: text, competitorBrandName: text, quantity: integer,
  eventId: text,
}

export class RcpaCompetitorDetails
  extends record('zentro.sfa.callmanager.data.RcpaCompetitorDetails', competitorLine) {}

export class RcpaOwnCompetitorDetails
  extends record('zentro.sfa.callmanager.data.RcpaOwnCompetitorDetails', competitorLine) {}

export class PersonalOrderBooking extends record('zentro.sfa.callmanager.data.PersonalOrderBooking', {
  Id: integer, employeeCode: text, requestorType: text, requestorID: text, productCode: text, quantity: text,
  anyOfferProvided: text, offerDetail: text, remarks: text,
}) {}

export class EmployeeHierarchyData extends record('zentro.sfa.callmanager.data.EmployeeHierarchyData', {
  employeeName: text, employeeCode: text, roleId: text, accountManagerName: text, checkBox: boolean,
}) {}

export class DealerContactPersonDetailsData
  extends record('zentro.sfa.callmanager.data.data.DealerContactPersonDetailsData', {
  id: text, contactpersoncode: text, contactpersonmobile: text, contactpersonname: text, $: C, dealercode: text,
}) {}
