// biome-ignore-all format: one class, a few lines
import { B, boolean, C, date, day, integer, mapDay, record, text } from '../framework/record.ts'

export class Detailing extends record('zentro.sfa.product.data.Detailing', {
  detailingCode: text, id: text, divisionName: text, detailingName: text, description: text, materialType: text,
  detailingLabel: text, webURL: text, status: text, startDate: day, endDate: day, $: B, orderby: integer,
  maxLastModifiedOn: date, notDownloadedCount: integer, defaultPromotionType: boolean, defaultType: text,
  specialityCode: text, specialityName: text, moleculeCode: text, divisionCode: text,
}) {}

export class DetailingIcon extends record('zentro.sfa.product.data.DetailingIcon', {
  id: text, resolution: text, detailingIcon: text, detailingId: text, startDate: day, endDate: day, fileName: text,
  filePath: text, detailingCode: text, $: B, detailingLabel: text, detailingName: text, localFileName: text,
  localFilePath: text, defaultPromotionType: boolean,
}) {}

/** An icon in the order of its presentation. */
export class DetailingIconExt extends record('zentro.sfa.callmanager.data.DetailingIconExt', {
  orderby: { ...integer, text: false },
}, {}, DetailingIcon) {}

export class DetailingContent extends record('zentro.sfa.product.data.DetailingContent', {
  id: text, detailingCode: text, detailingId: text, contentID: text, startDate: mapDay, endDate: mapDay,
  displayOrder: text, mimeType: text, description: text, highlights: text, fileName: text, filePath: text, $: B,
  resolution: text, localFileName: text, localFilePath: text,
}) {}

export class DetailingRelatedInfo extends record('zentro.sfa.product.data.DetailingRelatedInfo', {
  id: integer, contenetId: text, sourceType: text, souceCode: text, displayOrder: text, mimeType: text,
  description: text, highlights: text, fileName: text, filePath: text,
}) {}

export class EDetailingDownloadHistory extends record('zentro.sfa.product.data.EDetailingDownloadHistory', {
  id: text, userId: text, userName: text, brandCode: text, brandName: text, fileName: text, filePath: text,
  edetailingType: text, downloadTime: date, detailingId: text,
}) {}

/** Goes by its RPC signature: the plain name makes the `ContentTrp` of calls. */
export class ProductContentTrp extends record('zentro.sfa.product.data.ContentTrp/650400584', {
  id: integer, detailingCode: text, customerCode: text, contentType: text, contentID: text, timeSpent: integer,
  lengthOfMaterial: text, date: day, startTime: text, endTime: text, $: C, eventId: text, likeStatus: boolean,
}) {}

export class ContentFeedback extends record('zentro.sfa.crm.data.ContentFeedback', {
  id: text, topic: text, topicCode: text, providedBy: text, providerID: text, likes: text, comments: text,
  incidentID: text, incidentStatus: text, eventId: text, clientCreatedOn: date, clientLastModifiedOn: date, $: C,
}) {}

export class ContentTrp extends record('zentro.sfa.crm.data.ContentTrp', {
  id: integer, detailingCode: text, eventId: text, customerCode: text, contentType: text, contentID: text,
  timeSpent: integer, lengthOfMaterial: text, employeeName: text, customerName: text, detailName: text,
  employeeCode: text, hqName: text, speciality: text, noOfVisits: integer, divisionCode: text, divisionName: text,
  date: day, startTime: date, endTime: date, clientCreatedOn: date, clientLastModifiedOn: date, $: B, empRole: text,
  stateName: text, lplusOne: text, lpluTwo: text, likeStatus: boolean, disLikeStatus: boolean,
}) {}
