import type { ExerciseGroup, ExerciseRow, WorkoutSection } from '@/lib/workout/records'
import { computeMuscleVolume, twoDecimals, type VolumeExerciseMap, type VolumeOptions } from '@/lib/workout/volume'
import { sectionsOfContent } from './contentRows'
import type { ClientVolume, PlannedVolume } from './statistics'

export type VolumeRules = Pick<VolumeOptions, 'mode' | 'fractionalValue' | 'countingModalities'>

/** Sets, sets and kilograms. */
export interface MuscleWeekVolume {
  planned: number
  done: number
  tonnes: number
}

/** By muscle slug. */
export type MuscleWeek = Record<string, MuscleWeekVolume>

export interface MuscleVolumeWeeks {
  /** By the first day of the week. */
  byWeek: Record<string, MuscleWeek>
  /** Every muscle of any week, sorted. */
  muscles: string[]
}

/** What each muscle was given to do and did, week by week. */
export function muscleVolumeByWeek(
  volume: ClientVolume,
  exercises: VolumeExerciseMap,
  rules: VolumeRules,
): MuscleVolumeWeeks {
  const byWeek: MuscleVolumeWeeks['byWeek'] = {}
  const muscles = new Set<string>()
  for (const { week_start, planned, done } of volume.weeks) {
    const week: MuscleWeek = {}
    byWeek[week_start] = week
    const add = (kind: keyof MuscleWeekVolume, sections: WorkoutSection[], countOnVolume = true) => {
      for (const { muscle, totalSets } of computeMuscleVolume(sections, exercises, { ...rules, countOnVolume })
        .volumes) {
        muscles.add(muscle)
        week[muscle] ??= { planned: 0, done: 0, tonnes: 0 }
        week[muscle][kind] = twoDecimals(week[muscle][kind] + totalSets)
      }
    }
    for (const { workout_session_id, overrides } of planned) {
      const workout = volume.workouts[workout_session_id]
      if (!workout) continue
      add(
        'planned',
        applySetOverrides(sectionsOfContent(workout.content_json), overrides),
        workout.workout_type !== 'cardio',
      )
    }
    add('done', loggedWorkoutAsPlan(done.map(({ exercise_id, sets }) => ({ exercise_id, amount: sets }))))
    add(
      'tonnes',
      loggedWorkoutAsPlan(done.map(({ exercise_id, tonnes_kg }) => ({ exercise_id, amount: Number(tonnes_kg) }))),
    )
  }
  return { byWeek, muscles: [...muscles].sort() }
}

/** The sections with the set counts that the week prescribes for some of their rows. */
export function applySetOverrides(sections: WorkoutSection[], overrides: PlannedVolume['overrides']): WorkoutSection[] {
  const withOverride = (row: ExerciseRow): ExerciseRow => {
    const sets = overrides[row.id]?.sets
    return sets == null || sets === '' ? row : { ...row, setsCount: Number(sets) }
  }
  return sections.map((section) => ({
    ...section,
    groups: section.groups.map((group) => ({ ...group, exercises: (group.exercises ?? []).map(withOverride) })),
  }))
}

/** Logged amounts of exercises as a workout whose rows have these set counts, to be counted by the same rules. */
export function loggedWorkoutAsPlan(done: { exercise_id: string; amount: number }[]): WorkoutSection[] {
  const groups = done.map(({ exercise_id, amount }, orderIndex) => ({
    id: exercise_id,
    type: 'single' as const,
    orderIndex,
    exercises: [{ id: exercise_id, exerciseId: exercise_id, setsCount: amount } as ExerciseRow],
  })) satisfies ExerciseGroup[]
  return [
    { id: 'logged', name: 'Logged', instructionsText: '', orderIndex: 0, isTimed: false, countOnVolume: true, groups },
  ]
}
