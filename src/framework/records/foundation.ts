// biome-ignore-all format: one class, a few lines
import { A, B, bigInteger, boolean, C, date, integer, record, text } from '../record.ts'

/** Something that an answer tells the user beside its outcome. */
export class ReturnMessage extends record('zentro.framework.foundation.data.ReturnMessage', {
  id: integer, messageCode: text, message: text, cause: text, action: text, language: text, severity: text,
  rollBackRequired: boolean, markAsFailure: boolean, $: '',
}, { readsBase: false }) {}

/** One value of a list from which screens fill their choices. */
export class ListValue extends record('zentro.framework.foundation.data.ListValue', {
  id: bigInteger, domain: text, domainType: text, domainDescription: text, shortDescription: text, description: text,
  orderByValue: integer, defaultValue: boolean, language: text, dataType: text, code: text, statusField: text,
  userText: text, statusChangeDate: date, $: B,
}) {}

export class ListValueAUD extends record('zentro.framework.foundation.data.ListValueAUD', {
  id: bigInteger, domain: text, domainType: text, domainDescription: text, shortDescription: text, description: text,
  language: text, dataType: text, code: text, statusField: text, userText: text, auditId: text, sessionId: text,
  statusChangeDate: date, auditTime: date, $: B,
}) {}

/** One setting that the server gives its phones. */
export class SystemParameterData extends record('zentro.framework.foundation.data.SystemParameterData', {
  id: bigInteger, module: text, subModule: text, key: text, value: text, dataType: text, dataFormat: text, status: text,
  $: C,
}) {}

export class ClientConfigData extends record('zentro.framework.foundation.data.ClientConfigData', {
  serverDate: date, defaultDateFormat: { ...text, text: 'write' },
}) {}

export class CustomScreenConfig extends record('zentro.framework.foundation.data.CustomScreenConfig', {
  parentScreen: text, screenName: text, screenId: text, serviceClassBean: text, mandatory: boolean, status: text,
  screenType: text, Id: bigInteger,
  $: 'verifiedOn createdBy lastModifiedBy versionNo entityID verifiedBy createdOn lastModifiedOn',
  screenOrder: { ...text, text: false },
}) {}

export class SearchCriteria extends record('zentro.framework.foundation.data.SearchCriteria', {
  criteriaID: text, userID: text, screenID: text, filterName: text, accessType: text, className: text, screenName: text,
  criteria: text, companyCode: text, $: A,
}) {}

/** Records that only carry what the server sends. */
export class ApplicationScreenFactoryData
  extends record('zentro.framework.foundation.data.ApplicationScreenFactoryData', {}) {}
export class MenuDetail extends record('zentro.framework.foundation.data.MenuDetail', {}) {}
export class SubMenuDetail extends record('zentro.framework.foundation.data.SubMenuDetail', {}) {}
