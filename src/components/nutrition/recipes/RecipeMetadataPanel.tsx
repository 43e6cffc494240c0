/*
 * Sums up a recipe under edit in one folding row and, when unfolded, offers its details for
 * editing. The totals are worked out once from the ingredients and the known foods, then shared by
 * the row and the nutritional profile, so the two cannot disagree. Nothing typed is kept here:
 * each field reports just its own change through onUpdateMetadata, and the new value comes back
 * from the parent in metadata. Local state covers only what is unfolded and whether the servings
 * field is momentarily empty.
 */
import { ChevronDown } from 'lucide-react'
import { useId, useState } from 'react'
import { MacroRing } from '@/components/foods/MacroRing'
import { MacroSummaryBar } from '@/components/foods/MacroSummaryBar'
import { NutritionFactsPanel } from '@/components/foods/NutritionFactsPanel'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Field } from '@/components/ui/Field'
import { NumberField } from '@/components/ui/NumberField'
import { Textarea } from '@/components/ui/Textarea'
import { SUGGESTED_RECIPE_TAGS } from '@/data/nutrition/recipeChoices'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useRecipeTags } from '@/hooks/nutrition/useRecipes'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { aggregateMicronutrients, type NutrientTotals } from '@/lib/foods/nutrientTotals'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type { IngredientLine, PlanMetadata } from '@/lib/nutrition/editorPlan'
import { categoriesOf } from '@/lib/nutrition/recipeDetails'
import { RecipeTagsInput } from './RecipeTagsInput'
import { MinutesField, RecipeCategories, RecipePhotoField } from './recipeFields'

interface RecipeMetadataPanelProps {
  /**
   * Undefined counts as a recipe with no details yet and is replaced by an empty object, so the
   * parts below can read its fields without checks.
   */
  metadata: PlanMetadata | undefined
  /** Gets the fields that changed. */
  onUpdateMetadata: (changes: Partial<PlanMetadata>) => void
  /**
   * Totals depend on these together with allFoods, so both should be of the same moment; a change
   * to either shows up on the next render.
   */
  ingredients: IngredientLine[]
  allFoods: BuilderFood[]
}

/** The head of a recipe that is being edited: what it comes to, and unfolded everything besides its foods. */
export function RecipeMetadataPanel({
  metadata = {},
  onUpdateMetadata,
  ingredients,
  allFoods,
}: RecipeMetadataPanelProps) {
  // Starts folded. The details are mounted only while this is true, so folding them also forgets
  // the state inside, such as an opened full profile.
  const [isOpen, setIsOpen] = useState(false)
  // Links the button to the panel it unfolds, and stays unique if more than one such panel is on
  // the page.
  const detailsId = useId()
  // Runs even while folded, because the row itself shows the calories and the number of
  // ingredients.
  const { totals, ingredientCount } = aggregateMicronutrients(ingredients, allFoods)
  return (
    <Card>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={detailsId}
        onClick={() => setIsOpen(!isOpen)}
        className="flex w-full items-center gap-3 rounded-panel p-3 text-left transition-colors hover:bg-accent/40"
      >
        <RecipeFigures totals={totals} servings={metadata.servings} />
        <RecipeFacts metadata={metadata} ingredientCount={ingredientCount} />
        <span className="ml-auto flex shrink-0 items-center gap-1.5 text-muted-foreground text-xs">
          <span className="max-sm:sr-only">Recipe Details</span>
          <ChevronDown aria-hidden className={cn('size-4 transition-transform duration-150', isOpen && 'rotate-180')} />
        </span>
      </button>
      {isOpen && (
        <div id={detailsId} className="flex flex-col gap-5 border-border border-t p-4">
          <DetailFields metadata={metadata} onChange={onUpdateMetadata} />
          <NutritionalProfile totals={totals} ingredientCount={ingredientCount} />
        </div>
      )}
    </Card>
  )
}

/**
 * The headline is for the whole recipe; a second line divides it once there are several servings:
 * 1850 kcal over 4 gives 462.5, shown as 463. The default of 1 covers undefined only, and the test
 * for more than 1 keeps a zero from ever being divided by. The ring gets carbohydrate as totalled,
 * while the text converts it using the fiber.
 */
function RecipeFigures({ totals, servings = 1 }: { totals: NutrientTotals; servings?: number }) {
  const basis = useCarbDisplayBasis()
  const { calories, protein, carbs, fat, fiber } = totals
  return (
    <>
      <MacroRing size="md" calories={Math.round(calories)} protein={protein} carbs={carbs} fats={fat} />
      <span className="min-w-0 text-sm">
        <span className="font-semibold">{Math.round(calories)} kcal</span>
        <span className="block text-muted-foreground text-xs">
          {formatNumber(protein, 1)}P · {formatNumber(carbsForDisplay(carbs, fiber, basis), 1)}C ·{' '}
          {formatNumber(fat, 1)}F · {formatNumber(fiber, 1)} Fib
        </span>
        {servings > 1 && (
          <span className="block text-muted-foreground text-xs">
            total, {Math.round(calories / servings)} kcal per serving
          </span>
        )}
      </span>
    </>
  )
}

function RecipeFacts({ metadata, ingredientCount }: { metadata: PlanMetadata; ingredientCount: number }) {
  // Either time may be missing and then adds nothing: 10 minutes of preparation without a cooking
  // time gives "10 min". If the sum is 0 the entry is left out.
  const minutes = (metadata.prepTimeMinutes ?? 0) + (metadata.cookTimeMinutes ?? 0)
  const categories = categoriesOf(metadata.category)
  // The number of categories beyond the two that are named. Four give 2, so the text ends in "
  // +2"; with two or fewer the value is zero or negative and no suffix is added.
  const more = categories.length - 2
  // Entries that do not apply are false or an empty string, and the filter removes them before
  // joining, so no separator is left without a fact beside it.
  const facts = [
    pluralize(ingredientCount, 'ingredient'),
    minutes > 0 && `${minutes} min`,
    pluralize(metadata.servings || 1, 'serving'),
    categories.slice(0, 2).join(', ') + (more > 0 ? ` +${more}` : ''),
    Boolean(metadata.tags?.length) && pluralize(metadata.tags!.length, 'tag'),
  ]
  return (
    <span className="min-w-0 text-muted-foreground text-xs max-lg:hidden">{facts.filter(Boolean).join(' · ')}</span>
  )
}

interface DetailFieldsProps {
  metadata: PlanMetadata
  /**
   * Receives an object with a single key per edit, so the parent has to merge it into the metadata
   * rather than replace the whole.
   */
  onChange: (changes: Partial<PlanMetadata>) => void
}

/**
 * Lays out the editable details in two columns. An emptied minutes field yields null, which is
 * turned into undefined, the form in which the metadata marks a value as missing. Removing the
 * photo likewise sends imageUrl as undefined; the key must be present in the change, or a merge
 * would keep the old address.
 */
function DetailFields({ metadata, onChange }: DetailFieldsProps) {
  // The tags fetched by this hook feed the completion while typing; the fixed suggestions are
  // passed separately.
  const recipeTags = useRecipeTags()
  return (
    <div className="grid gap-5 md:grid-cols-2">
      <div className="flex flex-col gap-4">
        <RecipeCategories category={metadata.category} onChange={(category) => onChange({ category })} />
        <div className="grid grid-cols-3 gap-3">
          <MinutesField
            label="Prep (min)"
            value={metadata.prepTimeMinutes}
            onChange={(minutes) => onChange({ prepTimeMinutes: minutes ?? undefined })}
          />
          <MinutesField
            label="Cook (min)"
            value={metadata.cookTimeMinutes}
            onChange={(minutes) => onChange({ cookTimeMinutes: minutes ?? undefined })}
          />
          <ServingsField servings={metadata.servings} onChange={(servings) => onChange({ servings })} />
        </div>
        <Field label="Tags">
          {(field) => (
            <RecipeTagsInput
              {...field}
              tags={metadata.tags ?? []}
              onChange={(tags) => onChange({ tags })}
              suggestions={SUGGESTED_RECIPE_TAGS}
              autocompleteTags={recipeTags}
            />
          )}
        </Field>
      </div>
      <div className="flex flex-col gap-4">
        <Field label="Description">
          {(field) => (
            <Textarea
              {...field}
              rows={2}
              value={metadata.description ?? ''}
              onChange={(event) => onChange({ description: event.target.value })}
            />
          )}
        </Field>
        <Field label="Instructions">
          {(field) => (
            <Textarea
              {...field}
              rows={6}
              value={metadata.instructions ?? ''}
              onChange={(event) => onChange({ instructions: event.target.value })}
            />
          )}
        </Field>
        <RecipePhotoField url={metadata.imageUrl} onRemove={() => onChange({ imageUrl: undefined })} />
      </div>
    </div>
  )
}

interface ServingsFieldProps {
  /**
   * Undefined is shown as 1, but it is not written back as 1 unless the coach types it.
   */
  servings: number | undefined
  onChange: (servings: number | undefined) => void
}

/** A recipe without a number is one serving, but the field can be emptied to type another. */
function ServingsField({ servings, onChange }: ServingsFieldProps) {
  // Needed because emptying the field reports undefined, which the fallback would at once turn
  // back into 1 under the cursor. While this is true the field gets null and stays blank; leaving
  // it clears the flag, and the 1 returns.
  const [isEmptied, setIsEmptied] = useState(false)
  return (
    <Field label="Servings">
      {(field) => (
        <NumberField
          {...field}
          min={1}
          max={1000}
          value={isEmptied ? null : (servings ?? 1)}
          onChange={(value) => {
            // Follows each change, so typing 4 after emptying clears the flag and the field shows
            // the parent's value again.
            setIsEmptied(value === null)
            onChange(value ?? undefined)
          }}
          onBlur={() => setIsEmptied(false)}
        />
      )}
    </Field>
  )
}

/**
 * Shows the macros at all times and the longer list of nutrients on request. The totals call the
 * fat figure "fat" while the bar expects "fats", so it is passed separately after the spread;
 * without that the bar would get no value under the name it reads.
 */
function NutritionalProfile({ totals, ingredientCount }: { totals: NutrientTotals; ingredientCount: number }) {
  const [isFull, setIsFull] = useState(false)
  return (
    <section className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-semibold text-sm">
          Nutritional Profile{' '}
          <span className="font-normal text-muted-foreground text-xs">{pluralize(ingredientCount, 'ingredient')}</span>
        </h3>
        <Button variant="ghost" size="sm" aria-expanded={isFull} onClick={() => setIsFull(!isFull)}>
          {isFull ? 'Hide full profile' : 'Show full profile'}
        </Button>
      </div>
      <MacroSummaryBar {...totals} fats={totals.fat} />
      {isFull && <NutritionFactsPanel totals={totals} />}
    </section>
  )
}
