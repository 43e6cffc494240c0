/** Monday first, as people read a week. These names are also what is stored as a client's check-in day. */
export const WEEKDAY_NAMES = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'] as const
export type WeekdayName = (typeof WEEKDAY_NAMES)[number]

/** The weekday that a stored text means, whatever its case and the spaces around it. */
export function canonicalWeekday(text: string | null | undefined): WeekdayName | null {
  const wanted = text?.trim().toLowerCase()
  return WEEKDAY_NAMES.find((name) => name.toLowerCase() === wanted) ?? null
}
