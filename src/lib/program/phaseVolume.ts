/*
 * Adds up training volume per muscle over several workouts. Each workout goes through
 * computeMuscleVolume on its own; its rows are summed in one map by muscle, its left-out exercises
 * are gathered in another, and the finished sums are rounded and sorted at the end.
 */
import type { WorkoutSection } from '@/lib/workout/records'
import {
  computeMuscleVolume,
  type MuscleVolume,
  type MuscleVolumeResult,
  twoDecimals,
  type VolumeExerciseMap,
  type VolumeOptions,
} from '@/lib/workout/volume'

export interface PhaseVolume {
  /** Each with the number of workouts that train the muscle; the most trained first. */
  volumes: (MuscleVolume & { workoutCount: number })[]
  excludedExercises: MuscleVolumeResult['excludedExercises']
}

/** The sets that one pass through several workouts gives each muscle. */
export function phaseVolume(
  workouts: { sections: WorkoutSection[] }[],
  exercises: VolumeExerciseMap,
  options: VolumeOptions,
): PhaseVolume {
  const sums = new Map<string, { direct: number; fractional: number; workoutCount: number }>()
  const excluded = new Map<string, PhaseVolume['excludedExercises'][number]>()
  for (const { sections } of workouts) {
    const { volumes, excludedExercises } = computeMuscleVolume(sections, exercises, options)
    // Keyed by name and reason together, so an exercise left out of three workouts for one reason
    // is listed once, but twice when the reasons differ.
    for (const one of excludedExercises) excluded.set(JSON.stringify([one.name, one.reason]), one)
    for (const { muscle, directSets, fractionalSets } of volumes) {
      const sum = sums.get(muscle) ?? { direct: 0, fractional: 0, workoutCount: 0 }
      sums.set(muscle, {
        direct: sum.direct + directSets,
        fractional: sum.fractional + fractionalSets,
        workoutCount: sum.workoutCount + 1,
      })
    }
  }
  const volumes = [...sums].map(([muscle, { direct, fractional, workoutCount }]) => ({
    muscle,
    directSets: twoDecimals(direct),
    fractionalSets: twoDecimals(fractional),
    totalSets: twoDecimals(direct + fractional),
    workoutCount,
  }))
  // The sort is stable: muscles with equal totals keep the order in which the workouts first named
  // them.
  return { volumes: volumes.sort((a, b) => b.totalSets - a.totalSets), excludedExercises: [...excluded.values()] }
}
