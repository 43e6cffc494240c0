/*
 * Shows the workouts done out of those planned for one week, next to a row of small bars for the
 * recent weeks. The header picks out the running and the shown week by their start days and passes
 * these as flags to WeekBar, which works out its own height, colour and text.
 */
import { cn } from '@/lib/base/classes'
import type { WeekStats } from '@/lib/training-log/statistics'
import { plannedWorkouts, type WeekFillState, weekFillState, weekOfLabel } from '@/lib/training-log/weeks'

/**
 * The caption under the bars is fixed text and does not follow the length of weeks, so the caller
 * keeps the two in step.
 */
interface ConsistencyHeaderProps {
  /** The last eight, oldest first. */
  weeks: WeekStats[]
  /** The first day of the one that still runs. */
  runningWeek?: string
  /**
   * The week whose numbers are printed large. Its bar gets a dashed outline if it is among the
   * weeks.
   */
  shownWeek: WeekStats
  boxed?: boolean
  label?: string
}

/** The colour of a week's bar. */
const COMPLETION_DOT_CLASSES: Record<WeekFillState, string> = {
  full: 'bg-success',
  partial: 'bg-warning',
  none: 'bg-destructive',
  empty: 'bg-transparent',
}

/**
 * A floor in percent, so that a week with little or nothing done still shows its colour.
 */
const LEAST_FILL_PCT = 12

/** How many of a week's planned workouts were done, beside the weeks before. */
export function ConsistencyHeader(props: ConsistencyHeaderProps) {
  const { weeks, runningWeek, shownWeek, boxed = false, label = 'This week' } = props
  return (
    <div
      className={cn(
        'flex flex-wrap items-end justify-between gap-x-6 gap-y-2',
        boxed && 'rounded-card border border-border p-3',
      )}
    >
      <div>
        <p className="text-muted-foreground text-xs">{label}</p>
        <p className="text-dense">
          <b className="font-semibold text-lg tabular-nums">
            {shownWeek.workouts_done ?? 0} / {plannedWorkouts(shownWeek) ?? 0}
          </b>{' '}
          workouts
        </p>
      </div>
      <div>
        <div className="flex gap-1">
          {weeks.map((week) => (
            <WeekBar
              key={week.week_start}
              week={week}
              isRunning={week.week_start === runningWeek}
              isShown={week.week_start === shownWeek.week_start}
            />
          ))}
        </div>
        <p className="mt-1 text-right text-caption text-muted-foreground">last 8 weeks</p>
      </div>
    </div>
  )
}

function WeekBar({ week, isRunning, isShown }: { week: WeekStats; isRunning: boolean; isShown: boolean }) {
  const done = week.workouts_done ?? 0
  const planned = plannedWorkouts(week) ?? 0
  const state = weekFillState(done, planned)
  // An empty week skips the division. Otherwise 3 of 4 gives 75, 1 of 10 gives 10 and is raised to
  // 12, and 5 of 4 gives 125 and is cut to 100.
  const height = state === 'empty' ? 0 : Math.min(100, Math.max(LEAST_FILL_PCT, (done / planned) * 100))
  // Serves as both the tooltip and the accessible name, since the bar itself holds no text.
  const text = `${weekOfLabel(week.week_start)}: ${done} / ${planned}`
  return (
    <span
      role="img"
      aria-label={text}
      title={text}
      className={cn(
        'flex h-10 w-3 items-end overflow-hidden rounded-[3px] bg-muted',
        isShown && 'outline-1 outline-foreground/60 outline-offset-1 outline-dashed',
      )}
    >
      {/* There are workouts to go: nothing is missing yet. */}
      <span
        className={cn(
          'w-full',
          isRunning && state !== 'full' ? 'bg-muted-foreground/40' : COMPLETION_DOT_CLASSES[state],
        )}
        style={{ height: `${height}%` }}
      />
    </span>
  )
}
