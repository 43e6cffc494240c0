/*
 * A two-way switch for the day on which a client's weeks begin, with a link back to the
 * organisation's default. It holds no state: the pressed button follows weekDisplay.mode, and a
 * click only calls update or reset on that object.
 */
import { RotateCcw } from 'lucide-react'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { cn } from '@/lib/base/classes'

/**
 * The order here is the order of the buttons. With "as const" each mode keeps its literal type, so
 * update receives one of these two values and not just any string. The mode also forms the test
 * id, as in dd-week-runs-monday_sunday.
 */
const MODES = [
  { mode: 'checkin_to_checkin', label: 'Check-in → Check-in' },
  { mode: 'monday_sunday', label: 'Mon → Sun' },
] as const

/** Unlike the columns, the weeks are no matter of one coach's view. */
export const WEEK_RUNS_NOTE = "The client's weeks on every screen, also for colleagues."

/** On which day this client's weeks begin. It is a setting of the client, not of the columns. */
export function WeekRuns({ weekDisplay }: Pick<DailyDataController, 'weekDisplay'>) {
  // The reset link appears only while the client's own setting overrides the default, since
  // otherwise there is nothing to go back to.
  return (
    <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-dense">
      <span className="text-muted-foreground">Week runs</span>
      <div role="group" aria-label="Week runs" className="flex rounded-control bg-muted p-0.5">
        {MODES.map(({ mode, label }) => (
          <button
            key={mode}
            type="button"
            data-testid={`dd-week-runs-${mode}`}
            aria-pressed={weekDisplay.mode === mode}
            onClick={() => weekDisplay.update(mode)}
            className={cn(
              'h-7 rounded-[6px] px-2 font-medium text-caption text-muted-foreground touch:h-11',
              weekDisplay.mode === mode && 'bg-card text-foreground shadow-hairline',
            )}
          >
            {label}
          </button>
        ))}
      </div>
      <p className="w-full text-caption text-muted-foreground leading-4">{WEEK_RUNS_NOTE}</p>
      {weekDisplay.isOverridden && (
        <button
          type="button"
          data-testid="dd-week-runs-reset"
          onClick={weekDisplay.reset}
          className="finger-margin relative inline-flex items-center gap-1 text-caption text-primary hover:underline"
        >
          <RotateCcw className="size-3" />
          Reset to org default
        </button>
      )}
    </div>
  )
}
