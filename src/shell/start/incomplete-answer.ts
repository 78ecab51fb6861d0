/** Says what an answer lacks without which the client can't go on: whoever builds the firm's server reads it here first. */
export function lacking(operation: string, what: string): string {
  const text = `The answer to ${operation} lacks ${what}.`
  console.error(text)
  return text
}
