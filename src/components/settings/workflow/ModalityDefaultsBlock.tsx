/*
 * Shows one modality's default recipe as an editable sample row under its heading, with a button
 * that resets it. Edits and the reset both write the `modalityDefaults` field through
 * `updateField`, and the row is fed again from the recipe that the current settings resolve to.
 */
import { RotateCcw } from 'lucide-react'
import { useCallback } from 'react'
import { Button } from '@/components/ui/Button'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import { useLatest } from '@/hooks/useLatest'
import { taxonomyLabel } from '@/lib/exercises/taxonomyLabels'
import { withRecipeChanges, withRecipeReset } from '@/lib/settings/workoutDefaults'
import { type ModalityRecipe, resolveModalityRecipe } from '@/lib/workout/modalityRecipes'
import { WorkoutDefaultsRow } from './WorkoutDefaultsRow'

/** What a new exercise of one modality starts as. */
export function ModalityDefaultsBlock({ modality, settings, updateField }: OrgSettingsEditing & { modality: string }) {
  const latest = useLatest(settings)
  // `WorkoutDefaultsRow` is memoised and compares `onChange` by identity, so this handler must not
  // change with each edit of a setting. It therefore reads `latest.current` when it is called:
  // with `settings` in the closure it would need a new identity each time, or it would build on
  // old recipes.
  const handleChange = useCallback(
    (changes: Partial<ModalityRecipe>) =>
      updateField('modalityDefaults', withRecipeChanges(latest.current, modality, changes)),
    [modality, updateField, latest],
  )
  const label = taxonomyLabel('modality', modality, modality)
  return (
    <section aria-label={label}>
      <div className="flex items-center justify-between gap-2 pb-1">
        <h4 className="font-medium text-dense">{label}</h4>
        <Button
          variant="ghost"
          size="sm"
          className="text-muted-foreground"
          onClick={() => updateField('modalityDefaults', withRecipeReset(settings, modality))}
        >
          <RotateCcw />
          Reset to defaults
        </Button>
      </div>
      <WorkoutDefaultsRow
        modality={modality}
        value={resolveModalityRecipe(modality, settings)}
        onChange={handleChange}
      />
    </section>
  )
}
