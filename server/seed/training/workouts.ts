/*
 * Turns the compact text of the plans into workouts with sections, groups and rows. A paragraph is
 * one workout: its title holds name, minutes and tag, and each further line is an exercise that
 * addLine appends to the groups so far. A phase can change the main lifts while they are read.
 * Nothing is stored here, but the exercises must already be in the store, since each row carries a
 * snapshot of its own.
 */
import { type LibraryExercise, toLibraryExercise } from '@/lib/exercises/records'
import { estimateWorkoutMinutes } from '@/lib/workout/estimate'
import { newExerciseGroup, newExerciseRow, newSection } from '@/lib/workout/factories'
import type { ExerciseGroup, ExerciseRow, WorkoutContent } from '@/lib/workout/records'
import { exercises } from '../../rooms/exercises/records'
import type { Store } from '../../store'
import { seededExerciseId } from '../exercises'

export interface SeedWorkout {
  name: string
  /** None when nobody has estimated it. */
  minutes: number | null
  tag?: string
  content: WorkoutContent
}

/** What a phase makes of a workout: sets added to its first two lifts, and repetitions taken off them. */
interface PhaseChange {
  sets: number
  reps: number
}

/** Exercises whose range in plans.ts means seconds. */
const HELD = new Set(['Plank', 'Side Plank', 'Single-Leg Balance', "Farmer's Carry"])
const LINE = /^(\+ )?(.+) (\d+)x(\d+)-(\d+) @(\d+) (\d+)$/

/** Reads workouts as they stand in plans.ts. */
export function workoutsFrom(store: Store, text: string, change: PhaseChange = { sets: 0, reps: 0 }): SeedWorkout[] {
  // Exactly one empty line parts two workouts. With a second one the next title would be taken for
  // an exercise, and addLine would throw.
  return text
    .trim()
    .split('\n\n')
    .map((paragraph) => {
      const [title = '', ...lines] = paragraph.split('\n')
      const [name = '', minutes, tag] = title.split(' | ')
      const groups = lines.reduce<ExerciseGroup[]>((all, line, index) => addLine(store, all, line, index, change), [])
      const section = { ...newSection(), name: 'Main work', groups }
      // The minutes in the title count only when the estimate gives none.
      return {
        name,
        minutes: estimateWorkoutMinutes([section]) ?? Number(minutes),
        tag,
        content: { notes: '', sections: [section], volumeTrackingEnabled: true },
      }
    })
}

function addLine(store: Store, groups: ExerciseGroup[], line: string, index: number, change: PhaseChange) {
  const found = LINE.exec(line)
  if (!found) throw new Error(`Not an exercise: "${line}"`)
  const [, joined, name, sets, low, high, inReserve, rest] = found
  // Only the first two rows can change, and only if their range starts below 12. With one set more
  // and two reps less, 4x6-8 becomes 5 sets of 4-6, while 3x12-15 stays as it is.
  const isMainLift = index < 2 && Number(low) < 12
  const less = isMainLift ? change.reps : 0
  const range = `${Number(low) - less}-${Number(high) - less}`
  const isHeld = HELD.has(name!)
  const row: ExerciseRow = {
    ...newExerciseRow(0, {
      defaultSets: Number(sets) + (isMainLift ? change.sets : 0),
      metric1Type: isHeld ? 'time' : 'reps',
      defaultMetric1Value: isHeld ? `${range} sec` : range,
      defaultMetric2Value: inReserve,
      defaultRestTime: `${rest} sec`,
    }),
    exerciseId: seededExerciseId(name!),
    exercise: snapshot(store, name!),
    rowKind: 'standard',
  }
  const last = groups.at(-1)
  // A joined row turns the last group into a superset and takes the next position in it. On the
  // first line there is no group to join, so the row starts one.
  if (joined && last) {
    const exercises = [...last.exercises, { ...row, orderIndex: last.exercises.length }]
    return [...groups.slice(0, -1), { ...last, type: 'superset' as const, exercises }]
  }
  return [...groups, { ...newExerciseGroup(groups.length), exercises: [row] }]
}

/** When the piece of a library was made that has so many behind it, itself included: it grows over months. */
export const madeBefore = (today: Date, back: number) =>
  new Date(today.getTime() - (back * 19 - 7) * 86_400_000).toISOString()

export const snapshot = (store: Store, name: string): LibraryExercise =>
  toLibraryExercise(store.must(exercises, seededExerciseId(name)), new Map())
