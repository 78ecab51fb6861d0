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
    const texts = { search, heading, all: 'Select All', button: 'OK', close: 'Close' }
    return choose(title, records, text, { ...texts, many: true, chosen })
  }

export const brandSearchPopup = searchPopup('Search Brand Criteria', 'Brand Name', 'Brand List')
export const specialitySearchPopup = searchPopup('Speciality', 'Speciality', 'Speciality List')
