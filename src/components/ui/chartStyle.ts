import { format } from 'date-fns'
import { fromIsoDate } from '@/lib/base/dates'

/** The box of every chart's tooltip. `Chart` applies it; a chart drawn by hand takes it from here. */
export const CHART_TOOLTIP_STYLE = {
  contentStyle: {
    background: 'hsl(var(--card))',
    border: '1px solid hsl(var(--border))',
    borderRadius: 8,
    fontSize: 12,
  },
  labelStyle: { color: 'hsl(var(--foreground))' },
}

/** Names the weeks under a weekly chart: "Now", and the date of every third week counted back from the last. */
export function weekTickFormatter(weeks: readonly { week_start: string }[], currentWeekStart: string) {
  return (weekStart: string): string => {
    if (weekStart === currentWeekStart) return 'Now'
    const at = weeks.findIndex((week) => week.week_start === weekStart)
    const weeksAfter = weeks.length - 1 - at
    return at >= 0 && weeksAfter % 3 === 0 ? format(fromIsoDate(weekStart), 'MMM d') : ''
  }
}
