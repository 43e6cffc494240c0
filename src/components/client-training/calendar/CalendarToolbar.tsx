/*
 * Draws two strips of controls without any state of their own: how the program runs, and the month
 * shown together with the actions on the calendar. Each choice goes out through a callback, and
 * the strips show it once the caller passes the new value back in. An optional callback also
 * decides whether its button is drawn.
 */
import { addMonths, format } from 'date-fns'
import { CalendarX, ChevronLeft, ChevronRight, HeartPulse, Plus, Repeat, Salad } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import type { ClientPlanRunInfo } from '@/lib/client-training/records'
import type { ProgressionBasis, RunMode } from '@/lib/program/records'

/**
 * The const assertion keeps the values as literal types, so that they fit RunMode; as plain
 * strings they would not.
 */
const RUN_MODES = [
  { value: 'calendar', label: 'Calendar' },
  { value: 'in_order', label: 'In order' },
] as const
const BASES = [
  { value: 'week', label: 'Per week' },
  { value: 'cycle', label: 'Per cycle' },
] as const

interface RunStripProps {
  runInfo: ClientPlanRunInfo
  /**
   * Reports the mode picked and changes nothing here: the value shown goes on coming from runInfo.
   */
  onRunMode: (mode: RunMode) => void
  onBasis: (basis: ProgressionBasis) => void
  /** Left out without phases. */
  onRotate?: () => void
}

/** How the client's program runs. */
export function RunStrip({ runInfo, onRunMode, onBasis, onRotate }: RunStripProps) {
  // These defaults stand in for undefined, so a plan without the fields shows as Calendar with
  // weekly progressions.
  const { run_mode: mode = 'calendar', sessions_per_week: perWeek, progression_basis: basis = 'week' } = runInfo
  // The weekly count stands beside In order alone, even if runInfo has one in Calendar mode.
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 text-dense">
      <div className="flex flex-wrap items-center gap-2">
        <span className="text-muted-foreground">Runs as</span>
        <SegmentedChoice aria-label="Runs as" value={mode} options={RUN_MODES} onChange={onRunMode} />
        {mode === 'in_order' && perWeek && <span>· {perWeek} a week</span>}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <span className="text-muted-foreground">Progressions</span>
        <SegmentedChoice aria-label="Progressions" value={basis} options={BASES} onChange={onBasis} />
      </div>
      {onRotate && (
        <Button variant="outline" className="ml-auto" onClick={onRotate}>
          <Repeat />
          Rotate workouts
        </Button>
      )}
    </div>
  )
}

interface CalendarToolbarProps {
  /**
   * Any day of the month will do: the heading shows month and year, and the arrows count from this
   * date.
   */
  month: Date
  /** The client's. */
  today: IsoDay
  /**
   * Gets a date somewhere in the month to show, not always its first day.
   */
  onSelectMonth: (date: Date) => void
  onClear: () => void
  /** Left out without a program. */
  onFatigue?: () => void
  onDiet: () => void
  onAdd: () => void
}

/**
 * addMonths stops at the end of a shorter month, so 31 January moves to 28 or 29 February and does
 * not skip into March. Going back from 28 February gives 28 January: the month is right, though
 * the day has changed. The Today button goes by the client's date, which at the turn of a month
 * can lie in another month than the user's own.
 */
export const CalendarToolbar = ({ month, today, onSelectMonth, ...props }: CalendarToolbarProps) => (
  <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
    <h2 aria-live="polite" className="min-w-36 font-semibold text-subtitle">
      {format(month, 'MMMM yyyy')}
    </h2>
    <div className="flex items-center gap-1">
      <Button
        variant="ghost"
        size="icon"
        aria-label="Previous month"
        onClick={() => onSelectMonth(addMonths(month, -1))}
      >
        <ChevronLeft />
      </Button>
      <Button variant="outline" onClick={() => onSelectMonth(fromIsoDate(today))}>
        Today
      </Button>
      <Button variant="ghost" size="icon" aria-label="Next month" onClick={() => onSelectMonth(addMonths(month, 1))}>
        <ChevronRight />
      </Button>
    </div>
    <div className="ml-auto flex flex-wrap items-center gap-2">
      <Button variant="outline" onClick={props.onClear}>
        <CalendarX />
        Clear
      </Button>
      {props.onFatigue && (
        <Button variant="outline" onClick={props.onFatigue}>
          <HeartPulse />
          Fatigue
        </Button>
      )}
      <Button variant="outline" onClick={props.onDiet}>
        <Salad />
        Diet
      </Button>
      <Button onClick={props.onAdd}>
        <Plus />
        Add Activity
      </Button>
    </div>
  </div>
)
