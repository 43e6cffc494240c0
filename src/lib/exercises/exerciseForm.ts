import { toggled } from '@/lib/base/lists'
import { changedFields } from '@/lib/base/objects'
import type { ExerciseDetails, LibraryRecord } from './records'
import { canonicalTaxonomyValue } from './taxonomy'

/** What the exercise editor holds while a coach types. */
export interface ExerciseFormState {
  name: string
  youtubeUrl: string
  instructions: string
  primaryMuscles: string[]
  /** Never holds a primary muscle. */
  secondaryMuscles: string[]
  customMuscle: string
  selectedEquipment: string[]
  customEquipment: string
  /** In the order ticked: the first one is stored. */
  selectedMovementPatterns: string[]
  customMovementPattern: string
  mechanics: string | null
  modality: string | null
  suggestedSwaps: string[]
  /** The "Other" boxes that are ticked; the texts beside the others don't count. */
  tickedOthers: CustomField[]
}

export type CustomField = 'customMuscle' | 'customEquipment' | 'customMovementPattern'

export const MAX_PRIMARY_MUSCLES = 3
export const MAX_SUGGESTED_SWAPS = 3

/** An organisation customises a platform exercise; only the operator edits the shared one itself. */
export type ExerciseEditorMode = 'create' | 'edit' | 'customize' | 'platform-edit'

export function exerciseFormOf(exercise: LibraryRecord | undefined, mode: ExerciseEditorMode): ExerciseFormState {
  const ownLink = mode === 'customize' ? exercise?.override_youtube_url : exercise?.youtube_url
  return {
    name: exercise?.name ?? '',
    youtubeUrl: ownLink ?? '',
    instructions: exercise?.instructions ?? '',
    ...musclesOf(exercise),
    customMuscle: '',
    selectedEquipment: exercise?.equipment_json ?? [],
    customEquipment: '',
    selectedMovementPatterns: exercise?.movement_pattern ? [exercise.movement_pattern] : [],
    customMovementPattern: '',
    mechanics: exercise?.mechanics ?? null,
    modality: exercise?.exercise_type ?? null,
    suggestedSwaps: exercise?.suggested_swaps_json ?? [],
    tickedOthers: [],
  }
}

/** Older records hold their muscles as shares of a set, or just one of them. */
function musclesOf(
  exercise: LibraryRecord | undefined,
): Pick<ExerciseFormState, 'primaryMuscles' | 'secondaryMuscles'> {
  const listed = exercise?.primary_muscles_json ?? []
  const shares = Object.entries(exercise?.volume_allocation_json ?? {})
  if (listed.length === 0 && shares.length > 0) {
    return {
      primaryMuscles: shares.filter(([, share]) => share >= 1).map(([muscle]) => muscle),
      secondaryMuscles: shares.filter(([, share]) => share < 1).map(([muscle]) => muscle),
    }
  }
  const primaryMuscles = listed.length > 0 ? listed : exercise?.primary_muscle ? [exercise.primary_muscle] : []
  const secondaryMuscles = (exercise?.secondary_muscles_json ?? []).filter((muscle) => !primaryMuscles.includes(muscle))
  return { primaryMuscles, secondaryMuscles }
}

/** Null when three are chosen already. */
export function togglePrimaryMuscle(form: ExerciseFormState, muscle: string): ExerciseFormState | null {
  const { primaryMuscles, secondaryMuscles } = form
  if (!primaryMuscles.includes(muscle) && primaryMuscles.length >= MAX_PRIMARY_MUSCLES) return null
  return {
    ...form,
    primaryMuscles: toggled(primaryMuscles, muscle),
    secondaryMuscles: secondaryMuscles.filter((other) => other !== muscle),
  }
}

export const toggleInForm = (
  form: ExerciseFormState,
  field: 'secondaryMuscles' | 'selectedEquipment',
  value: string,
): ExerciseFormState => ({ ...form, [field]: toggled(form[field], value) })

/** An exercise has one movement type. A second one ticked, or "Other", takes the place of the first. */
export const toggleMovement = (form: ExerciseFormState, pattern: string): ExerciseFormState => ({
  ...form,
  selectedMovementPatterns: form.selectedMovementPatterns.includes(pattern) ? [] : [pattern],
  tickedOthers: form.tickedOthers.filter((field) => field !== 'customMovementPattern'),
})

export const toggleOtherMovement = (form: ExerciseFormState): ExerciseFormState => ({
  ...toggleOther(form, 'customMovementPattern'),
  selectedMovementPatterns: [],
})

export const toggleOther = (form: ExerciseFormState, field: CustomField): ExerciseFormState => ({
  ...form,
  tickedOthers: toggled(form.tickedOthers, field) as CustomField[],
})

/** The text of a ticked "Other", as typed; empty when there is none. */
export const otherText = (form: ExerciseFormState, field: CustomField): string =>
  form.tickedOthers.includes(field) ? form[field].trim() : ''

function withOther(form: ExerciseFormState, chosen: string[], field: CustomField): string[] {
  const other = otherText(form, field).toLowerCase()
  return other && !chosen.includes(other) ? [...chosen, other] : chosen
}

function secondaryMusclesOf(form: ExerciseFormState): string[] {
  // "chest" beside a ticked Chest would count its sets twice.
  const known = canonicalTaxonomyValue('muscle', otherText(form, 'customMuscle'))
  const isChosen = known !== null && [...form.primaryMuscles, ...form.secondaryMuscles].includes(known)
  return isChosen ? form.secondaryMuscles : withOther(form, form.secondaryMuscles, 'customMuscle')
}

/** What is stored of the form. `fractionalShare` is what a set counts for a secondary muscle. */
export function exerciseDetailsOf(form: ExerciseFormState, fractionalShare: number) {
  const { primaryMuscles } = form
  const secondaryMuscles = secondaryMusclesOf(form)
  const shares = Object.fromEntries([
    ...primaryMuscles.map((muscle) => [muscle, 1]),
    ...secondaryMuscles.map((muscle) => [muscle, fractionalShare]),
  ])
  return {
    youtube_url: form.youtubeUrl.trim() || null,
    instructions: form.instructions.trim() || null,
    primary_muscle: primaryMuscles[0] ?? null,
    primary_muscles_json: primaryMuscles.length > 0 ? primaryMuscles : null,
    secondary_muscles_json: secondaryMuscles,
    equipment_json: withOther(form, form.selectedEquipment, 'customEquipment'),
    movement_pattern: withOther(form, form.selectedMovementPatterns, 'customMovementPattern')[0] ?? null,
    mechanics: form.mechanics,
    exercise_type: form.modality,
    suggested_swaps_json: form.suggestedSwaps,
    volume_allocation_json: Object.keys(shares).length > 0 ? shares : null,
  } satisfies Partial<ExerciseDetails>
}

/** In an override an empty list means "as the platform has it", which is null. */
export function overrideDetailsOf(form: ExerciseFormState, fractionalShare: number) {
  const details = exerciseDetailsOf(form, fractionalShare)
  const filled = <T>(list: T[]) => (list.length > 0 ? list : null)
  return {
    ...details,
    secondary_muscles_json: filled(details.secondary_muscles_json),
    equipment_json: filled(details.equipment_json),
    suggested_swaps_json: filled(details.suggested_swaps_json),
  }
}

const MUSCLE_FIELDS = [
  'primary_muscle',
  'primary_muscles_json',
  'secondary_muscles_json',
  'volume_allocation_json',
] as const

/**
 * What an edit changed. The muscles and their shares of a set must agree, so they travel together. `shown` is the record
 * that the form was made of.
 */
export function changedDetails<Details extends Partial<ExerciseDetails>>(
  before: Details,
  after: Details,
  shown: object | undefined,
): Partial<Details> & { was: object } {
  const changes: Partial<Details> = changedFields(before, after)
  if (MUSCLE_FIELDS.some((field) => field in changes))
    for (const field of MUSCLE_FIELDS) Object.assign(changes, { [field]: after[field] })
  const seen = [...Object.keys(changes), 'updated_at'].map((field) => [field, shown?.[field as never] ?? null])
  return { ...changes, was: Object.fromEntries(seen) }
}

/** What the editor never shows and hands back as it came. */
export const untouchedDetailsOf = (exercise: LibraryRecord | undefined) => ({
  secondary_patterns_json: exercise?.secondary_patterns_json ?? null,
  aliases_json: exercise?.aliases_json ?? null,
  youtube_explanation_url: exercise?.youtube_explanation_url ?? null,
})

/** Another exercise of the same name, so that the coach can customise that one instead. */
export function findSameName<T extends LibraryRecord>(exercises: T[], name: string, ownId?: string): T | undefined {
  const wanted = name.trim().toLowerCase()
  if (!wanted) return undefined
  return exercises.find((other) => other.id !== ownId && !other.is_archived && other.name.toLowerCase() === wanted)
}
