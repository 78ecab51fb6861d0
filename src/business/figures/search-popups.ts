import { choose } from '../../shell/widgets/questions.ts'

/** Lets the user tick some records of a long list; undefined when it was closed. */
const searchPopup =
  (title: string, search: string, heading: string) =>
  <R>(
    records: readonly R[],
    text: (record: R) => string | undefined,
    isChosen: (record: R) => boolean,
  ): Promise<R[] | undefined> => {
    const chosen = records.filter(isChosen)
    return choose(title, records, text, { many: true, search, heading, all: 'Select All', chosen, button: 'OK' })
  }

export const brandSearchPopup = searchPopup('Search Brand Criteria', 'Brand Name', 'Brand List')
export const specialitySearchPopup = searchPopup('Speciality', 'Speciality', 'Speciality List')
