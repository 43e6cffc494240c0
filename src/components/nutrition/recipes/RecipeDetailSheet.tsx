/*
 * Lays out a stored recipe for reading in a scrolling dialog, with a close button that stays in
 * place above the scrolled content. The summary bar takes the recipe's own figures, which are
 * totals for everything it makes; ServingFigures adds the share of one serving when there are
 * several. The bar gets carbohydrate as stored along with the fiber, while the text lines convert
 * it themselves to the chosen display basis. Missing values are common in the record, so numbers
 * fall back to zero and empty parts are left out with their headings. Apart from the photo
 * control, changes are left to the onEdit callback.
 */
import { Clock, CookingPot, Pencil, Users, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { MacroSummaryBar } from '@/components/foods/MacroSummaryBar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { MEAL_CATEGORY_COLORS } from '@/data/nutrition/mealCategories'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useUnitNames } from '@/hooks/nutrition/useUnitNames'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { humanizeKey } from '@/lib/foods/normalizeFood'
import {
  cleanRecipeDisplayName,
  macrosPerServing,
  type Recipe,
  type RecipeIngredient,
  splitCategories,
} from '@/lib/nutrition/recipes'
import { RecipePhoto } from './RecipePhoto'
import { RecipePhotoControl } from './RecipePhotoControl'

interface RecipeDetailSheetProps extends DialogProps {
  /**
   * May be absent while there is nothing to show, for instance before one is picked; the sheet
   * then renders nothing, even if open is true.
   */
  recipe: Recipe | null | undefined
  /** Without it the recipe is only read. */
  onEdit?: () => void
}

/** A stored recipe to read: photo, times, figures, ingredients and method. */
export function RecipeDetailSheet({ open, onOpenChange, recipe, onEdit }: RecipeDetailSheetProps) {
  // Leaving early is allowed because this component calls no hooks; those that need them, such as
  // the display basis, sit in the child components below. A hook added after this line would run
  // on some renders and not on others, which React forbids.
  if (!recipe) return null
  const { name, calories, protein, carbs, fats, fiber, description, instructions_text } = recipe
  // The cleaned name serves as both the dialog's title and the photo's alternative text, so the
  // two agree.
  const title = cleanRecipeDisplayName(name)
  // A recipe without stored ingredients becomes an empty list, which drops the whole section
  // instead of showing "Ingredients (0)".
  const lines = recipe.ingredients_json ?? []
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        aria-describedby={undefined}
        onOpenAutoFocus={focusSheet}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[90dvh] max-w-2xl')}
      >
        <DialogClose
          aria-label="Close"
          className="absolute top-3 right-3 z-10 flex size-9 items-center justify-center rounded-full border border-border bg-card/90 backdrop-blur-sm hover:bg-accent touch:size-11"
        >
          <X className="size-4" />
        </DialogClose>
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
          <div className="relative">
            <RecipePhoto url={recipe.image_url} alt={title} className="h-52 w-full" />
            <RecipePhotoControl
              recipeId={recipe.id}
              isSystem={recipe.is_system}
              hasPhoto={Boolean(recipe.image_url)}
              variant="prominent"
              className="absolute bottom-3 left-3"
            />
          </div>
          <div className="flex flex-col gap-5 p-5">
            <div className="flex flex-col gap-2">
              <div className="flex flex-wrap items-start justify-between gap-2">
                <DialogTitle className="wrap-anywhere min-w-0 text-title max-md:pr-0">{title}</DialogTitle>
                {onEdit && (
                  <Button variant="outline" size="sm" onClick={onEdit}>
                    <Pencil />
                    Edit Recipe
                  </Button>
                )}
              </div>
              <RecipeBadges recipe={recipe} />
              <RecipeTimes recipe={recipe} />
            </div>
            <div className="flex flex-col gap-3">
              <MacroSummaryBar
                calories={calories ?? 0}
                protein={protein ?? 0}
                carbs={carbs ?? 0}
                fats={fats ?? 0}
                fiber={fiber ?? 0}
              />
              <ServingFigures recipe={recipe} />
            </div>
            {lines.length > 0 && (
              <Section title={`Ingredients (${lines.length})`}>
                <IngredientLines lines={lines} />
              </Section>
            )}
            {description && <Section title="Description">{textOf(description)}</Section>}
            {instructions_text && <Section title="Instructions">{textOf(instructions_text)}</Section>}
          </div>
        </div>
      </DialogContent>
    </Dialog>
  )
}

/** Otherwise the first button takes the focus. */
function focusSheet(event: Event) {
  // Cancelling the event stops the dialog from moving the focus by itself. The content element
  // takes it instead, so that the keyboard still starts inside the dialog, and preventScroll keeps
  // the focus call from shifting the view.
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}

/**
 * The callers test for content first, since the heading is drawn whatever the children are.
 */
const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="flex flex-col gap-2">
    <h3 className="font-semibold text-sm">{title}</h3>
    {children}
  </section>
)

/**
 * The pre-line style keeps the line breaks of the stored text but collapses runs of spaces, so
 * steps typed on separate lines stay separate.
 */
const textOf = (text: string) => <p className="wrap-anywhere whitespace-pre-line text-sm">{text}</p>

/**
 * Categories come first as coloured badges, then tags as outlined ones that may wrap. With
 * neither, null is returned so that no empty row adds a gap to the column. Names and tags serve as
 * keys, so each has to be unique within its own list.
 */
function RecipeBadges({ recipe: { category, tags_json } }: { recipe: Recipe }) {
  const categories = splitCategories(category)
  const tags = tags_json ?? []
  if (categories.length + tags.length === 0) return null
  return (
    <div className="flex flex-wrap gap-1.5">
      {categories.map((name) => (
        <Badge key={name} className={MEAL_CATEGORY_COLORS[name]}>
          {name}
        </Badge>
      ))}
      {tags.map((tag) => (
        <Badge
          key={tag}
          variant="outline"
          className="wrap-anywhere h-auto min-h-5.5 shrink whitespace-normal capitalize"
        >
          {humanizeKey(tag)}
        </Badge>
      ))}
    </div>
  )
}

/**
 * Servings that are missing or 0 read as "1 serving". A time appears only if it is above zero:
 * Number turns null into 0 and undefined into NaN, and both fail the comparison, so the span is
 * left out.
 */
function RecipeTimes({ recipe: { servings, prep_time_minutes, cook_time_minutes } }: { recipe: Recipe }) {
  return (
    <p className="flex flex-wrap gap-x-4 gap-y-1 text-muted-foreground text-sm [&_svg]:size-3.5 [&_svg]:shrink-0 [&>span]:inline-flex [&>span]:items-center [&>span]:gap-1.5">
      <span title="Servings">
        <Users aria-hidden />
        {pluralize(servings || 1, 'serving')}
      </span>
      {Number(prep_time_minutes) > 0 && (
        <span title="Prep time">
          <Clock aria-hidden />
          Prep {prep_time_minutes} min
        </span>
      )}
      {Number(cook_time_minutes) > 0 && (
        <span title="Cook time">
          <CookingPot aria-hidden />
          Cook {cook_time_minutes} min
        </span>
      )}
    </p>
  )
}

/**
 * Explains that the bar above holds totals and gives the figures for one serving. With one
 * serving, or no number at all, the two would be the same, so nothing is shown. The hook has to
 * stay above that return, so that it runs on every render.
 */
function ServingFigures({ recipe }: { recipe: Recipe }) {
  const basis = useCarbDisplayBasis()
  if ((recipe.servings || 1) <= 1) return null
  // Carbohydrate and fiber are both taken per serving here, because the conversion below needs the
  // two on the same scale.
  const { calories, protein, carbs, fats, fiber } = macrosPerServing(recipe)
  return (
    <p className="text-muted-foreground text-sm">
      Totals for the whole recipe. One serving (1 of {recipe.servings}): {Math.round(calories)} kcal · {tenth(protein)}P
      · {tenth(carbsForDisplay(carbs, fiber, basis))}C · {tenth(fats)}F
    </p>
  )
}

/**
 * Gives the three macros of one serving the same precision, finer than the whole grams of the
 * ingredient lines.
 */
const tenth = (value: number) => formatNumber(value, 1)

function IngredientLines({ lines }: { lines: RecipeIngredient[] }) {
  const basis = useCarbDisplayBasis()
  // Called once for the whole list, because a hook may not run inside the loop; the function it
  // returns then names the unit of each line.
  const unitOf = useUnitNames(lines)
  return (
    <ul className="divide-y divide-border rounded-card border border-border">
      {lines.map((line) => {
        // Alternatives without a name are dropped before the list is measured. If none is left,
        // the "alt:" part disappears as well, rather than ending in an empty list or stray commas.
        const others = (line.alternatives ?? []).map((other) => other.foodName).filter(Boolean)
        return (
          <li key={line.id} className="flex flex-col gap-0.5 px-3 py-2">
            <div className="flex items-baseline justify-between gap-3 text-sm">
              <span className="wrap-anywhere min-w-0">
                {line.foodName}{' '}
                <span className="text-muted-foreground">
                  {line.quantity ?? 0} {unitOf(line)}
                </span>
              </span>
              <span className="shrink-0 tabular-nums">{Math.round(line.calories ?? 0)} kcal</span>
            </div>
            <p className="wrap-anywhere text-muted-foreground text-xs">
              {Math.round(line.protein ?? 0)}P · {Math.round(carbsForDisplay(line.carbs, line.fiber, basis))}C ·{' '}
              {Math.round(line.fats ?? 0)}F{others.length > 0 && ` · alt: ${others.join(', ')}`}
            </p>
          </li>
        )
      })}
    </ul>
  )
}
