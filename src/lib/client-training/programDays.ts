import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysIntoWeek, type WeekStart } from '@/lib/base/weekStart'
import { programWeekNumber, programWeekRange } from './planWeeks'
import type { CalendarPhase } from './records'

/** A running program as a way to name days: "week 3, Tuesday". */
export interface ProgramDays {
  totalWeeks: number
  lastDay: IsoDay
  /** The nearest week for a day outside the program. */
  weekOf: (day: IsoDay) => number
  /** The same weekday in another week. */
  inWeek: (day: IsoDay, week: number) => IsoDay
  /** The days of a week in the client's order. */
  daysOf: (week: number) => IsoDay[]
  /** Where a week lies; the last phase for one behind the program. */
  phaseOf: (week: number) => CalendarPhase | undefined
}

/** None without a start or without phases. */
export function programDays(
  startDate: IsoDay | null,
  phases: CalendarPhase[],
  weekStartsOn: WeekStart,
): ProgramDays | null {
  const lengths = phases.map((phase) => Math.max(1, phase.durationWeeks))
  const totalWeeks = lengths.reduce((sum, weeks) => sum + weeks, 0)
  if (!startDate || totalWeeks === 0) return null
  const firstDay = (week: number) => programWeekRange(startDate, week, weekStartsOn)[0]
  return {
    totalWeeks,
    lastDay: programWeekRange(startDate, totalWeeks, weekStartsOn)[1],
    weekOf: (day) => Math.min(totalWeeks, Math.max(1, programWeekNumber(startDate, day, weekStartsOn) ?? 1)),
    inWeek: (day, week) => shiftIsoDate(firstDay(week), daysIntoWeek(fromIsoDate(day).getDay(), weekStartsOn)),
    daysOf: (week) => Array.from({ length: 7 }, (_, at) => shiftIsoDate(firstDay(week), at)),
    phaseOf: (week) => {
      const lastWeekOf = (at: number) => lengths.slice(0, at + 1).reduce((sum, weeks) => sum + weeks, 0)
      return phases.find((_, at) => week <= lastWeekOf(at)) ?? phases.at(-1)
    },
  }
}
