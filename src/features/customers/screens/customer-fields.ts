import type { MasterField } from '../../../business/parties/master-screen.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { CustomerEntry } from '../entries.ts'

type Described = 'gender' | 'customerType' | 'maritalStatus' | 'practiceType'

/** A choice whose words are kept, not their code. */
export const described = (key: Described, hint: string, named?: string): MasterField<CustomerEntry> => ({
  kind: 'choice',
  key,
  hint,
  shows: 'description',
  keeps: 'description',
  ...(named && { named }),
})

export const speciality: MasterField<CustomerEntry> = {
  kind: 'choice',
  key: 'specialityCode',
  hint: 'Specialization ',
  shows: 'description',
  keeps: 'code',
  named: 'Specialization',
}

/** The answer's lists by the fields that choose from them. */
export const customerLists = (answer: FrameworkContext, typeList: string): Record<string, ListValue[]> => ({
  gender: answer.list(ListValue, 'GENDER_LIST_DATA'),
  specialityCode: answer.list(ListValue, 'SPECIALITY_LIST_DATA'),
  maritalStatus: answer.list(ListValue, 'MARITAL_STATUS_LIST_DATA'),
  practiceType: answer.list(ListValue, 'PRACTISE_TYPE'),
  customerType: answer.list(ListValue, typeList),
})
