import type { Services } from '../../framework/services.ts'
import { answerLists } from '../visits/answer-lists.ts'
import { colleagues } from '../visits/colleagues.ts'

/** Module "FMCG". */
export const orderServices: Services = {
  /** Who can join a visit; those who take part already name its event. */
  'FMCG_LOAD_JCC_SERVICE*': answerLists('CALL_DETAILS', { EMP_LIST: colleagues }),
}
