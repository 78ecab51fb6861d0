// biome-ignore-all format: one class, a few lines
import { A, B, bigInteger, boolean, C, date, integer, listOf, record, rpcOnly, text } from '../record.ts'

/** What the user typed; no text form shows it. */
export class LoginData extends record('zentro.framework.security.data.LoginData', {
  userID: { ...text, text: false }, password: { ...text, text: false },
}) {}

/** Somebody who may log in. */
export class User extends record('zentro.framework.security.data.User', {
  userID: text, firstName: text, middleName: text, lastName: text, emailID: text, employeeID: text, status: text,
  userType: text, webChannel: boolean, mobileChannel: boolean, tabChannel: boolean, startDate: date, endDate: date,
  $: A,
}) {}

/** A user's credentials; the text form never shows a password. */
export class UserSecurity extends record('zentro.framework.security.data.UserSecurity', {
  userID: text, securityType: text, password: { ...text, text: 'read' }, isExpiry: text, expiryDuration: integer,
  status: text, OldPassword: { ...text, text: 'read', rpc: 'oldPassword' }, lastChangeDate: date, $: A,
}) {}

export class UserDetail extends record('zentro.framework.security.data.UserDetail', {}) {}

export class ClearData extends record('zentro.framework.security.data.ClearData', {
  userId: text, isVisible: boolean,
}, { dates: 'text' }) {}

export class SecAclData extends record('zentro.framework.security.data.SecAclData', {
  aclId: text, aclDescription: text, aclStatus: text, aclCategory: text, $: A,
}) {}

export class SecAclService extends record('zentro.framework.security.data.SecAclService', {
  index: integer, serviceID: text, aclID: text, status: text, startDate: date, endDate: date, $: A,
}) {}

export class SecUserAcl extends record('zentro.framework.security.data.SecUserAcl', {
  id: text, userId: text, aclId: text, aclDescription: text, status: text, startDate: date, endDate: date, $: A,
}) {}

export class UserService extends record('zentro.framework.security.data.UserService', {
  id: text, userId: text, serviceId: text, serviceDescription: text, status: text, revoked: text, startDate: date,
  endDate: date, $: A,
}) {}

export class UserSession extends record('zentro.framework.security.data.UserSession', {
  sessionID: text, userID: text, status: text, clientHost: text, startTime: date, lastAccessTime: date, endTime: date,
  $: C,
}, { dates: 'text' }) {}

/** An entry of the server's service registry. */
export class Service extends record('zentro.framework.security.data.Service', {
  serviceID: text, description: text, category: text, status: text, serviceName: text, security: text, app: text,
  module: text, serviceType: text, springBeanID: text, bpmTemplateID: text, auditEnable: text, auditInputData: text,
  auditOutputData: text, web: boolean, mobile: boolean, implType: text, transaction: text, resource: text,
  className: text, reportTemplateID: text, $: B, inputData: rpcOnly(listOf<unknown>()),
  outputData: rpcOnly(listOf<unknown>()),
}) {}

export class ServiceData extends record('zentro.framework.security.data.ServiceData', {
  type: text, key: text, occurance: text, metaObject: text, mandatory: boolean, serviceId: text,
}) {}

const unread = { ...listOf<unknown>(), text: 'write' } as const

const definition = {
  id: text, name: text, authRequired: text, implType: text, appId: text, moduleId: text, implClass: text,
  springBeanId: text, processTemplate: text, auditType: text, directoryPath: text, mode: text, fileName: text,
  inputData: { ...unread, rpc: 'processTemplateA' }, outputData: { ...unread, rpc: 'processTemplateB' },
  serviceList: { ...unread, rpc: 'processTemplateC' }, $: '',
} as const

export class ServiceDefinition
  extends record('zentro.framework.security.data.ServiceDefinition', definition, { enhanced: false }) {
  /** Its text has an odd form of its own: a blank first, and one before most equals signs. */
  override getKeyValue(): string {
    const tight = new Set(['directoryPath', 'mode', 'fileName'])
    let text = ' '
    for (const { key } of ServiceDefinition.shape.textOrder) {
      const value = this.getPropertyValue(key)
      if (value === undefined) continue
      const sign = tight.has(key) ? '=' : ' ='
      text += `${key}${sign}${Array.isArray(value) ? `[${value.join(', ')}]` : value};`
    }
    return text
  }

  override setKeyValue(source: string): void {
    super.setKeyValue(source.trimStart().replaceAll(' =', '='))
  }
}

export class ServiceRegistration
  extends record('zentro.framework.security.data.ServiceRegistration', definition, { enhanced: false }) {}

const item = {
  id: bigInteger, serviceID: text, key: text, name: text, description: text, datatype: text, occurance: text,
  container: text, $: A,
} as const
export class ServiceInput extends record('zentro.framework.security.data.ServiceInput', item) {}
export class ServiceOutput extends record('zentro.framework.security.data.ServiceOutput', item) {}
export class ServiceInputData extends record('zentro.framework.security.data.ServiceInputData', {
  inputs: rpcOnly(listOf<ServiceInput>()),
}) {}
export class ServiceOutputData extends record('zentro.framework.security.data.ServiceOutputData', {
  outputs: rpcOnly(listOf<ServiceOutput>()),
}) {}

/** One firm of the suite. */
export class MultiEntityData extends record('zentro.framework.security.data.MultiEntityData', {
  entityDataID: text, entityName: text, contactPersonOne: text, contactPersonOnePhoneNo: integer,
  contactPersonOneEmail: text, contactPersonOneMobileNO: integer, contactPersonTwo: text,
  contactPersonTwoPhoneNo: integer, contactPersonTwoEmail: text, contactPersonTwoMobileNo: integer, remarks: text,
  statuschangeDate: text, status: text, noOfUser: integer, tabletUser: integer, desktopUser: integer,
  mobileUser: integer, adminUser: integer, directory: text, startDate: date, endDate: date, $: A,
}) {}
