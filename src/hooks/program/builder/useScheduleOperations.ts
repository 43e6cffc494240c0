/*
 * Turns the calendar's actions into new versions of the program's schedule. Each edit starts from
 * the newest program in the undo history, leaves out entries whose workouts are gone, builds a new
 * list and hands it to `commit`, which puts it into the program through `set`. The clearing
 * actions share `clear` and differ in the entries they match and the words they show.
 */
import type { RecordEditor } from '@/hooks/editing/useRecordEditor'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { type EditorProgram, presentSchedule, type WorkoutsByPhase } from '@/lib/program/editor'
import type { ProgramScheduleEntry } from '@/lib/program/records'
import type { RotationPlan } from '@/lib/program/rotation'
import {
  moveEntry,
  newEntry,
  type Place,
  placeRotation,
  repeatedPlaces,
  type ScheduleRepeat,
} from '@/lib/program/schedule'

/** The calendar's own edits. Each is one step of its undo; the program's "Save" stores them. */
export function useScheduleOperations(
  { set, history }: Pick<RecordEditor<EditorProgram>, 'set' | 'history'>,
  workouts: WorkoutsByPhase,
) {
  // The other fields of the program are carried over, so an edit replaces the schedule alone. As
  // the lists passed in start from `current()`, entries of workouts that are gone leave the
  // program with the first commit.
  const commit = (schedule: ProgramScheduleEntry[]) => set((program) => ({ ...program, schedule }))
  /** As the coach sees it: without workouts that are gone. */
  const current = () => presentSchedule(history.current().schedule, workouts)
  const workoutOf = (phaseId: string, workoutId: string) => workouts.get(phaseId)?.find(({ id }) => id === workoutId)

  function clear(isCleared: (entry: ProgramScheduleEntry) => boolean, title: string, emptyTitle: string) {
    const kept = current().filter((entry) => !isCleared(entry))
    const count = current().length - kept.length
    // With nothing to remove there is no commit, so the program stays as it is and undo has
    // nothing extra to step through.
    if (count === 0) return void toast.info(emptyTitle)
    commit(kept)
    toast.success(title, {
      description: `Removed ${count} workout(s). Press Undo (Ctrl+Z) to bring them back.`,
    })
  }

  return {
    onScheduleWorkout: (phaseId: string, workoutId: string, place: Place) => {
      const workout = workoutOf(phaseId, workoutId)
      if (workout) commit([...current(), newEntry(workout, phaseId, place)])
    },
    onScheduleWithRepeat: (phaseId: string, workoutId: string, { week }: Place, repeat: ScheduleRepeat) => {
      const workout = workoutOf(phaseId, workoutId)
      if (!workout) return
      // Of the place only the week is used, as the start of the repeat. The repeat decides about
      // the places.
      const places = repeatedPlaces(history.current().phases, phaseId, week, repeat)
      if (places.length > 0) commit([...current(), ...places.map((place) => newEntry(workout, phaseId, place))])
      toast.success('Workouts scheduled', { description: `${places.length} workout(s) added to schedule` })
    },
    onRemoveScheduledWorkout: (entryId: string) => commit(current().filter(({ id }) => id !== entryId)),
    onDuplicateScheduledWorkout: (entry: ProgramScheduleEntry) => {
      // The copy keeps its phase, week and all else. It needs its own id because removing and
      // moving find an entry by id.
      commit([...current(), { ...entry, id: newId() }])
      toast.success('Workout duplicated')
    },
    onMoveScheduledWorkout: (entryId: string, place: Place) => commit(moveEntry(current(), entryId, place)),
    onClearWeek: (week: number) =>
      clear((entry) => entry.week_index === week, `Cleared Week ${week}`, 'Week is already empty'),
    onClearWeeks: (first: number, last: number) =>
      clear(
        ({ week_index }) => week_index >= first && week_index <= last,
        `Cleared Weeks ${first}–${last}`,
        'These weeks are already empty',
      ),
    onClearPhase: (phaseId: string) => {
      // An empty name also falls back to "Phase", which is why this is not `??`.
      const name = history.current().phases.find(({ id }) => id === phaseId)?.name || 'Phase'
      clear((entry) => entry.phase_id === phaseId, `Cleared "${name}"`, 'Phase schedule is already empty')
    },
    onClearAll: () => clear(() => true, 'Cleared all workouts', 'The calendar has no workouts'),
    placeRotation: (plan: RotationPlan) => commit(placeRotation(current(), plan, workouts.get(plan.phaseId) ?? [])),
    onUndo: history.undo,
    onRedo: history.redo,
    canUndo: history.canUndo,
    canRedo: history.canRedo,
  }
}
