/** Weeks from Monday to Sunday, or from one check-in day to the next. */
export type WeekDisplay = 'monday_sunday' | 'checkin_to_checkin'

/** First day of a week, from Sunday 0 to Saturday 6. */
export type WeekStart = 0 | 1 | 2 | 3 | 4 | 5 | 6

export const WEEKDAY_INDEX: Record<string, WeekStart> = {
  sunday: 0,
  monday: 1,
  tuesday: 2,
  wednesday: 3,
  thursday: 4,
  friday: 5,
  saturday: 6,
}

/** The day on which a client's weeks start; Monday unless weeks run from check-in to check-in. */
export function weekStartIndex(mode: string | null | undefined, checkInDay?: string | null): WeekStart {
  if (mode !== 'checkin_to_checkin' || !checkInDay) return 1
  return WEEKDAY_INDEX[checkInDay.toLowerCase()] ?? 1
}

/** How many days after the first of its week a weekday comes; both count from Sunday 0. */
export const daysIntoWeek = (weekday: number, weekStartsOn: number) => (weekday - weekStartsOn + 7) % 7
