/*
 * Turns a draft taken from a meal into a recipe to store. The draft fills the form, the coach
 * edits the copy held in the form values, and saving maps these to the field names of the stored
 * recipe. The ingredients bypass the form: they go from the draft's first option straight into the
 * saved recipe, and the badges at the top are counted from the same lines. The exported component
 * is the form wrapped in resetOnClose.
 */
import { Badge } from '@/components/ui/Badge'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { SUGGESTED_RECIPE_TAGS } from '@/data/nutrition/recipeChoices'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useRecipeTags } from '@/hooks/nutrition/useRecipes'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { DEFAULT_MEAL_CATEGORY, type RecipeDraft } from '@/lib/nutrition/recipeDetails'
import { type RecipeToSave, sumIngredientMacros } from '@/lib/nutrition/recipes'
import { RecipeTagsInput } from './RecipeTagsInput'
import { MinutesField, RecipeCategories, RecipePhotoField } from './recipeFields'

/**
 * The props of DialogProps are passed on to FormDialog untouched; only the two below are used by
 * the form itself.
 */
interface SaveAsRecipeDialogProps extends DialogProps {
  /**
   * May be missing: the form then starts with empty fields and the recipe has no ingredients.
   */
  initialData: RecipeDraft | null | undefined
  /** Stores the recipe; the dialog closes when it resolves. */
  onSaveRecipe: (recipe: RecipeToSave) => Promise<unknown>
}

/** Makes a recipe of a meal: the coach names it and says how it is cooked. */
export const SaveAsRecipeDialog = resetOnClose(DescribeRecipe)

/**
 * Blank text becomes undefined, so that an empty field is left out instead of stored as an empty
 * string: "  " gives undefined, " Stir well " gives "Stir well".
 */
const textOf = (text: string) => text.trim() || undefined

/**
 * Keeps the form's values and builds the recipe from them. The name is the one field that must be
 * filled: the dialog can't be submitted while it is blank after trimming.
 */
function DescribeRecipe({ initialData, onSaveRecipe, ...dialog }: SaveAsRecipeDialogProps) {
  // The category uses || so that an empty string also falls back to the default, while ?? keeps
  // empty texts and a time of 0 as they are. Servings start at 1 whatever the draft holds, and the
  // cast lets the field be null while it is being cleared.
  const { values, change, isDirty } = useFormValues(() => ({
    name: initialData?.name ?? '',
    category: initialData?.category || DEFAULT_MEAL_CATEGORY,
    description: initialData?.description ?? '',
    tags: initialData?.tags ?? [],
    prepTime: initialData?.prepTimeMinutes ?? null,
    cookTime: initialData?.cookTimeMinutes ?? null,
    servings: 1 as number | null,
    instructions: initialData?.instructionsText ?? '',
    imageUrl: initialData?.imageUrl,
  }))
  // Tags offered while one is typed; the fixed suggested tags are shown as buttons as well.
  const recipeTags = useRecipeTags()
  // Only the first option counts, even if the draft has several. The lines can't be edited here
  // and are saved just as they came.
  const lines = initialData?.options[0]?.ingredients ?? []

  // Cleared times are left out, but 0 minutes is kept, because ?? replaces only null and
  // undefined. Cleared servings are saved as 1. With prep 0, cook empty and servings empty, the
  // recipe gets 0, undefined and 1. The promise is returned so that the dialog can wait for it.
  const save = () =>
    onSaveRecipe({
      name: values.name.trim(),
      category: values.category,
      description: textOf(values.description),
      tags_json: values.tags,
      prep_time_minutes: values.prepTime ?? undefined,
      cook_time_minutes: values.cookTime ?? undefined,
      servings: values.servings ?? 1,
      instructions_text: textOf(values.instructions),
      image_url: values.imageUrl,
      ingredients_json: lines,
    })

  // Closing with changes and submitting are left to FormDialog, which is told through isDirty and
  // canSubmit. Whoever adds a field must put it in the form values and in save, or its edits are
  // shown but not stored.
  return (
    <FormDialog
      {...dialog}
      title="Save as Recipe"
      size="wide"
      isDirty={isDirty}
      canSubmit={values.name.trim() !== ''}
      right="can_edit_nutrition"
      onSubmit={save}
      submitLabel="Save Recipe"
      busyLabel="Saving..."
    >
      <DraftFigures draft={initialData} />
      <Field label="Name *">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            placeholder="e.g., Greek Chicken Bowl"
            maxLength={300}
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <RecipeCategories category={values.category} onChange={(category) => change({ category })} />
      <div className="grid grid-cols-3 gap-3">
        <MinutesField label="Prep" value={values.prepTime} onChange={(prepTime) => change({ prepTime })} />
        <MinutesField label="Cook" value={values.cookTime} onChange={(cookTime) => change({ cookTime })} />
        <Field label="Servings">
          {(field) => (
            <NumberField
              {...field}
              min={1}
              max={1000}
              value={values.servings}
              onChange={(servings) => change({ servings })}
            />
          )}
        </Field>
      </div>
      <Field label="Instructions">
        {(field) => (
          <Textarea
            {...field}
            rows={5}
            placeholder="Write step-by-step cooking instructions..."
            value={values.instructions}
            onChange={(event) => change({ instructions: event.target.value })}
          />
        )}
      </Field>
      <RecipePhotoField url={values.imageUrl} onRemove={() => change({ imageUrl: undefined })} />
      <Field label="Description">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            placeholder="Optional notes about this recipe..."
            value={values.description}
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
      <Field label="Tags">
        {(field) => (
          <RecipeTagsInput
            {...field}
            tags={values.tags}
            onChange={(tags) => change({ tags })}
            suggestions={SUGGESTED_RECIPE_TAGS}
            autocompleteTags={recipeTags}
          />
        )}
      </Field>
    </FormDialog>
  )
}

/**
 * Sums up what is about to be saved. It reads the draft and not the form, so edits below don't
 * move the figures, and these are for all ingredients together, not divided by the servings.
 */
function DraftFigures({ draft }: { draft: RecipeDraft | null | undefined }) {
  // Decides how carbs and fiber combine in the carbs badge, so that figure can differ from the
  // plain sum of carbs.
  const basis = useCarbDisplayBasis()
  const lines = draft?.options[0]?.ingredients ?? []
  const { calories, protein, carbs, fats, fiber } = sumIngredientMacros(lines)
  // A missing list counts as 0. The badge tests for more than 0 since React would print a bare 0.
  const allergens = draft?.detectedAllergens?.length ?? 0
  return (
    <div className="flex flex-wrap gap-1.5">
      <Badge>{pluralize(lines.length, 'ingredient')}</Badge>
      <Badge>{calories} kcal</Badge>
      <Badge>P: {Math.round(protein)}g</Badge>
      <Badge>C: {Math.round(carbsForDisplay(carbs, fiber, basis))}g</Badge>
      <Badge>F: {Math.round(fats)}g</Badge>
      {allergens > 0 && <Badge variant="warning">⚠️ {pluralize(allergens, 'allergen')}</Badge>}
    </div>
  )
}
