/** Whether the text is one of these; letter case never counts, and what is missing equals nothing. */
export const is = (text: string | undefined, ...values: (string | undefined)[]): boolean =>
  text !== undefined && values.some(value => value?.toLowerCase() === text.toLowerCase())
