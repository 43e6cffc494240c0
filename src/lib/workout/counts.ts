import { toIntOrUndefined } from './numbers'
import type { ExerciseGroup, ExerciseRow, WorkoutSection } from './records'

export const DEFAULT_SETS = 3

/** A slot without an exercise counts as nothing. */
export const isCounted = (row: ExerciseRow) => Boolean(row.exerciseId)

/** The row's sets: its own, else those of the first row of its superset, else 3. */
export function exerciseSetCount(row: ExerciseRow, group?: ExerciseGroup): number {
  if (typeof row.setsCount === 'number') return row.setsCount
  const shared = group?.type === 'superset' ? group.exercises[0]?.setsCount : undefined
  return typeof shared === 'number' ? shared : DEFAULT_SETS
}

/** The sets of a timed section. Only the general protocol has any; the others run against the clock. */
export function timedSetCount(section: WorkoutSection): number {
  if ((section.timedProtocol ?? 'general') !== 'general') return 0
  let sets = 0
  for (const group of section.groups) {
    for (const row of group.exercises) {
      if (isCounted(row)) sets += positiveCount(group.type === 'superset' ? group.timedRounds : row.timed?.rounds)
    }
  }
  return sets * positiveCount(section.timedSettings?.general?.rounds)
}

function positiveCount(value: unknown): number {
  const count = toIntOrUndefined(value)
  return count !== undefined && count > 0 ? count : 1
}

export function sectionStats(section: WorkoutSection): { exerciseCount: number; setCount: number } {
  let exerciseCount = 0
  let setCount = 0
  for (const group of section.groups) {
    for (const row of group.exercises.filter(isCounted)) {
      exerciseCount += 1
      if (!section.isTimed) setCount += exerciseSetCount(row, group)
    }
  }
  return { exerciseCount, setCount }
}

export interface WorkoutStats {
  totalExercises: number
  totalSets: number
}

export function workoutStats(sections: WorkoutSection[]): WorkoutStats {
  const stats: WorkoutStats = { totalExercises: 0, totalSets: 0 }
  for (const section of sections) {
    const { exerciseCount, setCount } = sectionStats(section)
    stats.totalExercises += exerciseCount
    stats.totalSets += section.isTimed ? timedSetCount(section) : setCount
  }
  return stats
}
