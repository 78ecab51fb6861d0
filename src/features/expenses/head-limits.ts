import { Decimal } from '../../framework/decimal.ts'
import { copyBusinessData } from '../../framework/record.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import { is } from '../../framework/text.ts'
import { ExpenseCostDetails, type ExpenseTAParameter } from '../../records/expenses.ts'
import { everyStation } from './stations.ts'

export const byKilometre = 'calcmode001'
export const entered = 'calcmode003'
export const editable = 'edit001'
const readOnly = 'edit002'
export const monthly = 'freqmode001'
export const daily = 'freqmode002'
const ticketsCode = 'TA_ACTUALS'

/** What a list names; an empty one names nothing, not even the empty code. */
const items = (list = ''): string[] =>
  list
    .split(',')
    .map(item => item.trim())
    .filter(Boolean)
export type NamedHead = Pick<ExpenseCostDetails, 'expenseCode' | 'expenseShortName'>
const named =
  (code: string, shortName: string) =>
  ({ expenseCode, expenseShortName }: NamedHead): boolean =>
    is(expenseCode, code) || is(expenseShortName, shortName)
export const isTravelAllowance = named('exhead001', 'TA')
export const isDailyAllowance = named('exhead002', 'DA')

/** The head for tickets stands beside the travel allowance when they pay the way to a further destination. */
export const isTickets = ({ expenseCode }: NamedHead): boolean => is(expenseCode, ticketsCode)

export const withTickets = (head: ExpenseCostDetails): ExpenseCostDetails[] => {
  if (!isTravelAllowance(head)) return [head]
  const tickets = new ExpenseCostDetails().with({
    expenseCode: ticketsCode,
    expenseShortName: 'TA ACTUALS',
    calcType: entered,
    editAllowed: editable,
    limitAmount: Decimal.zero.round(2),
  })
  return [head, tickets]
}

/** The firm lets its people claim some percent more than the limit; only whole amounts count. */
function withRange(limit: Decimal, percent: number | undefined): Decimal {
  if (!percent) return limit
  const whole = limit.round(0, 'down')
  return whole.plus(whole.times(percent).over(100, 0, 'down')).round(2)
}

/**
 * What the kilometres are worth by the rates of the role and the station. A head with a percent pays the kilometres once
 * more, with that percent.
 */
export function travelAllowance(
  km: Decimal,
  rates: ExpenseTAParameter,
  percent: number | undefined,
  isSplit: boolean,
): Decimal {
  const { amountPerKM = Decimal.zero, amountPerKmAfterLimit: rateAfter, kmLimitForMaximumAllowence: limit } = rates
  let base = km.times(amountPerKM)
  if (limit !== undefined && km.compare(limit) > 0) {
    if (!rateAfter?.sign) return Decimal.zero.round(2)
    base = isSplit ? amountPerKM.times(limit).plus(km.minus(limit).times(rateAfter)) : km.times(rateAfter)
  }
  const { additionalAllowanceByCompany: byFirm = 0, additionalAllowanceByEmployee: byEmployee = 0 } = rates
  const allowance = base.times(Decimal.from(100).plus(byFirm).plus(byEmployee)).over(100, 2, 'half-even')
  if (!percent) return allowance
  return allowance
    .times(100)
    .plus(base.times(100 + percent))
    .over(100, 2, 'half-even')
}

/** What the firm's lists of these names say of the daily allowance, by the day's attendance. */
export interface AllowanceRules {
  DA_WORKTYPE_CHECK?: ListValue | undefined
  DA_WORKTYPE_CHECK_DISABLE?: ListValue | undefined
  DA_HEADER_CODE?: ListValue | undefined
  DA_WORKTYPE_CHECK_FOR_HQ_EDITABLE?: ListValue | undefined
  DA_WORKTYPE_CHECK_FOR_HQ?: ListValue | undefined
  /** The daily allowance of the station that stands in DA_HEADER_CODE. */
  stationRule?: ExpenseCostDetails | undefined
}

export interface ClaimedDay {
  station: string
  /** The code of the day's attendance. */
  status: string | undefined
  km: Decimal
  /** Tickets are paid, not kilometres. */
  isAtActualCost: boolean
  rates: readonly ExpenseTAParameter[]
  /** Kilometres up to the limit keep the normal rate. */
  isSplit: boolean
  rules: AllowanceRules
}

/** The rules of one station, each head once: what is said of the station itself goes before what holds everywhere. */
export function headsOfStation(
  heads: readonly ExpenseCostDetails[],
  station: string | undefined,
): ExpenseCostDetails[] {
  const found = new Map<string | undefined, ExpenseCostDetails>()
  for (const head of heads) {
    if (head.travelStation !== station && head.travelStation !== everyStation) continue
    const other = found.get(head.expenseCode)
    if (!other || (other.travelStation === everyStation && head.travelStation === station))
      found.set(head.expenseCode, head)
  }
  return [...found.values()]
}

/**
 * The heads that can be claimed for the day: `limitAmount` is what is proposed, `limitAmountOld` the most that is paid;
 * without one the amount is free.
 */
export function applyHeadRules(heads: readonly ExpenseCostDetails[], day: ClaimedDay): ExpenseCostDetails[] {
  return heads.flatMap(rule => {
    const head = copyBusinessData(rule, new ExpenseCostDetails())
    if (head.calcType === byKilometre && !day.isAtActualCost) return payKilometres(head, day) ?? []
    return head.calcType === byKilometre || head.calcType === entered ? letEnter(head) : payFixed(head, day)
  })
}

function payKilometres(head: ExpenseCostDetails, { rates, station, km, isSplit }: ClaimedDay) {
  const ofStation = (code: string) => rates.findLast(({ travelStation }) => travelStation === code)
  const own = ofStation(station) ?? ofStation(everyStation)
  if (!own) return undefined
  const amount = travelAllowance(km, own, head.maxRange, isSplit)
  const most = !head.maxRange && head.limitAmountOld?.sign ? head.limitAmountOld : amount
  return head.with({ limitAmount: amount.compare(most) > 0 ? most : amount, limitAmountOld: most })
}

/** The user enters what was spent. Of tickets the firm pays no percent more. */
function letEnter(head: ExpenseCostDetails): ExpenseCostDetails {
  const percent = head.calcType === entered ? head.maxRange : undefined
  const most = head.limitAmountOld?.sign ? withRange(head.limitAmountOld, percent) : undefined
  return head.with({ limitAmount: Decimal.zero.round(2), limitAmountOld: most, editAllowed: editable })
}

function payFixed(head: ExpenseCostDetails, { status = '', rules }: ClaimedDay): ExpenseCostDetails {
  const none = Decimal.zero.round(2)
  const { expenseCode = '' } = head
  const concerns = (rule: ListValue | undefined): boolean =>
    items(rule?.description).includes(status) && items(rule?.code).includes(expenseCode)
  const isClosed = concerns(rules.DA_WORKTYPE_CHECK_DISABLE)
  const limits =
    isClosed || concerns(rules.DA_WORKTYPE_CHECK)
      ? head.with({ limitAmount: none, limitAmountOld: none, editAllowed: isClosed ? readOnly : editable })
      : head.with({
          limitAmount: withRange(head.limitAmount ?? none, head.maxRange),
          limitAmountOld: withRange(head.limitAmountOld ?? head.limitAmount ?? none, head.maxRange),
        })
  if (!is(expenseCode, rules.DA_HEADER_CODE?.code)) return limits
  const { stationRule } = rules
  const apply = (rule: ListValue | undefined, editAllowed: string): void => {
    if (!items(rule?.code).includes(status)) return
    limits.editAllowed = editAllowed
    if (is(rule?.description, 'true') && stationRule)
      limits.with({ limitAmount: stationRule.limitAmount, limitAmountOld: stationRule.limitAmountOld })
  }
  apply(rules.DA_WORKTYPE_CHECK_FOR_HQ_EDITABLE, readOnly)
  apply(rules.DA_WORKTYPE_CHECK_FOR_HQ, editable)
  return limits
}

/** Heads that are claimed once a month: a fixed amount, or what the user has spent. */
export const applyMonthlyRules = (heads: readonly ExpenseCostDetails[]): ExpenseCostDetails[] =>
  heads.map(rule => {
    const head = copyBusinessData(rule, new ExpenseCostDetails())
    if (head.calcType === entered && head.editAllowed !== readOnly) return letEnter(head)
    const amount = withRange(head.limitAmount ?? Decimal.zero.round(2), head.maxRange)
    return head.with({ limitAmount: amount, limitAmountOld: amount, editAllowed: readOnly })
  })
