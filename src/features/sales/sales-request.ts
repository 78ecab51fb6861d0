import type { FrameworkContext } from '../../framework/context.ts'
import type { BusinessData } from '../../framework/record.ts'
import { request } from '../../shell/request.ts'

/** Statements are kept by the server alone. */
export const requestSales = (
  action: string,
  data?: Record<string, unknown>,
  lists?: Record<string, readonly BusinessData[]>,
): Promise<FrameworkContext> =>
  request('SECONDARY_SALE', action, data, { ...(lists && { lists }), action: true, remote: true })
