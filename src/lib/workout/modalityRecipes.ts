import type { LibraryExercise } from '@/lib/exercises/records'
import { canonicalTaxonomyValue } from '@/lib/exercises/taxonomy'
import type { OrgSettings } from '@/lib/settings/orgSettings'
import { exerciseRowKind } from './cardio'
import { newExerciseRow } from './factories'
import type { ExerciseRow } from './records'

/** The prescription fields that a new row of one training modality begins with. */
export interface ModalityRecipe {
  metric1Type: string
  metric1Value: string
  metric2Type: string
  metric2Value: string
  metric3Type: string | null
  metric3Value: string
  sets: number | null
  rest: string
  showMetric2: boolean
  showRest: boolean
}

type Settings = Partial<OrgSettings> | null | undefined

/** The one table, read by the browser and by the server. Its keys are the taxonomy's modalities, in their order. */
export const MODALITY_RECIPES = {
  fallback: 'Strength',
  cardioWorkout: 'Cardio',
  inheritSetsAndRestFrom: 'Strength',
  recipes: {
    Strength: { metric1Type: 'reps', metric2Type: 'rir' },
    Cardio: { metric1Type: 'time', metric2Type: 'distance' },
    'Power/Explosive': { metric1Type: 'reps', metric2Type: 'rir', showMetric2: false },
    Conditioning: { metric1Type: 'reps', metric2Type: 'rir', showMetric2: false },
    Core: { metric1Type: 'reps', metric2Type: 'rir', showMetric2: false },
    Stability: { metric1Type: 'reps', metric2Type: 'rir', showMetric2: false },
    Balance: { metric1Type: 'reps', metric2Type: 'rir', showMetric2: false },
    Mobility: { metric1Type: 'time', metric2Type: 'rpe', showMetric2: false, showRest: false },
    Skill: { metric1Type: 'time', metric2Type: 'rpe', showMetric2: false },
  } as Record<string, Partial<ModalityRecipe> & Pick<ModalityRecipe, 'metric1Type' | 'metric2Type'>>,
}

export const MODALITY_KEYS = Object.keys(MODALITY_RECIPES.recipes)
export const DEFAULT_MODALITY = MODALITY_RECIPES.fallback
export const CARDIO_MODALITY = MODALITY_RECIPES.cardioWorkout

const tableEntry = (key: string) => MODALITY_RECIPES.recipes[key] ?? MODALITY_RECIPES.recipes[DEFAULT_MODALITY]!

export function normalizeRecipe(recipe: Partial<Record<keyof ModalityRecipe, unknown>>): ModalityRecipe {
  const text = (value: unknown) => (value === null || value === undefined ? '' : String(value))
  return {
    metric1Type: recipe.metric1Type as string,
    metric1Value: text(recipe.metric1Value),
    metric2Type: recipe.metric2Type as string,
    metric2Value: text(recipe.metric2Value),
    metric3Type: text(recipe.metric3Type) || null,
    metric3Value: text(recipe.metric3Value),
    sets: typeof recipe.sets === 'number' ? recipe.sets : null,
    rest: text(recipe.rest),
    showMetric2: (recipe.showMetric2 as boolean | null | undefined) ?? true,
    showRest: (recipe.showRest as boolean | null | undefined) ?? true,
  }
}

const DEFAULTS_KEYS = {
  workout: {
    metric1Type: 'workoutDefaultMetric1',
    metric2Type: 'workoutDefaultMetric2',
    metric3Type: 'workoutDefaultMetric3',
    sets: 'workoutDefaultSets',
    metric1Value: 'workoutDefaultRepsValue',
    metric2Value: 'workoutDefaultMetric2Value',
    metric3Value: 'workoutDefaultMetric3Value',
    rest: 'workoutDefaultRestTime',
    showMetric2: 'workoutShowMetric2',
  },
  cardio: {
    metric1Type: 'cardioDefaultMetric1',
    metric2Type: 'cardioDefaultMetric2',
    metric3Type: 'cardioDefaultMetric3',
    sets: 'cardioDefaultSets',
    metric1Value: 'cardioDefaultMetric1Value',
    metric2Value: 'cardioDefaultMetric2Value',
    metric3Value: 'cardioDefaultMetric3Value',
    rest: 'cardioDefaultRestTime',
    showMetric2: 'cardioShowMetric2',
  },
} as const satisfies Record<string, Partial<Record<keyof ModalityRecipe, keyof OrgSettings>>>

/** The organisation's general defaults as a recipe, without the fields that its settings lack. */
export function orgDefaultsAsRecipe(kind: 'workout' | 'cardio', settings: Settings): Partial<ModalityRecipe> {
  const recipe: Record<string, unknown> = {}
  for (const [field, key] of Object.entries(DEFAULTS_KEYS[kind])) {
    const value = settings?.[key]
    const mustBeFilled = field === 'metric1Type' || field === 'metric2Type'
    if (mustBeFilled ? value : value !== undefined) recipe[field] = value
  }
  if ('metric3Type' in recipe) recipe.metric3Type = recipe.metric3Type || null
  return recipe as Partial<ModalityRecipe>
}

/** The recipe before the organisation's own entry for this modality. */
export function modalityRecipeBase(key: string, settings: Settings): ModalityRecipe {
  if (key === DEFAULT_MODALITY)
    return normalizeRecipe({ ...tableEntry(key), ...orgDefaultsAsRecipe('workout', settings) })
  if (key === CARDIO_MODALITY)
    return normalizeRecipe({ ...tableEntry(key), ...orgDefaultsAsRecipe('cardio', settings) })
  const { sets, rest } = resolveModalityRecipe(MODALITY_RECIPES.inheritSetsAndRestFrom, settings)
  return normalizeRecipe({ ...tableEntry(key), sets, rest })
}

export const resolveModalityRecipe = (key: string, settings: Settings): ModalityRecipe =>
  normalizeRecipe({ ...modalityRecipeBase(key, settings), ...settings?.modalityDefaults?.[key] })

export function recipeKeyForExercise(
  exercise: Partial<Pick<LibraryExercise, 'modality'>> | null | undefined,
  isCardioWorkout: boolean,
): string {
  if (isCardioWorkout) return CARDIO_MODALITY
  const modality = canonicalTaxonomyValue('modality', exercise?.modality)
  return modality && modality in MODALITY_RECIPES.recipes ? modality : DEFAULT_MODALITY
}

/** The row fields of a recipe. Absent ones are named as `undefined`, so that merging clears what a row had. */
export const recipeRowFields = (recipe: ModalityRecipe, key: string): Partial<ExerciseRow> => ({
  setsCount: recipe.sets ?? undefined,
  metric1Type: recipe.metric1Type,
  metric1Value: recipe.metric1Value,
  metric2Type: recipe.metric2Type,
  metric2Value: recipe.metric2Value,
  hiddenMetric2: !recipe.showMetric2,
  metric3Type: recipe.metric3Type ?? undefined,
  metric3Value: recipe.metric3Type ? recipe.metric3Value : undefined,
  hiddenMetric3: false,
  restTime: recipe.rest,
  hiddenRest: !recipe.showRest,
  recipe: key,
})

export interface RowContext {
  isCardioWorkout: boolean
  settings: Settings
}

export const MAX_SWAPS = 3

export const emptyRowSwaps = (): Pick<ExerciseRow, 'alternatives' | 'swaps'> => ({
  alternatives: [],
  swaps: { libraryDefaults: [], overrides: [], effectiveList: [] },
})

const chosenExercise = (exercise: LibraryExercise): Partial<ExerciseRow> => ({
  exerciseId: exercise.id,
  exercise,
  rowKind: exerciseRowKind(exercise),
})

/** The notes without the name of the exercise that an import put before them. What the coach made of it since stays. */
function withoutOwnName({ ownName, coachNotesClientVisible: notes }: ExerciseRow): Partial<ExerciseRow> {
  if (!ownName) return {}
  const isNamed = `${notes} · `.startsWith(`${ownName} · `)
  return { ownName: undefined, ...(isNamed && { coachNotesClientVisible: notes.slice(`${ownName} · `.length) }) }
}

/** Another exercise in a row whose prescription stays, as in timed sections. Swaps and its imported name were the old one's. */
export const replaceExerciseOnly = (row: ExerciseRow, exercise: LibraryExercise): Partial<ExerciseRow> => ({
  ...chosenExercise(exercise),
  ...(row.exerciseId !== '' && row.exerciseId !== exercise.id ? { ...emptyRowSwaps(), ...withoutOwnName(row) } : {}),
})

/** A new row for the exercise, or an empty slot, with what its modality starts from. */
export function createExerciseRow(
  exercise: LibraryExercise | null | undefined,
  { isCardioWorkout, settings }: RowContext,
  orderIndex = 0,
): ExerciseRow {
  const key = recipeKeyForExercise(exercise, isCardioWorkout)
  const row = { ...newExerciseRow(orderIndex), ...recipeRowFields(resolveModalityRecipe(key, settings), key) }
  if (!exercise) return row
  // Imported exercises may suggest themselves, or one exercise twice.
  const swaps = [...new Set(exercise.suggestedSwaps ?? [])].filter((id) => id !== exercise.id).slice(0, MAX_SWAPS)
  return {
    ...row,
    ...chosenExercise(exercise),
    ...(swaps.length > 0 ? { swaps: { libraryDefaults: swaps, overrides: [], effectiveList: [...swaps] } } : {}),
  }
}

/** What stays together: a value with its metric, and both with being shown or hidden. */
const PRESCRIBED = [
  ['setsCount'],
  ['metric1Type', 'metric1Value'],
  ['metric2Type', 'metric2Value', 'hiddenMetric2'],
  ['metric3Type', 'metric3Value', 'hiddenMetric3'],
  ['restTime', 'hiddenRest'],
] as const satisfies (keyof ExerciseRow)[][]

/** The recipe for what a slot lacked before it got an exercise: what was filled in there stays. */
function recipeForRest(recipe: Partial<ExerciseRow>, slot: ExerciseRow, settings: Settings): Partial<ExerciseRow> {
  // Imports make their lines without a recipe: all that stands in them was filled in.
  const made = slot.recipe
    ? recipeRowFields(resolveModalityRecipe(slot.recipe, settings), slot.recipe)
    : newExerciseRow()
  const own = PRESCRIBED.filter((fields) => fields.some((field) => slot[field] && slot[field] !== made[field])).flat()
  const filledIn: Partial<ExerciseRow> = Object.fromEntries(own.map((field) => [field, slot[field]]))
  // A run over 5 km is asked for its time beside, and not for a second distance.
  const isTwice = filledIn.metric1Type !== undefined && filledIn.metric1Type === recipe.metric2Type
  const other = isTwice && { metric2Type: recipe.metric1Type, metric2Value: recipe.metric1Value }
  return { ...recipe, ...other, ...filledIn }
}

/**
 * What changes in a row when the coach chooses another exercise. Within one modality the prescription stays; another
 * modality starts from its own recipe. In a superset the number of sets belongs to the group and is kept.
 */
export function replaceRowExercise(
  row: ExerciseRow,
  exercise: LibraryExercise,
  { isCardioWorkout, settings, inSuperset = false }: RowContext & { inSuperset?: boolean },
): Partial<ExerciseRow> {
  const change = replaceExerciseOnly(row, exercise)
  const oldKey = row.exerciseId ? (row.recipe ?? recipeKeyForExercise(row.exercise, isCardioWorkout)) : null
  const key = recipeKeyForExercise(exercise, isCardioWorkout)
  if (key === oldKey) return change
  const recipe = recipeRowFields(resolveModalityRecipe(key, settings), key)
  const fields = row.exerciseId ? recipe : recipeForRest(recipe, row, settings)
  if (inSuperset) delete fields.setsCount
  return { ...change, ...fields }
}
