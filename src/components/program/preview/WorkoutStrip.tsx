/*
 * Shows the workouts of a phase as a row of buttons that wraps, with the notes and sections of the
 * chosen one below. The choice is kept here as an id and resolved against the current list on each
 * render, so the buttons and the panel agree on one workout.
 */
import { useState } from 'react'
import { NotesExpander } from '@/components/workout/NotesExpander'
import { SectionsPreview } from '@/components/workout/SectionsPreview'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { countExerciseRows } from '@/lib/program/phaseWorkouts'
import { workoutDayLabel } from '@/lib/program/preview'
import type { WorkoutSession } from '@/lib/workout/records'

/** The workouts of a phase beside each other, and the chosen one below. */
export function WorkoutStrip({ workouts }: { workouts: WorkoutSession[] }) {
  const [chosenId, setChosenId] = useState<string | null>(null)
  // Before a click, or when the chosen workout has left the list, the first one counts as chosen.
  // With workouts a and b, null gives a, a click on b gives b, and if b is then removed it is a
  // again. An empty list gives undefined, and no panel is drawn. The panel is keyed by the
  // workout's id, so state inside it does not carry over to the next choice.
  const chosen = workouts.find(({ id }) => id === chosenId) ?? workouts[0]
  return (
    <>
      <div className="flex flex-wrap gap-2">
        {workouts.map((workout) => (
          <WorkoutButton
            key={workout.id}
            workout={workout}
            isChosen={workout === chosen}
            onChoose={() => setChosenId(workout.id)}
          />
        ))}
      </div>
      {chosen && (
        <div key={chosen.id} className="flex flex-col gap-3 rounded-card border border-border p-3">
          <NotesExpander value={chosen.content_json?.notes} />
          <SectionsPreview sections={chosen.content_json?.sections ?? []} cardio={chosen.workout_type === 'cardio'} />
        </div>
      )}
    </>
  )
}

interface WorkoutButtonProps {
  workout: WorkoutSession
  isChosen: boolean
  onChoose: () => void
}

function WorkoutButton({ workout, isChosen, onChoose }: WorkoutButtonProps) {
  const name = workout.name || 'Untitled'
  const count = countExerciseRows(workout)
  // Parts without a value are dropped before joining, so a missing or zero duration leaves no
  // stray separator.
  const details = [
    workoutDayLabel(workout),
    `${count} ex`,
    workout.estimated_minutes ? `~${workout.estimated_minutes} min` : null,
  ]
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      title={`${name} (${pluralize(count, 'exercise')})`}
      onClick={onChoose}
      className={cn(
        'min-h-11 min-w-0 max-w-full rounded-control border px-3 py-1.5 text-left transition-colors',
        isChosen ? 'border-primary bg-primary/5' : 'border-border bg-card hover:bg-accent/60',
      )}
    >
      <span className="wrap-anywhere block font-medium text-dense">{name}</span>
      <span className="block text-muted-foreground text-xs">{details.filter(Boolean).join(' · ')}</span>
    </button>
  )
}
