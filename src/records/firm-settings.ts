// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, date, day, decimal, integer, record, text } from '../framework/record.ts'

export class ApprovalDetails extends record('zentro.sfa.crm.data.ApprovalDetails', {
  id: text, roleid: text, approvalroleid: text, approvalorder: text, approvalmode: text, $: C, description: text,
  approvalid: text, Startdate: day, Enddate: day, entryid: text,
}) {}

export class ApprovalType extends record('zentro.sfa.crm.data.ApprovalType', {
  id: text, approvaltype: text, startdate: day, enddate: day, $: C, description: text, roleid: text,
  approvalroleid: text, approvalorder: text, approvalmode: text, approvaldescription: text, approvalid: text,
  approvalstartdate: day, approvalenddate: day,
}) {}

export class RoleBaseMarkConfig extends record('zentro.sfa.crm.data.RoleBaseMarkConfig', {
  id: text, roleCode: text, roleName: text, descriptionCode: text, descriptionName: text, startingPercentage: decimal,
  endingPercentage: decimal, mark: decimal, startDate: day, endDate: day,
}) {}

export class RoleBasedApprovalDetails extends record('zentro.sfa.crm.data.RoleBasedApprovalDetails', {
  CustomerCode: text, CustomerName: text, AcmCode: text, AcmName: text, ApprovalType: text, CreatorCode: text,
  CreatorName: text, CreatorRoleCode: text, CreatorRoleName: text, LastApprovalCode: text, LastApprovalName: text,
  LastApprovalRoleCode: text, LastApprovalRoleName: text, id: text, status: text, $: '',
}) {}

export class CityClassMap extends record('zentro.sfa.crm.data.CityClassMap', {
  id: text, countryCode: text, stateCode: text, cityCode: text, areeCode: text, pinCode: text, population: text,
  className: text, classCode: text, countryName: text, stateName: text, cityName: text, areeName: text, $: C,
}) {}

export class DivisionBasedPercentage extends record('zentro.sfa.crm.data.DivisionBasedPercentage', {
  id: text, divisionCode: text, divisionName: text, percentage: decimal, startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class DivisionBasedProductBucketDetails extends record('zentro.sfa.crm.data.DivisionBasedProductBucketDetails', {
  id: text, productCode: text, productName: text, divisionCode: text, divisionName: text, startDate: day,
  endDate: day, $: B, brandCode: text, brandName: text, selected: boolean,
}, { dates: 'text' }) {}

export class RAFMasterData extends record('zentro.sfa.crm.data.RAFMasterData', {
  id: text, rafAcmCode: text, stateCode: text, stateName: text, startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class UserSmsManagerData extends record('zentro.sfa.crm.data.UserSmsManagerData', {
  id: bigInteger, receiver: text, receiverId: text, msgContent: text, retryCount: integer, status: text, module: text,
  smsDate: day, smsSendingTime: date,
}, { dates: 'text' }) {}

export class ServiceHostMapping extends record('zentro.common.contact.data.ServiceHostMapping', {
  id: text, hostName: text, port: text, path: text, serviceId: text, status: text, domain: text, $: C,
}) {}

const undated = 'createdBy lastModifiedBy entityID versionNo verifiedBy'
const columnName = { ...text, rpc: 'tableColumn' }

export class LovDetail extends record('zentro.common.lov.data.LovDetail', {
  dataProviderKey: text, selectStatement: text, title: text, $: 'createdBy', value: text,
  $$: 'lastModifiedBy entityID versionNo verifiedBy',
}, { unstored: true }) {}

export class LovDisplayColumn extends record('zentro.common.lov.data.LovDisplayColumn', {
  id: integer, dataProviderKey: text, columnName, dataOrder: integer, label: text, dataType: text, $: undated,
}, { unstored: true }) {}

export class LovOrderby extends record('zentro.common.lov.data.LovOrderby', {
  id: integer, dataProviderKey: text, columnName, descOrAsced: text, dataOrder: integer, $: undated,
}, { unstored: true }) {}

export class LovWhereClause extends record('zentro.common.lov.data.LovWhereClause', {
  id: integer, dataProviderKey: text, columnName, field: text, label: text, fieldType: text,
  listProviderService: text, ListDataKey: text, dataOrder: integer, $: undated,
}, { unstored: true }) {}

export class DataRecord extends record('zentro.common.lov.data.DataRecord', {}) {}
