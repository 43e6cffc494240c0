/*
 * Works out where workouts land on a program's calendar and returns new lists, leaving the given
 * schedule unchanged. A repetition yields only week and day pairs, which become entries with fresh
 * ids through the same builder that a rotation uses. Moving, rotating and copying take the whole
 * schedule and return it or, for a copy, only the entries to add.
 */
import { newId } from '@/lib/base/ids'
import { type EditorPhase, phaseOfWeek } from './editor'
import type { PhaseWorkoutItem } from './phaseWorkouts'
import type { ProgramScheduleEntry } from './records'
import { planRotation, type RotationPlan } from './rotation'
import { SHORT_DAYS } from './vocabulary'

/** How often something is put on the calendar. */
export interface ScheduleRepeat {
  frequency: 'Weekly'
  everyWeeks: number
  /** "Mon" to "Sun". */
  selectedDays: string[]
  /**
   * Length of the span in weeks, not the number of repetitions: 4 with every 2 weeks from week 3
   * gives weeks 3 and 5.
   */
  repeatWeeks: number
}

export interface Place {
  week: number
  day: number
}

type Workout = Pick<PhaseWorkoutItem, 'id' | 'name'>

export const newEntry = (workout: Workout, phaseId: string, { week, day }: Place): ProgramScheduleEntry => ({
  id: newId(),
  workout_id: workout.id,
  workout_name: workout.name,
  phase_id: phaseId,
  week_index: week,
  day_index: day,
})

/** The days of a repetition. It stays inside its phase. */
export function repeatedPlaces(phases: EditorPhase[], phaseId: string, from: number, repeat: ScheduleRepeat): Place[] {
  const days = repeat.selectedDays.map((name) => SHORT_DAYS.indexOf(name)).filter((day) => day >= 0)
  const places: Place[] = []
  // The step is at least 1, as a step of 0 would never end the loop.
  for (let offset = 0; offset < repeat.repeatWeeks; offset += Math.max(1, repeat.everyWeeks)) {
    const week = from + offset
    if (phaseOfWeek(phases, week)?.id === phaseId) places.push(...days.map((day) => ({ week, day })))
  }
  return places
}

export const moveEntry = (schedule: ProgramScheduleEntry[], entryId: string, { week, day }: Place) =>
  schedule.map((entry) => (entry.id === entryId ? { ...entry, week_index: week, day_index: day } : entry))

/** A rotation takes the place of whatever its phase has in those weeks. */
export function placeRotation(schedule: ProgramScheduleEntry[], plan: RotationPlan, workouts: Workout[]) {
  const isReplaced = ({ phase_id, week_index }: ProgramScheduleEntry) =>
    phase_id === plan.phaseId && week_index >= plan.fromWeek && week_index <= plan.toWeek
  // A workout that isn't in the list keeps its place, with an empty name.
  const placed = planRotation(plan).map(({ workoutId, ...place }) =>
    newEntry(workouts.find(({ id }) => id === workoutId) ?? { id: workoutId, name: '' }, plan.phaseId, place),
  )
  return [...schedule.filter((entry) => !isReplaced(entry)), ...placed]
}

/** The calendar of a copied phase, so many weeks later. */
export const copyEntries = (
  schedule: ProgramScheduleEntry[],
  from: string,
  to: string,
  copies: Map<string, string>,
  weeks: number,
): ProgramScheduleEntry[] =>
  schedule.flatMap((entry) => {
    const workout_id = copies.get(entry.workout_id)
    // Entries whose workout has no copy are left out, so that the new phase never points at the
    // old one's workouts.
    if (entry.phase_id !== from || !workout_id) return []
    return { ...entry, id: newId(), phase_id: to, workout_id, week_index: entry.week_index + weeks }
  })
