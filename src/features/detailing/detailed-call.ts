import type { CallManagerData, DetailingCalllog } from '../../records/calls.ts'

/** The call for which contents are shown, as their player sees it. */
export interface DetailedCall {
  readonly call: CallManagerData
  readonly promotedBrands: readonly DetailingCalllog[]
  /** Brands become promoted by being shown: those that were don't narrow what can be. */
  readonly isDetailingFirst?: boolean
  /** Set when the time for showing contents has run out. */
  isDetailingOver: boolean
  /** Hands back the brands whose contents were shown. */
  applyDetailedBrands(codes: readonly string[]): void
}
