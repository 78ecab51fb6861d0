import { A, B, bigInteger, boolean, C, date, integer, record, text } from '../record.ts'

const wire = (name: string): string => `zentro.framework.foundation.data.${name}`

/** One value of a list from which screens fill their choices. */
// biome-ignore format: one class, a few lines
export class ListValue extends record(wire('ListValue'), {
  id: bigInteger, domain: text, domainType: text, domainDescription: text, shortDescription: text, description: text, orderByValue: integer,
  defaultValue: boolean, language: text, dataType: text, code: text, statusField: text, userText: text, statusChangeDate: date, $: B,
}) {}

// biome-ignore format: one class, a few lines
export class ListValueAUD extends record(wire('ListValueAUD'), {
  id: bigInteger, domain: text, domainType: text, domainDescription: text, shortDescription: text, description: text, language: text,
  dataType: text, code: text, statusField: text, userText: text, auditId: text, sessionId: text, statusChangeDate: date, auditTime: date, $: B,
}) {}

/** One setting that the server gives its phones. */
// biome-ignore format: one class, a few lines
export class SystemParameterData extends record(wire('SystemParameterData'), {
  id: bigInteger, module: text, subModule: text, key: text, value: text, dataType: text, dataFormat: text, status: text, $: C,
}) {}

export class ClientConfigData extends record(wire('ClientConfigData'), {
  serverDate: date,
  defaultDateFormat: { ...text, text: 'write' },
}) {}

// biome-ignore format: one class, a few lines
export class CustomScreenConfig extends record(wire('CustomScreenConfig'), {
  parentScreen: text, screenName: text, screenId: text, serviceClassBean: text, mandatory: boolean, status: text, screenType: text,
  id: { ...bigInteger, key: 'Id', rpc: 'Id' }, $: 'verifiedOn createdBy lastModifiedBy versionNo entityID verifiedBy createdOn lastModifiedOn',
  screenOrder: { ...text, text: false },
}) {}

// biome-ignore format: one class, a few lines
export class SearchCriteria extends record(wire('SearchCriteria'), {
  criteriaID: text, userID: text, screenID: text, filterName: text, accessType: text, className: text, screenName: text, criteria: text,
  companyCode: text, $: A,
}) {}

/** Records that only carry what the server sends. */
export class ApplicationScreenFactoryData extends record(wire('ApplicationScreenFactoryData'), {}) {}
export class MenuDetail extends record(wire('MenuDetail'), {}) {}
export class SubMenuDetail extends record(wire('SubMenuDetail'), {}) {}
