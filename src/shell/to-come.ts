/**
 * Menu ids and, by module, service ids that no feature offers yet. Whoever offers one takes it out here, in the same
 * letters and with its "*", which means any letter case.
 */
export const screensToCome = ''

export const servicesToCome: Record<string, string> = {
  CALL_MANAGER: 'LOAD_CUSTOMERS_EVENT_DETAILS* LOAD_CM_EVENT_DETAILS*',
  HR: 'QUERY_EDETAILING_DATA GET_LEAVE_DETAILS',
}
