import { isSameValue } from '@/lib/base/sameValue'
import { canonicalTaxonomyValue } from './taxonomy'
import { youtubeThumbnailUrl } from './videoLinks'

/** What an organisation may change of a platform exercise. Taxonomy fields hold canonical values or free text. */
export interface ExerciseDetails {
  youtube_url: string | null
  youtube_explanation_url: string | null
  /** Modality. */
  exercise_type: string | null
  mechanics: string | null
  /** Older records hold one muscle here; the list wins where it is filled. */
  primary_muscle: string | null
  primary_muscles_json: string[] | null
  secondary_muscles_json: string[] | null
  equipment_json: string[] | null
  movement_pattern: string | null
  secondary_patterns_json: string[] | null
  aliases_json: string[] | null
  difficulty: string | null
  instructions: string | null
  /** Ids of the exercises that a client may do instead. */
  suggested_swaps_json: string[] | null
  /** Share of a set that counts for each muscle. */
  volume_allocation_json: Record<string, number> | null
}

export interface Exercise extends ExerciseDetails {
  id: string
  name: string
  image_url: string | null
  /** Shared by all organisations; each may lay an override over it. */
  is_platform: boolean
  is_archived: boolean
  org_id: string | null
}

export interface ExerciseOverride extends Partial<ExerciseDetails> {
  id: string
  org_id: string
  platform_exercise_id: string
}

export interface ExerciseListing {
  exercises: Exercise[]
  overrides: ExerciseOverride[]
}

/** An exercise as the current organisation sees it. */
export interface MergedExercise extends Exercise {
  has_override: boolean
  override_id: string | null
  /** The organisation's own video, null while it shows the platform's. */
  override_youtube_url: string | null
  /** What a set counts for each muscle, where the organisation changed other things than the muscles. */
  platform_shares?: Exercise['volume_allocation_json']
}

/** An exercise with or without the organisation's customisation applied. */
export type LibraryRecord = Exercise & Partial<MergedExercise>

/** An organisation's extra search name for an exercise. */
export interface ExerciseAlias {
  id: string
  org_id: string
  exercise_id: string
  alias_text: string
}

export interface ExerciseTagLink {
  exercise_id: string
  tag_id: string
}

/** How often exercises stand in stored workouts. */
export interface ExerciseUsage {
  /** By exercise, in the organisation's own workouts. */
  org: Record<string, { uses: number; lastUsed?: string }>
  /** By platform exercise, over all organisations. */
  global: Record<string, number>
}

/** Exercise id -> the organisation's aliases. */
export type ExerciseAliasMap = ReadonlyMap<string, readonly string[]>

/**
 * An exercise as pickers hand it over. Workouts store it whole in their rows, so every name and form here is a file
 * format: missing texts stay "" or null exactly as `toLibraryExercise` writes them.
 */
export interface LibraryExercise {
  id: string
  name: string
  aliases: string[]
  primaryMuscle: string
  primaryMuscles: string[]
  secondaryMuscles: string[]
  equipment: string[]
  movementPattern: string
  secondaryPatterns: string[]
  mechanics: string | null
  modality: string | null
  videoUrl: string
  youtubeExplanationUrl: string | null
  thumbnailUrl: string
  instructions: string
  version: number
  deprecated: boolean
  suggestedSwaps: string[]
}

/** Shown for exercises without a picture or video. Stored in workouts, so the URL stays. */
export const EXERCISE_PLACEHOLDER_URL = '/images/exercise-placeholder.svg'

const DETAIL_FIELDS: (keyof ExerciseDetails)[] = [
  'youtube_url',
  'youtube_explanation_url',
  'exercise_type',
  'mechanics',
  'primary_muscle',
  'primary_muscles_json',
  'secondary_muscles_json',
  'equipment_json',
  'movement_pattern',
  'secondary_patterns_json',
  'aliases_json',
  'difficulty',
  'instructions',
  'suggested_swaps_json',
  'volume_allocation_json',
]

/** Lays the organisation's overrides over the platform's exercises. Null falls back, an empty list does not. */
export function mergeExerciseOverrides(exercises: Exercise[], overrides: ExerciseOverride[]): MergedExercise[] {
  const overrideOf = new Map(overrides.map((override) => [override.platform_exercise_id, override]))
  return exercises.map((exercise) => {
    const override = exercise.is_platform ? overrideOf.get(exercise.id) : undefined
    const merged: Record<string, unknown> = {
      id: exercise.id,
      name: exercise.name,
      image_url: exercise.image_url ?? null,
      is_platform: exercise.is_platform,
      is_archived: exercise.is_archived,
      org_id: exercise.org_id,
      has_override: override !== undefined,
      override_id: override?.id ?? null,
      override_youtube_url: override?.youtube_url ?? null,
    }
    for (const field of DETAIL_FIELDS) merged[field] = override?.[field] ?? exercise[field] ?? null
    if (override?.primary_muscles_json && hasSameMuscles(exercise, merged as unknown as Exercise)) {
      merged.platform_shares = exercise.volume_allocation_json ?? null
    }
    return merged as unknown as MergedExercise
  })
}

const hasSameMuscles = (one: Exercise, other: Exercise) => isSameValue(musclesOf(one), musclesOf(other))

const musclesOf = (exercise: Exercise) => [
  primaryMusclesOf(exercise).toSorted(),
  (exercise.secondary_muscles_json ?? []).toSorted(),
]

export function exerciseAliasMap(aliases: ExerciseAlias[]): ExerciseAliasMap {
  const map = new Map<string, string[]>()
  for (const { exercise_id, alias_text } of aliases) {
    const texts = map.get(exercise_id)
    if (texts) texts.push(alias_text)
    else map.set(exercise_id, [alias_text])
  }
  return map
}

export function tagIdsByExercise(links: ExerciseTagLink[]): Map<string, string[]> {
  const map = new Map<string, string[]>()
  for (const { exercise_id, tag_id } of links) map.set(exercise_id, [...(map.get(exercise_id) ?? []), tag_id])
  return map
}

/** The exercise's own aliases, then the organisation's; trimmed, without repeats in other capitals. */
export function exerciseAliasList(
  exercise: Pick<Exercise, 'id' | 'aliases_json'>,
  aliasMap: ExerciseAliasMap,
): string[] {
  const spellings = new Map<string, string>()
  for (const alias of [...(exercise.aliases_json ?? []), ...(aliasMap.get(exercise.id) ?? [])]) {
    const text = alias.trim()
    const key = text.toLowerCase()
    if (text && !spellings.has(key)) spellings.set(key, text)
  }
  return [...spellings.values()]
}

/** The primary muscles as stored: the list, or the single muscle of an older record. */
export function primaryMusclesOf(exercise: Pick<Exercise, 'primary_muscle' | 'primary_muscles_json'>): string[] {
  if (exercise.primary_muscles_json?.length) return exercise.primary_muscles_json
  return exercise.primary_muscle ? [exercise.primary_muscle] : []
}

export function toLibraryExercise(exercise: Exercise, aliasMap: ExerciseAliasMap): LibraryExercise {
  return {
    id: exercise.id,
    name: exercise.name,
    aliases: exerciseAliasList(exercise, aliasMap),
    primaryMuscle: exercise.primary_muscle || exercise.primary_muscles_json?.[0] || '',
    primaryMuscles: primaryMusclesOf(exercise),
    secondaryMuscles: exercise.secondary_muscles_json ?? [],
    equipment: exercise.equipment_json ?? [],
    movementPattern: exercise.movement_pattern || '',
    secondaryPatterns: exercise.secondary_patterns_json ?? [],
    mechanics: exercise.mechanics,
    modality: exercise.exercise_type,
    videoUrl: exercise.youtube_url || '',
    youtubeExplanationUrl: exercise.youtube_explanation_url,
    thumbnailUrl: exercise.image_url || youtubeThumbnailUrl(exercise.youtube_url) || EXERCISE_PLACEHOLDER_URL,
    instructions: exercise.instructions || '',
    version: 1,
    deprecated: exercise.is_archived ?? false,
    suggestedSwaps: exercise.suggested_swaps_json ?? [],
  }
}

/** The modalities whose exercises count as cardio. */
export const CARDIO_MODALITIES: readonly string[] = ['Cardio', 'Conditioning']

export function isCardioExercise(exercise: Pick<LibraryExercise, 'modality'>): boolean {
  const modality = canonicalTaxonomyValue('modality', exercise.modality)
  return modality !== null && CARDIO_MODALITIES.includes(modality)
}
