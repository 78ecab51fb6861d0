/** Nothing, an empty text or an empty list. A text of blanks is one; trim what people type. */
export const isBlank = (value: unknown): boolean =>
  value === null || value === undefined || value === '' || (Array.isArray(value) && value.length === 0)

export const containsDigit = (text: string): boolean => /\d/.test(text)
export const containsSpace = (text: string): boolean => /\s/.test(text)

/** Anything that a name has no use for; letters of every language, blanks and . ' - are none. */
export const containsSpecialCharacter = (text: string): boolean => /[^\p{L}\p{M}\d\s.'’-]/u.test(text)
