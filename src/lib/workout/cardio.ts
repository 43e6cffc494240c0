import { CARDIO_MODALITIES, type LibraryExercise } from '@/lib/exercises/records'
import { canonicalTaxonomyValue } from '@/lib/exercises/taxonomy'
import { setsColumnLabel } from './factories'
import type { ExerciseRow } from './records'

/** Equipment that makes an exercise count as cardio, whatever its modality. */
export const CARDIO_MACHINE_NAMES = [
  'Treadmill',
  'Rowing Machine',
  'Air Bike',
  'Ski Erg',
  'Elliptical',
  'Stair Climber',
  'Stationary Bike',
  'Jump Rope',
  'Battle Ropes',
  'Sled',
]

const equipmentValue = (name: string) => canonicalTaxonomyValue('equipment', name) ?? name
const cardioEquipment = new Set(CARDIO_MACHINE_NAMES.map(equipmentValue))

// Rows may hold thin snapshots: older, imported and sample rows lack most fields.
type ExerciseLike = Partial<Pick<LibraryExercise, 'modality' | 'equipment'>> | null | undefined

export const isCardioModality = (exercise: ExerciseLike) =>
  canonicalTaxonomyValue('modality', exercise?.modality) === 'Cardio'

/** Cardio by modality or by machine. Pickers ask `isCardioExercise` instead, which knows the modality only. */
export function isCardioLikeExercise(exercise: ExerciseLike): boolean {
  if (!exercise) return false
  const modality = canonicalTaxonomyValue('modality', exercise.modality)
  if (modality && CARDIO_MODALITIES.includes(modality)) return true
  return (exercise.equipment ?? []).some((name) => cardioEquipment.has(equipmentValue(name)))
}

export const exerciseRowKind = (exercise: ExerciseLike): 'cardio' | 'standard' =>
  isCardioModality(exercise) ? 'cardio' : 'standard'

export function isCardioRow(row: Partial<ExerciseRow> | null | undefined): boolean {
  if (!row) return false
  return row.rowKind ? row.rowKind === 'cardio' : isCardioLikeExercise(row.exercise)
}

export interface ExerciseDisplayMode {
  cardio: boolean
  setsLabel: string
  showTempo: boolean
  showIntensifier: boolean
}

export function exerciseDisplayMode(
  row: Partial<ExerciseRow> | null | undefined,
  forceCardio = false,
): ExerciseDisplayMode {
  const cardio = forceCardio || isCardioRow(row)
  return { cardio, setsLabel: setsColumnLabel(cardio), showTempo: !cardio, showIntensifier: !cardio }
}

/** A list of rows is headed by the mode of its first one. */
export const exerciseListDisplayMode = (rows: ExerciseRow[], forceCardio = false) =>
  exerciseDisplayMode(rows[0], forceCardio)
