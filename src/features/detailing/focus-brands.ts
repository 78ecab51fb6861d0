import { ListValue } from '../../framework/records/foundation.ts'
import type { DetailingIconExt } from '../../records/detailing.ts'
import { request } from '../../shell/request.ts'

/** Brands that the firm wants shown first, and how many of them before the others are offered. */
export interface FocusRule {
  required: number
  isFurther(icon: DetailingIconExt): boolean
}

/** The greeting before the brands. */
export const isWelcome = ({ detailingCode }: DetailingIconExt): boolean => detailingCode === 'WEL001'

/** The rule for the doctor's speciality and the user's division; none when there is nothing to hold back. */
export async function selectFocusBrandRule(
  icons: readonly DetailingIconExt[],
  speciality: string | undefined,
  division: string | undefined,
): Promise<FocusRule | undefined> {
  const isFurther = (icon: DetailingIconExt): boolean => !icon.defaultPromotionType && !isWelcome(icon)
  const focused = icons.filter(icon => !isFurther(icon) && !isWelcome(icon))
  if (!focused.length || !icons.some(isFurther)) return undefined
  const example = new ListValue().with({ domain: 'EDETAILING_FOCUS_BRAND_MANTATORY' })
  if (speciality) example.dataType = speciality
  if (division) example.description = division
  const answer = await request('FW', 'GET_LIST_VALUES', { LIST_VALUE: example }, { quiet: true })
  const [rule] = answer.list(ListValue, 'QUERY_DATA_LIST')
  // No more than there are, or the others could never be reached.
  return { required: Math.min(Number.parseInt(rule?.code ?? '', 10) || 0, focused.length), isFurther }
}
