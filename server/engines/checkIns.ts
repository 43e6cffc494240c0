import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { canonicalWeekday, WEEKDAY_NAMES } from '@/lib/base/weekdays'
import type { CheckInFrequency } from '@/lib/forms/records'

const STEP_DAYS: Record<CheckInFrequency, number> = { weekly: 7, biweekly: 14, monthly: 28 }

interface CheckInRhythm {
  check_in_day: string | null
  check_in_frequency?: CheckInFrequency | null
  /** The first check-in is on the first such weekday from here on. */
  starts_on: IsoDay
}

/** The days from one to another on which a recurring check-in is due; none without a weekday. */
export function checkInDates({ check_in_day, check_in_frequency, starts_on }: CheckInRhythm, from: IsoDay, to: IsoDay) {
  const weekday = canonicalWeekday(check_in_day)
  if (!weekday) return []
  const step = STEP_DAYS[check_in_frequency ?? 'weekly']
  const first = shiftIsoDate(starts_on, (WEEKDAY_NAMES.indexOf(weekday) - mondayFirst(starts_on) + 7) % 7)
  const skipped = Math.max(0, Math.ceil(daysBetween(first, from) / step))
  const dates: IsoDay[] = []
  for (let date = shiftIsoDate(first, skipped * step); date <= to; date = shiftIsoDate(date, step)) dates.push(date)
  return dates
}

/** Monday 0 to Sunday 6. */
const mondayFirst = (day: IsoDay) => (fromIsoDate(day).getDay() + 6) % 7
