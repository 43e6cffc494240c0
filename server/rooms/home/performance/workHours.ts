/*
 * Sums the seconds worked into calendar days of the coach's time zone, then reads weeks, days and
 * the headline figures from that one map. The earliest day in it marks when counting began.
 * Periods that ended before it or start after today give null, while a tracked period without work
 * gives 0.
 */
import { format } from 'date-fns'
import { clientLocalDate } from '@/lib/base/clientDates'
import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { roundTo } from '@/lib/base/numbers'
import type { CoachFigures } from '@/lib/home/performance'
import { weekStartKey } from '@/lib/training-log/weeks'
import { CHART_WEEKS, type Clock } from './clock'

/** Seconds worked in the application within an hour of the clock. */
export interface WorkedHour {
  hour: string
  seconds: number
}

interface WorkFigures {
  kpi: CoachFigures['kpis']['work_hours']
  time: CoachFigures['work_time']
}

/** Time in the application by week and by day. Before anything was counted there is no time, not even none. */
export function workFigures(worked: WorkedHour[], { now, timeZone, weekStart }: Clock): WorkFigures {
  const today = clientLocalDate(timeZone, now)
  const secondsOf = new Map<IsoDay, number>()
  for (const { hour, seconds } of worked) {
    // An hour belongs to the day on which it starts locally: 22:00 UTC on June 9 is already June
    // 10 in Berlin in summer.
    const day = clientLocalDate(timeZone, new Date(hour))
    secondsOf.set(day, (secondsOf.get(day) ?? 0) + seconds)
  }
  // ISO dates sort as text in the order of time, so the first is the earliest. The comparisons
  // below rest on the same property.
  const since = [...secondsOf.keys()].sort()[0] ?? null

  const hoursIn = (from: IsoDay, to: IsoDay) => {
    if (!since || to < since || from > today) return null
    let seconds = 0
    for (const [day, own] of secondsOf) if (day >= from && day <= to) seconds += own
    return roundTo(seconds / 3600, 2)
  }
  const thisWeek = weekStartKey(today, weekStart)
  const weeks = Array.from({ length: CHART_WEEKS }, (_, index) => {
    // The last index gives the running week and each one before it lies 7 days earlier. The
    // figures below read the last two entries, so at least two weeks are needed.
    const start = shiftIsoDate(thisWeek, 7 * (index + 1 - CHART_WEEKS))
    const end = shiftIsoDate(start, 6)
    const tracked = !since || end < since ? 'none' : start < since ? 'partial' : 'full'
    return { start, label: formatMonthDay(start), hours: hoursIn(start, end), tracked }
  })
  // The running week and the one in which counting began would pull the average down.
  const complete = weeks.slice(0, -1).filter((week) => week.tracked === 'full')
  const total = complete.reduce((sum, week) => sum + (week.hours ?? 0), 0)

  // Last week's hours are given even if counting began within that week, whereas the average
  // leaves such a week out.
  return {
    kpi: {
      this_week_hours: weeks.at(-1)!.hours,
      avg_week_hours: complete.length > 0 ? roundTo(total / complete.length, 2) : null,
      avg_weeks: complete.length,
      tracking_since: since,
      last_week_hours: weeks.at(-2)!.hours,
    },
    time: {
      weeks,
      days: Array.from({ length: 7 }, (_, index) => {
        const date = shiftIsoDate(thisWeek, index)
        const name = fromIsoDate(date)
        return { date, day: format(name, 'EEEE'), label: format(name, 'EEE'), hours: hoursIn(date, date) }
      }),
    },
  }
}
