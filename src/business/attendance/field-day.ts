import { is } from '../../framework/text.ts'

/** Whether the day's attendance says that the employee was out to visit parties. */
export const isFieldDay = (typeOfWork: string | undefined): boolean => is(typeOfWork, 'field working day')
