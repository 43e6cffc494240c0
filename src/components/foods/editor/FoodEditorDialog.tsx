/*
 * Hosts the form for adding a food, editing one or customising one of the platform's. The form
 * state lives in useFoodEditor; each section gets the current form and hands a whole new one to
 * handleChange. Figures are derived from the form on each render and shared by the fields, the
 * preview and the check before saving. Customising locks name, category, allergens and diets and
 * hides the tags, while macros, servings and nutrients stay open to change.
 */
import { RotateCcw } from 'lucide-react'
import { useCallback } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SmartTagsInput } from '@/components/ui/tags/SmartTagsInput'
import { useResetFood } from '@/hooks/foods/useFoodChanges'
import { useFoodEditor } from '@/hooks/foods/useFoodEditor'
import { useFoodLibrary } from '@/hooks/foods/useFoodLibrary'
import type { DialogProps } from '@/hooks/useDialog'
import { isNameTaken } from '@/lib/foods/editor/duplicateName'
import type { FoodForm } from '@/lib/foods/editor/foodForm'
import { foodFigures } from '@/lib/foods/editor/savedFood'
import type { NormalizedFood } from '@/lib/foods/records'
import { AllergensAndDiets } from './AllergensAndDiets'
import { CategoryFields } from './CategoryFields'
import { MacroFields } from './MacroFields'
import { MacroPreview } from './MacroPreview'
import { NutrientFields } from './NutrientFields'
import { ServingList } from './ServingList'

interface FoodEditorDialogProps extends DialogProps {
  /** The food to edit, or the platform's to customise; without one a new food is made. */
  editFood?: NormalizedFood
  /** What a new food is called already. */
  newName?: string
  /**
   * Called with the food that save returned, and not at all when it returned none.
   */
  onSaved?: (food: NormalizedFood) => void
}

/**
 * EditorDialog can be wrapped above its definition because function declarations are hoisted. As a
 * const it would throw when the module loads.
 */
export const FoodEditorDialog = resetOnClose(EditorDialog)

const WORDS = {
  add: { title: 'Add New Food', submitLabel: 'Add Food' },
  edit: { title: 'Edit Food', submitLabel: 'Save Changes' },
  customize: { title: 'Customize Platform Food', submitLabel: 'Save Customization' },
}

function EditorDialog({ open, onOpenChange, editFood, newName, onSaved }: FoodEditorDialogProps) {
  // The whole library serves two purposes here: the warning about a name in use, and the serving
  // list.
  const { foods } = useFoodLibrary()
  // The name field changes the latest form directly, while the other sections go through
  // handleChange, which takes everything but the name from them.
  const { form, setForm, tags, isCustomizing, isDirty, save } = useFoodEditor(editFood, newName)
  const resetFood = useResetFood()
  // Not kept in state, so it cannot fall out of step with the form.
  const figures = foodFigures(form)
  // Customising is tested first because a platform's food also arrives as editFood and would
  // otherwise be worded as a plain edit.
  const { title, submitLabel } = WORDS[isCustomizing ? 'customize' : editFood ? 'edit' : 'add']

  // Only its field changes the name: a part that rests while that is typed may know an older one.
  const handleChange = useCallback((next: FoodForm) => setForm((last) => ({ ...next, name: last.name })), [setForm])
  async function handleSubmit() {
    // A result without a food ends here without telling the caller.
    const saved = await save()
    if (saved) onSaved?.(saved)
  }
  // The dialog closes on success alone; after a failed reset it stays open with the form as it
  // was.
  const handleReset = (food: NormalizedFood) => resetFood.mutate(food, { onSuccess: () => onOpenChange(false) })

  // Saving needs a name that is more than spaces, no negative values, a weight where one is
  // required, and no reset under way. A name already in use gives a warning but does not block.
  // After a successful reset the form no longer counts as dirty, so leftover edits do not pass for
  // unsaved work. The reset button needs an overrideId: a platform food that was never customised
  // has nothing to go back from.
  return (
    <FormDialog
      right="can_edit_nutrition"
      open={open}
      onOpenChange={onOpenChange}
      size="lg"
      title={title}
      // A stray key must not replace the name of a food that has one.
      autoFocus={!editFood}
      isDirty={isDirty && !resetFood.isSuccess}
      canSubmit={Boolean(form.name.trim()) && !figures.isNegative && !figures.hasNoWeight && !resetFood.isPending}
      onSubmit={handleSubmit}
      submitLabel={submitLabel}
      busyLabel="Saving..."
      footerAction={
        isCustomizing &&
        editFood?.overrideId && (
          <Button variant="outline" busy={resetFood.isPending} onClick={() => handleReset(editFood)}>
            <RotateCcw />
            {resetFood.isPending ? 'Resetting...' : 'Reset to Platform Defaults'}
          </Button>
        )
      }
    >
      <Field
        label="Food Name"
        note={isCustomizing && 'Platform food names cannot be changed. Only nutritional data can be customized.'}
        warning={
          !isCustomizing &&
          isNameTaken(foods, form.name, editFood?.id) &&
          'A food with this name is already in the library. You can still save, but both will show in searches.'
        }
      >
        {(control) => (
          <Input
            {...control}
            value={form.name}
            placeholder="e.g., Chicken Breast (raw)"
            maxLength={300}
            disabled={isCustomizing}
            onChange={(event) => setForm((last) => ({ ...last, name: event.target.value }))}
          />
        )}
      </Field>
      <CategoryFields form={form} figures={figures} disabled={isCustomizing} onChange={handleChange} />
      {!isCustomizing && (
        <Field label="Tags">
          {(control) =>
            tags.isKnown ? (
              <SmartTagsInput
                {...control}
                category="food"
                placeholder="Add food tags..."
                selectedTagIds={tags.ids}
                onChange={tags.setIds}
              />
            ) : tags.isError ? (
              <LoadFailed what="Tags" onRetry={tags.refetch} inline />
            ) : (
              <p className="text-muted-foreground text-sm">Loading tags...</p>
            )
          }
        </Field>
      )}
      <MacroFields form={form} figures={figures} onChange={handleChange} />
      <ServingList form={form} allFoods={foods} canSetDefault={!isCustomizing} onChange={handleChange} />
      <NutrientFields form={form} onChange={handleChange} />
      <AllergensAndDiets form={form} disabled={isCustomizing} onChange={handleChange} />
      <MacroPreview form={form} figures={figures} />
    </FormDialog>
  )
}
