import { memo, useMemo } from 'react'
import { CompactExerciseRow } from '@/components/workout/CompactExerciseRow'
import { isSameValue } from '@/lib/base/sameValue'
import { recipeChanges, sampleRow } from '@/lib/settings/workoutDefaults'
import type { ModalityRecipe, RowContext } from '@/lib/workout/modalityRecipes'

interface WorkoutDefaultsRowProps {
  modality: string
  value: ModalityRecipe
  /** The same function between renders, and it gets only what the edit changed. */
  onChange: (changes: Partial<ModalityRecipe>) => void
}

/** The row itself says all that a sample shows: no setting of the organisation comes in between. */
const SAMPLE_CONTEXT: RowContext = { isCardioWorkout: false, settings: null }

/** A recipe as the exercise row that it makes, to be edited in place. */
export const WorkoutDefaultsRow = memo(
  function SampleRow({ modality, value, onChange }: WorkoutDefaultsRowProps) {
    const row = useMemo(() => sampleRow(modality, value), [modality, value])
    return (
      <CompactExerciseRow
        exercise={row}
        rowContext={SAMPLE_CONTEXT}
        sectionId="defaults"
        groupId="defaults"
        canDelete={false}
        sampleMode
        orgShowMetric2
        onUpdate={(edit) => {
          const changes = recipeChanges(edit)
          if (changes) onChange(changes)
        }}
      />
    )
  },
  // Recipes are worked out anew with every edit of any setting.
  (before, after) =>
    before.modality === after.modality && before.onChange === after.onChange && isSameValue(before.value, after.value),
)
