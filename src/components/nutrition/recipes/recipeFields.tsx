/*
 * Form parts for describing a recipe: its meal categories, a time in minutes and its present
 * photo. None of them keeps state; each shows the value it is given and reports a change through
 * its callback, so the form around them has to store the result and pass it back.
 */
import { ImagePlus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { NumberField } from '@/components/ui/NumberField'
import { MEAL_CATEGORIES } from '@/data/nutrition/mealCategories'
import { categoriesOf, toggleCategory } from '@/lib/nutrition/recipeDetails'
import { ToggleBadge } from '../library/FilterPopover'
import { RecipePhoto } from './RecipePhoto'

/**
 * One string carries all chosen categories. categoriesOf splits it to see which badges are
 * pressed, and toggleCategory makes the next string from it.
 */
interface RecipeCategoriesProps {
  category: string | null | undefined
  /**
   * Gets the complete new string, not just the name that was toggled, so the caller replaces its
   * value.
   */
  onChange: (category: string) => void
}

/** The meals that a recipe is for; one always holds. */
export const RecipeCategories = ({ category, onChange }: RecipeCategoriesProps) => (
  <fieldset>
    <legend className="mb-1.5 font-medium text-dense">Categories</legend>
    <div className="flex flex-wrap gap-1.5">
      {MEAL_CATEGORIES.filter((name) => name !== 'Other').map((name) => (
        <ToggleBadge
          key={name}
          pressed={categoriesOf(category).includes(name)}
          onToggle={() => onChange(toggleCategory(category, name))}
        >
          {name}
        </ToggleBadge>
      ))}
    </div>
  </fieldset>
)

/**
 * An empty field is null, which is different from 0 minutes. Callers have to keep the two apart
 * when they save.
 */
interface MinutesFieldProps {
  label: string
  value: number | null | undefined
  onChange: (minutes: number | null) => void
}

/**
 * Gives the number field a range of 0 to 10,000 and takes its id and aria props from the Field
 * around it.
 */
export const MinutesField = ({ label, value, onChange }: MinutesFieldProps) => (
  <Field label={label}>
    {(field) => <NumberField {...field} min={0} max={10_000} placeholder="min" value={value} onChange={onChange} />}
  </Field>
)

/** The photo that the recipe has already. New ones are uploaded on the recipe itself. */
export const RecipePhotoField = ({ url, onRemove }: { url: string | null | undefined; onRemove: () => void }) => (
  <div>
    <p className="mb-1.5 font-medium text-dense">Photo</p>
    {url ? (
      <div className="flex items-end gap-3">
        <RecipePhoto url={url} alt="The recipe's photo" className="h-28 w-40 rounded-card" />
        <Button variant="outline" size="sm" onClick={onRemove}>
          Remove
        </Button>
      </div>
    ) : (
      <div className="flex items-center gap-3 rounded-card border border-border border-dashed p-3 text-muted-foreground text-sm">
        <ImagePlus className="size-5" aria-hidden />
        <span>
          Upload photo
          <span className="block text-xs">Coming soon</span>
        </span>
      </div>
    )}
  </div>
)
