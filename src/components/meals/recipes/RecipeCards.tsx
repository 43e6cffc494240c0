/*
 * Shows recipes as a virtualized grid of cards with photo, tags, time, calories and grams. The
 * grid turns the set of selected ids into one boolean per card, and clicks and ticks go back
 * through the shared tools object. Both the grid and the card are memoized, so the identity of the
 * recipes, the set and the tools decides what renders again. Grams are worked out in a small
 * component of their own, because carbs depend on the display basis.
 */
import { BookOpen, Clock } from 'lucide-react'
import { memo } from 'react'
import { RecipePhoto } from '@/components/nutrition/recipes/RecipePhoto'
import { RecipePhotoControl } from '@/components/nutrition/recipes/RecipePhotoControl'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { VirtualGrid } from '@/components/ui/lists/VirtualGrid'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { recipeCaloriesText, totalMinutes } from '@/lib/meals/recipeLibrary'
import { cleanRecipeDisplayName, type Recipe } from '@/lib/nutrition/recipes'
import { RecipeMenu, type RecipeTools } from './RecipeMenu'
import { RecipeStar } from './RecipeStar'

interface RecipeCardsProps {
  recipes: Recipe[]
  /**
   * Compared by reference, so a change of selection has to arrive as a new set. Adding an id to
   * the old one would leave the ticks as they were.
   */
  selectedIds: ReadonlySet<string>
  /** Must stay the same between renders. */
  tools: RecipeTools
}

/** Renders only what changed since the last time. */
export const RecipeCards = memo(function RecipeCards({ recipes, selectedIds, tools }: RecipeCardsProps) {
  // Phones get a smaller minimum width, 160 instead of 220, so that more cards fit beside each
  // other.
  const isPhone = usePhoneLayout()
  return (
    <VirtualGrid
      items={recipes}
      minColumnWidth={isPhone ? 160 : 220}
      rowHeight={290}
      getKey={(recipe) => recipe.id}
      label="Recipes"
      renderItem={(recipe) => <RecipeCard recipe={recipe} isSelected={selectedIds.has(recipe.id)} tools={tools} />}
    />
  )
})

interface RecipeCardProps {
  recipe: Recipe
  /**
   * A boolean instead of the whole set: when one recipe is ticked, the other cards get equal props
   * and skip their render.
   */
  isSelected: boolean
  tools: RecipeTools
}

/**
 * The remaining tags are summed up in one badge: a recipe with 5 tags shows the first two and
 * "+3".
 */
const SHOWN_TAGS = 2

/**
 * The shallow comparison works only while an unchanged recipe keeps its object and tools stays the
 * same. A tools object made anew on each render would render every visible card again.
 */
const RecipeCard = memo(function RecipeCard({ recipe, isSelected, tools }: RecipeCardProps) {
  const { id, name, image_url, tags_json, is_system, is_favourite, instructions_text } = recipe
  // The cleaned name is used for the heading, the photo's alt text and the card's label. The
  // checkbox is labelled with the stored name.
  const title = cleanRecipeDisplayName(name)
  // A total of 0 hides the clock and the minutes, so no card reads "0 min".
  const minutes = totalMinutes(recipe)
  // The column may be null, which counts as no tags.
  const tags = tags_json ?? []
  // The whole card is a click target that opens the recipe. The checkbox sits in a span that stops
  // clicks, or ticking a recipe would open it as well. The cards are groups with a label rather
  // than buttons, since they contain other controls.
  return (
    <Card
      role="group"
      aria-label={title}
      onClick={() => tools.onOpen(recipe)}
      className={cn(
        'flex min-w-0 cursor-pointer flex-col overflow-hidden transition-shadow hover:shadow-float',
        isSelected && 'bg-primary/5 ring-2 ring-primary',
      )}
    >
      <div className="group/photo relative h-36 shrink-0">
        {/* The stand-in makes room for the tags, and for the button where there is one. */}
        <RecipePhoto
          url={image_url}
          alt={title}
          className='size-full object-cover md:[&>svg]:mt-14 md:group-has-[[aria-label="Add_photo"]]/photo:[&>svg]:mr-24'
        />
        <div className="absolute inset-x-2 top-2 flex items-start gap-1.5">
          {/* biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in */}
          {/* biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in */}
          <span className="flex rounded-[8px] bg-card/90 p-1.5" onClick={(event) => event.stopPropagation()}>
            <Checkbox aria-label={`Select ${name}`} checked={isSelected} onCheckedChange={() => tools.onToggle(id)} />
          </span>
          <span className="flex min-w-0 flex-1 flex-wrap gap-1 pt-1 max-md:hidden">
            {tags.slice(0, SHOWN_TAGS).map((tag) => (
              <Badge key={tag} className="max-w-full bg-card/90 text-foreground capitalize">
                <span className="truncate">{tag}</span>
              </Badge>
            ))}
            {tags.length > SHOWN_TAGS && (
              <Badge className="bg-card/90 text-foreground">+{tags.length - SHOWN_TAGS}</Badge>
            )}
          </span>
          <span className="ml-auto flex items-center rounded-full bg-card/90">
            <RecipeStar isFavourite={is_favourite} onToggle={() => tools.onStar(recipe)} />
            <RecipeMenu recipe={recipe} tools={tools} />
          </span>
        </div>
        <RecipePhotoControl
          recipeId={id}
          isSystem={is_system}
          hasPhoto={Boolean(image_url)}
          className="absolute right-2 bottom-2"
        />
      </div>
      <div className="flex flex-1 flex-col gap-1 p-3">
        {/* The click reaches the card, which opens; the button brings the keyboard. */}
        <button
          type="button"
          title={title}
          className="line-clamp-2 rounded-sm text-left font-semibold text-heading leading-5 touch:line-clamp-3"
        >
          {title}
        </button>
        <p className="flex flex-wrap items-center gap-x-2.5 gap-y-0.5 text-muted-foreground text-xs tabular-nums">
          {recipeCaloriesText(recipe)}
          {minutes > 0 && (
            <span title="Total time (prep + cook)" className="inline-flex items-center gap-1">
              <Clock className="size-3" aria-hidden />
              {minutes} min
            </span>
          )}
          {instructions_text && <HasInstructions />}
        </p>
        <RecipeGrams recipe={recipe} />
      </div>
    </Card>
  )
})

/**
 * The icon carries meaning without any text beside it, so it gets the role of an image and a label
 * for screen readers.
 */
export const HasInstructions = () => (
  <BookOpen role="img" aria-label="Has instructions" className="size-3.5 shrink-0 text-muted-foreground" />
)

function RecipeGrams({ recipe: { protein, carbs, fats, fiber } }: { recipe: Recipe }) {
  // Read here and not passed down as a prop, so the memoized cards above need not know about the
  // basis.
  const basis = useCarbDisplayBasis()
  // Only the carbs are converted, and they need the fiber for it. Protein and fats are passed on
  // as stored and may still be null.
  const grams = [
    ['Protein', '🍗', protein],
    ['Carbs', '🌿', carbsForDisplay(carbs ?? 0, fiber ?? 0, basis)],
    ['Fats', '🧈', fats],
  ] as const
  // Fallback and rounding come last and are the same for all three: null shows as 0g and 12.6 as
  // 13g. The emoji is hidden from screen readers, and the title names the macro.
  return (
    <p className="mt-auto flex flex-wrap gap-x-3 pt-1 text-dense tabular-nums">
      {grams.map(([title, emoji, amount]) => (
        <span key={title} title={title}>
          <span aria-hidden>{emoji}</span> {Math.round(amount ?? 0)}g
        </span>
      ))}
    </p>
  )
}
