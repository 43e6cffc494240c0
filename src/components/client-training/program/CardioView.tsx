/*
 * Shows a plan's cardio workouts as tabs, with the schedule and the inline editor of the selected
 * one below. Loading, failure and an empty list each have their own notice, and the tabs need a
 * selected entry. Schedule changes go from `WhenBar` straight to `cardio.schedule` with the
 * selected id, while creating and deleting go through the program's dialogs. There is no local
 * state: a changed schedule is displayed once it comes back in the entry.
 */
import { HeartPulse, Plus } from 'lucide-react'
import { InlineWorkoutEditor } from '@/components/program/InlineWorkoutEditor'
import { PhaseWorkoutTabs } from '@/components/program/workouts/PhaseWorkoutTabs'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { ChoiceSelect } from '@/components/ui/Select'
import { SaveStatusIndicator } from '@/components/workout/SaveStatusIndicator'
import type { CardioEntry } from '@/hooks/client-training/useCardioProgram'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import {
  type CardioScheduling,
  cardioSchedulingLabel,
  DEFAULT_CARDIO_SCHEDULING,
  FIRST_FIXED_DAY,
  MOST_TIMES_A_WEEK,
  WEEKDAY_NAMES_SUN,
} from '@/lib/client-training/cardioScheduling'
import { LoadingBlock } from '../LoadingBlock'

/** The cardio workouts of a client's plan on the desk, each with its own schedule. */
export function CardioView({ program, showsStatus }: { program: ClientProgram; showsStatus: boolean }) {
  const { cardio, dialogs, fields } = program
  // `query` decides the notices and `selected` the editing part. The failure notice requires that
  // there is no data, so a failed refetch does not cover workouts already loaded. The editor is
  // keyed by the selected id and mounts anew for another workout, so what it holds locally does
  // not pass from one workout to the next.
  const { query, entries, selected } = cardio
  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-3">
        <h2 className="font-semibold text-subtitle">Cardio Program</h2>
        {showsStatus && <SaveStatusIndicator status={fields.status} />}
        <Button variant="outline" className="ml-auto" onClick={() => dialogs.createCardio.show()}>
          <Plus />
          Add Cardio Workout
        </Button>
      </div>
      {query.isPending && <LoadingBlock text="Loading cardio..." />}
      {query.isError && !query.data && (
        <LoadFailed what="The cardio workouts" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
      )}
      {query.data?.length === 0 && (
        <div className="rounded-panel border border-border bg-card">
          <EmptyState
            icon={<HeartPulse />}
            title="No cardio workouts yet"
            description="Create your first cardio workout"
            action={{ label: 'Create New', onClick: () => dialogs.createCardio.show() }}
          />
        </div>
      )}
      {selected && (
        <>
          <PhaseWorkoutTabs
            workouts={entries}
            activeWorkoutId={selected.id}
            hasRotation={false}
            onSelectWorkout={cardio.select}
            onCreateNew={() => dialogs.createCardio.show()}
            onRename={(id, name, seen) => cardio.rename.mutateAsync({ id, name, seen })}
            onDelete={(id) => dialogs.removeWorkout.show(entries.find((entry) => entry.id === id)!)}
          />
          <WhenBar entry={selected} onChange={(scheduling) => cardio.schedule(selected.id, scheduling)} />
          <InlineWorkoutEditor key={selected.id} workoutId={selected.id} workoutType="cardio" />
        </>
      )}
    </div>
  )
}

/**
 * The values are the two modes of a schedule, so the chosen option can be compared with
 * `scheduling.mode` directly. `as const` keeps them as literal types instead of plain strings.
 */
const MODES = [
  { value: 'day', label: 'Fixed day' },
  { value: 'frequency', label: 'Frequency' },
] as const

/**
 * A day's number is its position in the name list. The select works with strings, so the entry at
 * index 3 gets the value "3", and `WhenBar` turns it back with `Number` into `dayOfWeek: 3`. The
 * order of the names must therefore match the numbering of the stored days.
 */
const WEEKDAYS = WEEKDAY_NAMES_SUN.map((label, day) => ({ value: String(day), label }))

/**
 * Edits one entry's schedule and reports each change as a complete new value. Switching the mode
 * replaces the schedule with that mode's default, because a fixed day has no count and a frequency
 * has no day; the earlier choice is not kept here for switching back. The text at the right is
 * derived from the stored schedule and not from what is being typed.
 */
function WhenBar({ entry, onChange }: { entry: CardioEntry; onChange: (scheduling: CardioScheduling) => void }) {
  const { scheduling } = entry
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2 rounded-panel border border-border bg-card px-3 py-2 text-dense">
      <span className="font-medium">When</span>
      <SegmentedChoice
        aria-label="When"
        value={scheduling.mode}
        options={MODES}
        onChange={(mode) => onChange(mode === 'day' ? FIRST_FIXED_DAY : DEFAULT_CARDIO_SCHEDULING)}
      />
      {scheduling.mode === 'day' ? (
        <ChoiceSelect
          aria-label="Day of week"
          className="w-36"
          value={String(scheduling.dayOfWeek)}
          options={WEEKDAYS}
          onChange={(day) => onChange({ mode: 'day', dayOfWeek: Number(day) })}
        />
      ) : (
        <span className="flex items-center gap-2">
          <NumberField
            aria-label="Times per week"
            className="h-8 w-14 px-1 text-center"
            value={scheduling.timesPerWeek}
            onChange={(count) => {
              // Passes on only counts from 1 up to and including `MOST_TIMES_A_WEEK`. An emptied
              // field or a 0 is falsy and stops at the first check, so clearing the field in order
              // to type another number does not change the schedule.
              if (count && count >= 1 && count <= MOST_TIMES_A_WEEK)
                onChange({ mode: 'frequency', timesPerWeek: count })
            }}
          />
          times per week
        </span>
      )}
      <span className="ml-auto text-muted-foreground">{cardioSchedulingLabel(scheduling)}</span>
    </div>
  )
}
