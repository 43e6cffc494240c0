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
    const runs = weeks.flatMap((week) => {
      const same = week.diet_strategies?.find((one) => one.type === type && one.name === name && one.dates.length > 0)
      return same ? [{ start: week.week_start, dates: same.dates }] : []
    })
    const all = runs.flatMap((run) => run.dates).sort()
    const place = runs.findIndex(({ start }) => start === weekStart) + 1
    const [first, last] = [all[0], all.at(-1)]
    if (first && last && place > 0) {
      return `${base} · ${shortDay(first)}–${shortDay(last)} · week ${place} of ${runs.length}`
    }
  }
  return `${base} · ${dates.map(formatDayLabel).join(', ')}`
}
