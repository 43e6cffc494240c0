import { type Exercise, type LibraryRecord, primaryMusclesOf } from '@/lib/exercises/records'
import { canonicalOrNormalized, canonicalTaxonomyValue, muscleSlug } from '@/lib/exercises/taxonomy'
import { DEFAULT_VOLUME_COUNTING_MODALITIES } from '@/lib/settings/orgSettings'
import { isCardioRow } from './cardio'
import { exerciseSetCount } from './counts'
import type { ExerciseGroup, ExerciseRow, WorkoutSection } from './records'

/** What the count needs to know of an exercise. Read from the library, since rows hold the exercise as it once was. */
export interface VolumeExercise {
  name: string
  primary_muscle: string | null
  primary_muscles_json: string[] | null
  secondary_muscles_json: string[] | null
  exercise_type: string | null
  /** Share of each set that a muscle receives; replaces the muscle lists. */
  volume_allocation_json: Record<string, number> | null
}

export type VolumeExerciseMap = ReadonlyMap<string, VolumeExercise>

export interface VolumeOptions {
  /** Only "direct_and_fractional" counts secondary muscles. */
  mode: string
  /** What a set is worth for a secondary muscle. */
  fractionalValue: number
  countingModalities?: string[]
  /** False for cardio workouts: only sections that were told to count do. */
  countOnVolume?: boolean
}

export interface MuscleVolume {
  /** Slug, as `muscleSlug` gives it. */
  muscle: string
  directSets: number
  fractionalSets: number
  totalSets: number
}

export interface MuscleVolumeResult {
  /** The most trained muscle first. */
  volumes: MuscleVolume[]
  /** Every exercise left out, with the reason, so that nothing is missing silently. */
  excludedExercises: { name: string; reason: string }[]
}

const listOrNull = (value: unknown) => (Array.isArray(value) ? (value as string[]) : null)

export const toVolumeExercise = (exercise: Exercise): VolumeExercise => ({
  name: exercise.name,
  primary_muscle: exercise.primary_muscle ?? null,
  primary_muscles_json: listOrNull(exercise.primary_muscles_json),
  secondary_muscles_json: listOrNull(exercise.secondary_muscles_json),
  exercise_type: exercise.exercise_type ?? null,
  volume_allocation_json: exercise.volume_allocation_json ?? null,
})

export const buildVolumeExerciseMap = (exercises: LibraryRecord[]): VolumeExerciseMap =>
  new Map(exercises.map((exercise) => [exercise.id, toVolumeExercise(withoutUsualShares(exercise))]))

/**
 * With the muscles of an own or customised exercise, the editor stores the shares that the settings gave them that day.
 * They follow the settings of today. Those of the platform's exercises were chosen one by one, and an own video changes none.
 */
function withoutUsualShares(exercise: LibraryRecord): LibraryRecord {
  const { volume_allocation_json: shares, is_platform, has_override, platform_shares } = exercise
  if (platform_shares !== undefined) return { ...exercise, volume_allocation_json: platform_shares }
  if (!shares || (is_platform && !has_override)) return exercise
  const primary = primaryMusclesOf(exercise)
  const secondary = exercise.secondary_muscles_json ?? []
  const isUsual =
    primary.length > 0 &&
    Object.keys(shares).length === primary.length + secondary.length &&
    primary.every((muscle) => shares[muscle] === 1) &&
    secondary.every((muscle) => muscle in shares && shares[muscle] === shares[secondary[0]!])
  return isUsual ? { ...exercise, volume_allocation_json: null } : exercise
}

/** Whether a row asks for working sets. Runs and rides don't, unless their section of a cardio workout was told to count. */
export const asksForSets = (
  section: Pick<WorkoutSection, 'countOnVolume'>,
  workoutType: string | null | undefined,
  row: Partial<ExerciseRow>,
) => (workoutType === 'cardio' ? section.countOnVolume === true : section.countOnVolume !== false && !isCardioRow(row))

/** Whether the sets of a workout section count as training volume; those of a timed one only when told so. */
export function countsTowardVolume(section: { countOnVolume?: boolean | null; isTimed?: boolean | null }): boolean {
  return section.isTimed ? section.countOnVolume === true : section.countOnVolume !== false
}

/** The working sets that each muscle gets from these sections. Set counts may be fractions. */
export function computeMuscleVolume(
  sections: WorkoutSection[],
  exercises: VolumeExerciseMap,
  options: VolumeOptions,
): MuscleVolumeResult {
  const counted = new Set(
    (options.countingModalities ?? DEFAULT_VOLUME_COUNTING_MODALITIES).map((name) =>
      canonicalOrNormalized('modality', name),
    ),
  )
  const sums = new Map<string, { direct: number; fractional: number }>()
  const excludedExercises: MuscleVolumeResult['excludedExercises'] = []

  const credit = (muscle: string, kind: 'direct' | 'fractional', sets: number) => {
    const slug = muscleSlug(muscle)
    if (!slug) return
    const sum = sums.get(slug) ?? { direct: 0, fractional: 0 }
    sum[kind] += sets
    sums.set(slug, sum)
  }

  for (const section of sections) {
    for (const group of section.groups) {
      for (const row of group.exercises ?? []) {
        if (!row.exerciseId) continue
        const exercise = exercises.get(row.exerciseId)
        const reason = exclusionOf(row, group, section, exercise, counted, options.countOnVolume !== false)
        if (reason) {
          excludedExercises.push({ name: exercise?.name ?? row.exercise?.name ?? 'Unknown exercise', reason })
        } else if (reason === null) {
          creditMuscles(exercise!, exerciseSetCount(row, group), options, credit)
        }
      }
    }
  }

  const volumes = [...sums].map(([muscle, { direct, fractional }]) => ({
    muscle,
    directSets: twoDecimals(direct),
    fractionalSets: twoDecimals(fractional),
    totalSets: twoDecimals(direct + fractional),
  }))
  return { volumes: volumes.sort((a, b) => b.totalSets - a.totalSets), excludedExercises }
}

/** Why a row doesn't count: a reason to tell, "" when that is nothing to tell, null when it counts. The first rule wins. */
function exclusionOf(
  row: ExerciseRow,
  group: ExerciseGroup,
  section: WorkoutSection,
  exercise: VolumeExercise | undefined,
  counted: Set<string | null>,
  workoutCounts: boolean,
): string | null {
  if (!exercise) return 'Exercise not found'
  if (!workoutCounts && section.countOnVolume !== true) return 'Session excluded from volume'
  if (!countsTowardVolume(section)) return section.isTimed && section.countOnVolume !== false ? 'Timed section' : ''
  if (exerciseSetCount(row, group) === 0) return ''
  const modality = canonicalTaxonomyValue('modality', exercise.exercise_type)
  if (modality && !counted.has(modality)) return modality
  return exercise.volume_allocation_json || primariesOf(exercise).length > 0 ? null : 'No muscle data'
}

function primariesOf({ primary_muscles_json, primary_muscle }: VolumeExercise): string[] {
  if (primary_muscles_json?.length) return primary_muscles_json
  return primary_muscle ? [primary_muscle] : []
}

function creditMuscles(
  exercise: VolumeExercise,
  sets: number,
  { mode, fractionalValue }: VolumeOptions,
  credit: (muscle: string, kind: 'direct' | 'fractional', sets: number) => void,
) {
  if (exercise.volume_allocation_json) {
    for (const [muscle, share] of Object.entries(exercise.volume_allocation_json)) {
      if (share > 0) credit(muscle, share >= 1 ? 'direct' : 'fractional', sets * share)
    }
    return
  }
  for (const muscle of primariesOf(exercise)) credit(muscle, 'direct', sets)
  if (mode !== 'direct_and_fractional') return
  for (const muscle of exercise.secondary_muscles_json ?? []) credit(muscle, 'fractional', sets * fractionalValue)
}

/** Halves go up; the small addition takes back what sums of fractions lose. */
export const twoDecimals = (value: number) => Math.round(value * 100 + 1e-7) / 100
