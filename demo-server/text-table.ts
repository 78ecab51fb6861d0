type Words<S extends string> = S extends `${infer First} ${infer Rest}` ? First | Words<Rest> : S

/** The rows of a table that is written as text: one to a line, its cells parted by two blanks or more; "-" is empty. */
export function table<S extends string>(columns: S, text: string): Record<Words<S>, string>[] {
  const names = columns.split(' ')
  return text
    .trim()
    .split('\n')
    .map(line => {
      const cells = line.trim().split(/ {2,}/)
      if (cells.length !== names.length) throw new RangeError(`"${line}" is no row of ${columns}`)
      const row = cells.map((cell, i) => [names[i], cell === '-' ? '' : cell])
      return Object.fromEntries(row) as Record<Words<S>, string>
    })
}
