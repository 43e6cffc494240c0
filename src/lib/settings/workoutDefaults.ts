import { newExerciseRow } from '@/lib/workout/factories'
import {
  CARDIO_MODALITY,
  DEFAULT_MODALITY,
  type ModalityRecipe,
  modalityRecipeBase,
  recipeRowFields,
  resolveModalityRecipe,
} from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import type { OrgSettings } from './orgSettings'

/** The exercise that the sample row of a modality shows. */
export const sampleExerciseNames: Record<string, string> = {
  Strength: 'Back Squat',
  Cardio: 'Treadmill Run',
  'Power/Explosive': 'Box Jump',
  Conditioning: 'Burpee',
  Core: 'Plank',
  Stability: 'Single Leg Romanian Deadlift',
  Balance: 'Single Leg Stand',
  Mobility: 'Hip Flexor Stretch',
  Skill: 'Handstand Hold',
}

/** The row that a new exercise of the modality would start as. */
export function sampleRow(modality: string, recipe: ModalityRecipe): ExerciseRow {
  const id = `sample-${modality}`
  const exercise = { id, name: sampleExerciseNames[modality] ?? modality, modality } as ExerciseRow['exercise']
  return {
    ...newExerciseRow(0),
    ...recipeRowFields(recipe, modality),
    id: `defaults-${id}`,
    exerciseId: id,
    exercise,
    rowKind: modality === CARDIO_MODALITY ? 'cardio' : 'standard',
  }
}

/** What an edit of the sample row changes in its recipe; nothing for an edit of something else. */
export function recipeChanges(edit: Partial<ExerciseRow>): Partial<ModalityRecipe> | null {
  const changes: Partial<ModalityRecipe> = {}
  if ('setsCount' in edit) changes.sets = edit.setsCount ?? null
  if (edit.metric1Type !== undefined) changes.metric1Type = edit.metric1Type
  if (edit.metric2Type !== undefined) changes.metric2Type = edit.metric2Type
  if ('metric1Value' in edit) changes.metric1Value = edit.metric1Value ?? ''
  if ('metric2Value' in edit) changes.metric2Value = edit.metric2Value ?? ''
  if ('hiddenMetric2' in edit) changes.showMetric2 = !edit.hiddenMetric2
  if ('hiddenRest' in edit) changes.showRest = !edit.hiddenRest
  if (edit.hiddenMetric3) Object.assign(changes, { metric3Type: null, metric3Value: '' })
  else {
    if ('metric3Type' in edit) changes.metric3Type = edit.metric3Type ?? null
    if ('metric3Value' in edit) changes.metric3Value = edit.metric3Value ?? ''
  }
  if ('restTime' in edit) changes.rest = edit.restTime ?? ''
  return Object.keys(changes).length > 0 ? changes : null
}

type ModalityDefaults = OrgSettings['modalityDefaults']

/** From its first edit on a modality has a whole recipe of its own. */
export const withRecipeChanges = (
  settings: OrgSettings,
  modality: string,
  changes: Partial<ModalityRecipe>,
): ModalityDefaults => ({
  ...settings.modalityDefaults,
  [modality]: { ...resolveModalityRecipe(modality, settings), ...changes },
})

/**
 * Strength and Cardio get the built-in recipe spelt out, since older settings of the organisation would show through.
 * The others lose their entry, and with it follow Strength again.
 */
export function withRecipeReset(settings: OrgSettings, modality: string): ModalityDefaults {
  const { [modality]: _, ...others } = settings.modalityDefaults
  const isOfItsOwn = modality === DEFAULT_MODALITY || modality === CARDIO_MODALITY
  return isOfItsOwn ? { ...others, [modality]: { ...modalityRecipeBase(modality, {}) } } : others
}
