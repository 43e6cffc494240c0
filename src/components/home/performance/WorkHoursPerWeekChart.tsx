/*
 * Draws a column per week, scaled to the busiest one, with the hours above and the label below. A
 * week without a figure gets a dash and a thin line, which sets it apart from a week of zero
 * hours. The last entry is taken as the running week, so the weeks must come oldest first.
 */
import { cn } from '@/lib/base/classes'
import type { CoachFigures } from '@/lib/home/performance'
import { formatWorkHours } from '@/lib/home/performanceKpis'

type Week = CoachFigures['work_time']['weeks'][number]

/**
 * The tallest column, in pixels.
 */
const FULL_HEIGHT = 64

function titleOf({ label, hours, tracked }: Week, isRunning: boolean): string {
  if (hours == null) return `${label}: not counted yet`
  const soFar = isRunning ? ' so far' : ''
  return `${label}: ${formatWorkHours(hours)}${soFar}${tracked === 'partial' ? ', counted from the first day you used it' : ''}`
}

export function WorkHoursPerWeekChart({ weeks }: { weeks: Week[] }) {
  // The floor of 1 prevents a division by zero when no week has hours. With weeks of 10 and 20
  // hours the scale is 20, giving columns of 32 and 64 pixels; zero hours still gets 2.
  const scale = Math.max(1, ...weeks.map((week) => week.hours ?? 0))
  return (
    <div role="img" aria-label="Work hours per week" className="flex gap-2">
      {weeks.map((week, index) => {
        const { start, label, hours, tracked } = week
        const isRunning = index === weeks.length - 1
        return (
          <div
            key={start}
            title={titleOf(week, isRunning)}
            className="flex min-w-0 flex-1 flex-col items-center justify-end gap-1"
          >
            <span className="whitespace-nowrap text-caption tabular-nums">
              {hours == null ? '–' : formatWorkHours(hours)}
            </span>
            {hours == null ? (
              <span className="h-0.5 w-4 rounded-full bg-border" />
            ) : (
              <span
                className={cn(
                  'w-full max-w-10 rounded-t-[4px]',
                  tracked === 'full' && !isRunning ? 'bg-primary' : 'bg-primary/40',
                )}
                style={{ height: Math.max(2, Math.round((hours / scale) * FULL_HEIGHT)) }}
              />
            )}
            <span className="whitespace-nowrap text-caption text-muted-foreground">{label}</span>
          </div>
        )
      })}
    </div>
  )
}
