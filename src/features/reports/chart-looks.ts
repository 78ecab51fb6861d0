/** The colours by how far the visits lie above the plan or below it, from one visit on. */
const above = ['#66F617', '#5BBA4F', '#1E6315', '#073D00']
const below = ['#FAFF6D', '#D9DF2F', '#A9AE14', '#6F7300']

/** How customers look who were to be visited so many times, and were. */
export function visitColor(planned: number, visits: number): string | undefined {
  if (visits === planned) return '#A2FF96'
  if (visits > planned) return above[visits - planned - 1]
  return visits ? below[planned - visits - 1] : 'red'
}

const whole = new Intl.NumberFormat('en-IN', { maximumFractionDigits: 0 })

/** An amount without its fractions, easy to read. */
export const wholeAmount = (value: number): string => whole.format(value)

const short = new Intl.NumberFormat('en-IN', { notation: 'compact', maximumFractionDigits: 1 })

/** An amount as people say it: "2.4L". */
export const shortAmount = (value: number): string => short.format(value)
