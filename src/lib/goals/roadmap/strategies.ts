import { format, parseISO } from 'date-fns'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import type { DietStrategySpan, WeekStats } from '@/lib/training-log/statistics'

const shortDay = (day: IsoDay) => format(parseISO(day), 'd MMM')

/** "Diet Break: Summer · 1 Jun–28 Jun · week 2 of 4", "Refeed · Mon 1 Jun, Thu 4 Jun" */
export function strategyWeekLabel(
  { type, name, dates }: DietStrategySpan,
  kindLabel: string,
  weekStart: IsoDay,
  weeks: WeekStats[],
): string {
  const isOwnName = name && name.trim().toLowerCase() !== kindLabel.toLowerCase()
  const base = isOwnName ? `${kindLabel}: ${name}` : kindLabel
  if (dates.length === 0) return base
  if (type === 'diet_break') {
    const datesOf = weeks.map(
      (week) => week.diet_strategies?.find((one) => one.type === type && one.name === name)?.dates ?? [],
    )
    const at = weeks.findIndex((week) => week.week_start === weekStart)
    // A phase may hold several breaks of the same name: only weeks in a row are one.
    const start = datesOf.findLastIndex((days, week) => week < at && days.length === 0) + 1
    const next = datesOf.findIndex((days, week) => week > at && days.length === 0)
    const run = datesOf.slice(start, next < 0 ? undefined : next)
    const all = run.flat().sort()
    if (at >= 0 && all.length > 0) {
      return `${base} · ${shortDay(all[0]!)}–${shortDay(all.at(-1)!)} · week ${at - start + 1} of ${run.length}`
    }
  }
  return `${base} · ${dates.map(formatDayLabel).join(', ')}`
}
