/** What is done to letters before rows are compared: `upper` raises the typed text alone, for lists in capitals. */
export type Fold = 'lower' | 'upper' | 'none'

/** The rows whose text holds the typed text, or begins with it; all of them while nothing but blanks is typed. */
export function filterRows<R>(
  rows: readonly R[],
  typed: string,
  textOf: (row: R) => string,
  fold: Fold = 'lower',
  match: 'CONTAINS' | 'STARTSWITH' = 'CONTAINS',
): R[] {
  if (!typed.trim()) return [...rows]
  const wanted = fold === 'lower' ? typed.toLowerCase() : fold === 'upper' ? typed.toUpperCase() : typed
  return rows.filter(row => {
    const text = fold === 'lower' ? textOf(row).toLowerCase() : textOf(row)
    return match === 'CONTAINS' ? text.includes(wanted) : text.startsWith(wanted)
  })
}
