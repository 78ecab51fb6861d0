export const containsDigit = (text: string): boolean => /\d/.test(text)
export const containsSpace = (text: string): boolean => /\s/.test(text)

/** Anything that a name has no use for; letters of every language, blanks and . ' - are none. */
export const containsSpecialCharacter = (text: string): boolean => /[^\p{L}\p{M}\d\s.'’-]/u.test(text)
