import { formatWidgetDate } from '../../toolkit/widget-date.ts'

export interface MarkableDay {
  day: Date
  today: Date
  /** The first working day that isn't marked. */
  next: Date | undefined
  joined: Date | undefined
  /** Whether any day has been marked so far. */
  marked: boolean
}

/** Why a day's attendance can't be marked yet, or what the user has to confirm first. */
export function checkDay({ day, today, next, joined, marked }: MarkableDay): { refusal?: string; question?: string } {
  if (day > today) return { refusal: "You couldn't mark attendance for future date " }
  if (!marked && joined && joined <= day)
    return { question: `This your first day attendance do you want to continue attendance on ${formatWidgetDate(day)}` }
  if (!next || next.getTime() === day.getTime()) return {}
  const wanted = formatWidgetDate(next)
  return {
    refusal:
      joined && day < joined
        ? `Your join date is  ${wanted}  you can mark attendance from this date `
        : `Please Mark the Attendance for ${wanted}`,
  }
}
