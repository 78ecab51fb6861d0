import { getTenantId } from '../../framework/client-manager.ts'
import { FrameworkContext } from '../../framework/context.ts'
import { LoginData } from '../../framework/records/security.ts'

export const newLoginData = (userID: string, password: string): LoginData =>
  new LoginData().with({ entityID: getTenantId(), userID, password })

/** A request from before there is a session says itself who asks. */
export const newSecurityContext = (login: LoginData, action: string, serviceId: string): FrameworkContext =>
  new FrameworkContext({
    module: 'SECURITY',
    action,
    serviceId,
    entityId: login.entityID,
    userID: login.userID,
    channelID: 'MOBILE',
    dataSource: 'RealTime',
  }).addInputData('LOGIN_DATA', login)
