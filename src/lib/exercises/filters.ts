/*
 * Decides whether an exercise passes the chosen filters and search text, and builds the choices
 * that the filters offer. One table pairs each taxonomy dimension with the list of chosen values
 * it is checked against; counting and matching both walk that table, so a dimension missing from
 * it would be neither counted nor checked. Raw fields become canonical values before they are
 * compared with the chosen ones. The functions keep no state, and toggling a value returns a new
 * filters object.
 */
import type { Exercise } from './records'
import { matchesExerciseSearch } from './search'
import { canonicalOrNormalized, canonicalTaxonomyList, type TaxonomyDimension, UNCATEGORIZED_VALUE } from './taxonomy'
import { type TaxonomyOptionGroup, taxonomyFilterOptions } from './taxonomyOptions'

/** Values of one list are alternatives; the lists, the source and the tags must all pass. */
export interface ExerciseFilters {
  muscles: string[]
  equipment: string[]
  movementPatterns: string[]
  mechanics: string[]
  modalities: string[]
  source: ExerciseSource
  tagIds: string[]
}

export type ExerciseSource = 'all' | 'platform' | 'custom'
export type FilteredDimension = Exclude<TaxonomyDimension, 'subPattern'>
export type TaxonomyFilterField = 'muscles' | 'equipment' | 'movementPatterns' | 'mechanics' | 'modalities'

/**
 * Empty lists and the source 'all' restrict nothing. Readonly covers the properties but not the
 * arrays inside them, so nobody may push into these shared lists.
 */
export const EMPTY_EXERCISE_FILTERS: Readonly<ExerciseFilters> = {
  muscles: [],
  equipment: [],
  movementPatterns: [],
  mechanics: [],
  modalities: [],
  source: 'all',
  tagIds: [],
}

/** In the order of panels and chips. */
export const ACTIVE_FILTER_CHIP_DIMENSIONS: { dimension: FilteredDimension; field: TaxonomyFilterField }[] = [
  { dimension: 'muscle', field: 'muscles' },
  { dimension: 'equipment', field: 'equipment' },
  { dimension: 'movementPattern', field: 'movementPatterns' },
  { dimension: 'mechanics', field: 'mechanics' },
  { dimension: 'modality', field: 'modalities' },
]

export const SOURCE_FILTER_OPTIONS: { value: ExerciseSource; label: string }[] = [
  { value: 'all', label: 'All exercises' },
  { value: 'platform', label: 'Platform only' },
  { value: 'custom', label: 'Custom only' },
]

/**
 * Two muscles, one tag and the source 'custom' count as 4: the sum starts at 1 for the tag, the
 * muscles add 2 and the source adds 1.
 */
export const countActiveFilters = (filters: ExerciseFilters): number =>
  ACTIVE_FILTER_CHIP_DIMENSIONS.reduce((sum, { field }) => sum + filters[field].length, filters.tagIds.length) +
  (filters.source === 'all' ? 0 : 1)

/** The filters with one value of a list switched on or off. */
export function toggleFilterValue(
  filters: ExerciseFilters,
  field: TaxonomyFilterField | 'tagIds',
  value: string,
): ExerciseFilters {
  // The old list is left as it is, because it may be one of the shared arrays of
  // EMPTY_EXERCISE_FILTERS.
  const values = filters[field]
  return {
    ...filters,
    [field]: values.includes(value) ? values.filter((other) => other !== value) : [...values, value],
  }
}

export function matchesExerciseFilters(
  exercise: Exercise,
  filters: ExerciseFilters,
  search: string,
  extras: { aliases?: readonly string[]; tagIds?: readonly string[] } = {},
): boolean {
  // Aliases in the extras replace the exercise's own ones, even when that list is empty.
  if (search && !matchesExerciseSearch(search, exercise.name, extras.aliases ?? exercise.aliases_json ?? [])) {
    return false
  }
  for (const { dimension, field } of ACTIVE_FILTER_CHIP_DIMENSIONS) {
    const wanted = filters[field]
    if (wanted.length === 0) continue
    // One shared value is enough. An exercise without a value in this dimension passes when
    // UNCATEGORIZED_VALUE is among the wanted ones.
    const values = filterValues(exercise, dimension)
    const passes =
      values.length > 0 ? values.some((value) => wanted.includes(value)) : wanted.includes(UNCATEGORIZED_VALUE)
    if (!passes) return false
  }
  // Boolean() makes a missing flag count as custom. With 'platform' chosen and a custom exercise,
  // true differs from false and the exercise is out.
  if (filters.source !== 'all' && (filters.source === 'platform') !== Boolean(exercise.is_platform)) return false
  // Tags aren't part of the record, so a caller that leaves out extras.tagIds gets no match as
  // soon as a tag is chosen.
  return filters.tagIds.length === 0 || (extras.tagIds ?? []).some((id) => filters.tagIds.includes(id))
}

/** The exercise's values of a dimension as filters hold them. Secondary muscles don't count. */
function filterValues(exercise: Exercise, dimension: FilteredDimension): string[] {
  switch (dimension) {
    case 'muscle':
      return canonicalTaxonomyList('muscle', rawMuscles(exercise))
    case 'equipment':
      return canonicalTaxonomyList('equipment', exercise.equipment_json)
    default: {
      // An empty result becomes an empty list, which the matcher takes as uncategorized.
      const value = canonicalOrNormalized(dimension, exercise[SINGLE_FIELDS[dimension]])
      return value ? [value] : []
    }
  }
}

/** Older records may name several muscles in one text. */
const rawMuscles = (exercise: Exercise): string[] =>
  exercise.primary_muscles_json?.length ? exercise.primary_muscles_json : (exercise.primary_muscle?.split(',') ?? [])

/**
 * Dimensions stored as one text instead of a list. The modality sits in exercise_type.
 */
const SINGLE_FIELDS = {
  movementPattern: 'movement_pattern',
  mechanics: 'mechanics',
  modality: 'exercise_type',
} as const

/** The choices of each filter, with the custom values that the library holds. */
export function exerciseFilterOptions(exercises: Exercise[]): Record<FilteredDimension, TaxonomyOptionGroup[]> {
  const single = (dimension: keyof typeof SINGLE_FIELDS) =>
    taxonomyFilterOptions(
      dimension,
      exercises.map((exercise) => exercise[SINGLE_FIELDS[dimension]]),
    )
  return {
    muscle: taxonomyFilterOptions('muscle', exercises.flatMap(rawMuscles)),
    equipment: taxonomyFilterOptions(
      'equipment',
      exercises.flatMap((exercise) => exercise.equipment_json ?? []),
    ),
    movementPattern: single('movementPattern'),
    mechanics: single('mechanics'),
    modality: single('modality'),
  }
}
