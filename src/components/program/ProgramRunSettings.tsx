/*
 * Shows how a program runs and reports each choice to the caller, who holds the value. A program
 * with a schedule gets a select between its own calendar and running in order; one without gets
 * two options, with weekdays to pick or a weekly target to type. Both forms report only the fields
 * that change, and these are merged into the current value on their way up. The notes under the
 * calendar choice are worked out from the program and the start date at render and are not part of
 * the value.
 */
import { Info } from 'lucide-react'
import { useId } from 'react'
import { Badge } from '@/components/ui/Badge'
import { NumberField } from '@/components/ui/NumberField'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { useProgramPreviewData } from '@/hooks/program/useProgramPreviewData'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import { type Program, programLength, type RunMode } from '@/lib/program/records'
import { calendarNotes, hasSchedule, type ProgramRun, scheduledWorkouts, spreadNote } from '@/lib/program/run'
import { RunOption } from './RunOption'
import { WeekdayPicker } from './WeekdayPicker'

/**
 * Monday, Wednesday and Friday, counted from Monday as 1. They fill in when the calendar is chosen
 * while no day is picked.
 */
const USUAL_DAYS = [1, 3, 5]

interface ProgramRunSettingsProps<Run> {
  /**
   * Without an id the settings still work, but the note on how the workouts spread is left out,
   * because its data is fetched by program.
   */
  program: Pick<Program, 'schedule_json' | 'phases' | 'run_mode'> & Partial<Pick<Program, 'id'>>
  value: Run
  onChange: (run: Run) => void
  startDate: IsoDay
  /** Smaller, with the choices below each other. */
  compact?: boolean
}

/** How a program runs for the clients who get it: on days of the week, or in order with a weekly target. */
export function ProgramRunSettings<Run extends Partial<ProgramRun>>({
  program,
  value,
  onChange,
  startDate,
  compact = false,
}: ProgramRunSettingsProps<Run>) {
  const form = {
    program,
    value,
    startDate,
    compact,
    // Fields not named in the change are kept, including those a wider Run type adds. The merge
    // starts from the value of this render, so a second call before the next render would undo the
    // first; fields that change together must go in one call.
    onChange: (change: Partial<ProgramRun>) => onChange({ ...value, ...change }),
  }
  return (
    <div className={cn('flex flex-col gap-2.5', compact ? 'text-xs' : 'text-dense')}>
      {hasSchedule(program) ? <OwnCalendar {...form} /> : <NoCalendar {...form} />}
      <p className="text-muted-foreground text-xs">
        Progressions: {value.progression_basis === 'cycle' ? 'per cycle' : 'per week'} (from the program). Optional
        workouts are not part of the rotation.
      </p>
    </div>
  )
}

/**
 * The forms get every prop filled in, with the default of compact applied. The id inside program
 * stays optional, since Required reaches only the outer fields.
 */
type FormProps = Required<ProgramRunSettingsProps<Partial<ProgramRun>>>

/**
 * A missing run mode counts as calendar. Switching either way empties the days, since here the
 * days come from the program's own schedule and not from a pick.
 */
function OwnCalendar({ program, value, onChange, startDate }: FormProps) {
  const captionId = useId()
  const workouts = pluralize(scheduledWorkouts(program).length, 'workout')
  const weeks = programLength(program.phases)
  return (
    <>
      <div className="grid gap-1.5">
        <span id={captionId} className="font-medium">
          How it runs
        </span>
        <Select
          value={value.run_mode ?? 'calendar'}
          onValueChange={(mode) => onChange({ run_mode: mode as RunMode, days: [] })}
        >
          <SelectTrigger
            aria-labelledby={captionId}
            className="h-auto min-h-9 py-1.5 touch:h-auto touch:min-h-11 [&>span]:whitespace-normal"
          >
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="calendar">
              Calendar · copied from the program ({workouts}, {pluralize(weeks, 'week')})
            </SelectItem>
            <SelectItem value="in_order">In order · no fixed days</SelectItem>
          </SelectContent>
        </Select>
      </div>
      {value.run_mode === 'in_order' ? (
        <WeeklyTarget value={value} onChange={onChange} />
      ) : (
        calendarNotes(program, startDate).map((note) => <Note key={note}>{note}</Note>)
      )}
    </>
  )
}

const Note = ({ children }: { children: string }) => (
  <p className="flex gap-2 rounded-control bg-muted px-3 py-2 text-muted-foreground text-xs leading-relaxed">
    <Info className="mt-0.5 size-3.5 shrink-0" aria-hidden />
    <span className="wrap-anywhere min-w-0">{children}</span>
  </p>
)

/**
 * Days and mode may both be missing: no days reads as an empty list, and any mode but "in_order"
 * shows the calendar option as chosen. Choosing the calendar keeps days picked before, so [2]
 * stays [2], while an empty list becomes [1, 3, 5]. Unticking the last day in the picker does
 * leave the list empty.
 */
function NoCalendar({ program, value, onChange, startDate, compact }: FormProps) {
  const days = value.days ?? []
  const isInOrder = value.run_mode === 'in_order'

  return (
    <fieldset className="rounded-card border border-border p-3">
      <legend className="sr-only">How it runs</legend>
      <p className="mb-2.5 font-medium">This program has no calendar. How should the client run it?</p>
      <div className={cn('grid gap-2', !compact && 'sm:grid-cols-2')}>
        <RunOption
          title="Calendar · pick days"
          label="Calendar · pick days"
          selected={!isInOrder}
          onSelect={() => onChange({ run_mode: 'calendar', days: days.length > 0 ? days : USUAL_DAYS })}
        >
          <p className="text-muted-foreground">
            The workouts are spread over the days you choose, in order, for the whole block.
          </p>
          <WeekdayPicker
            value={days}
            isInForce={!isInOrder}
            onChange={(picked) => onChange({ run_mode: 'calendar', days: picked })}
          />
          {program.id && !isInOrder && (
            <SpreadNote program={{ ...program, id: program.id }} days={days} startDate={startDate} />
          )}
        </RunOption>
        <RunOption
          title={<WeeklyTarget value={value} onChange={onChange} />}
          label="In order"
          selected={isInOrder}
          onSelect={() => onChange({ run_mode: 'in_order' })}
        >
          <p className="text-muted-foreground">No fixed days. The client follows the order and the weekly target.</p>
          {program.run_mode === 'in_order' && <Badge variant="outline">Default of the program</Badge>}
        </RunOption>
      </div>
    </fieldset>
  )
}

interface SpreadNoteProps {
  program: Pick<Program, 'id' | 'phases'>
  days: number[]
  startDate: IsoDay
}

/**
 * A component of its own so that the preview data is asked for only while it is rendered, which
 * needs a program id and the calendar choice.
 */
function SpreadNote({ program, days, startDate }: SpreadNoteProps) {
  const { workouts } = useProgramPreviewData(program)
  // Workouts are matched to phases by position, so both lists must keep the same order. A phase
  // whose data has not arrived counts as having no workouts.
  const phases = (program.phases ?? []).map((phase, at) => ({ ...phase, workouts: workouts[at]?.data ?? [] }))
  const note = startDate && spreadNote(phases, days, startDate)
  return note && <Note>{note}</Note>
}

/** "In order · 3 workouts per week": the title of that choice, with its field. */
export function WeeklyTarget({ value, onChange }: Pick<FormProps, 'value' | 'onChange'>) {
  // In NoCalendar this stands inside a RunOption, which selects itself on a click anywhere in it,
  // so the field stops its own clicks. A changed number sends the mode along with it: typing 4
  // while the calendar is chosen switches to in order with a target of 4.
  return (
    <span className="inline-flex flex-wrap items-center gap-1.5">
      In order ·
      <NumberField
        min={1}
        max={14}
        aria-label="Workouts per week"
        className="h-7 w-12 px-1 text-center touch:h-11"
        value={value.sessions_per_week}
        onClick={(event) => event.stopPropagation()}
        onChange={(sessions_per_week) => onChange({ run_mode: 'in_order', sessions_per_week })}
      />
      workouts per week
    </span>
  )
}
