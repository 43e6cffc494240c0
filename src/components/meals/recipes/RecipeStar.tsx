/*
 * Draws a star button that shows whether a recipe is a favourite and reports a click. It keeps no
 * state of its own, so the star fills or empties when the parent passes a new `isFavourite`.
 */
import { Star } from 'lucide-react'
import { cn } from '@/lib/base/classes'

interface RecipeStarProps {
  isFavourite: boolean
  onToggle: () => void
  className?: string
}

export const RecipeStar = ({ isFavourite, onToggle, className }: RecipeStarProps) => (
  <button
    type="button"
    title={isFavourite ? 'Remove from favourites' : 'Add to favourites'}
    aria-label={isFavourite ? 'Remove from favourites' : 'Add to favourites'}
    aria-pressed={isFavourite}
    onClick={(event) => {
      // The card or row around it opens on a click.
      event.stopPropagation()
      // No new value is passed along: the parent has to work out the opposite of the present
      // state.
      onToggle()
    }}
    className={cn(
      'finger-margin relative grid size-8 shrink-0 place-items-center rounded-full text-muted-foreground transition-colors hover:text-foreground',
      className,
    )}
  >
    <Star className={cn('size-4', isFavourite && 'fill-yellow-500 text-yellow-500')} aria-hidden />
  </button>
)
