/*
 * Renders the small parts that describe a suggested meal: its badges, macros, photo and
 * ingredients. They are plain functions of the candidate or its fitted lines, without state, so a
 * changed amount shows as soon as new props arrive.
 */
import { RecipePhoto } from '@/components/nutrition/recipes/RecipePhoto'
import { Badge } from '@/components/ui/Badge'
import { formatInt } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import type { MealCandidate } from '@/lib/meals/smart/candidates'
import type { FittedLine } from '@/lib/meals/smart/fitting'
import { amountText } from '@/lib/meals/smart/review'
import type { MacroTarget } from '@/lib/meals/smart/settings'

export function MealTags({ item: { simple, meta } }: { item: MealCandidate }) {
  // A simple meal gets this one badge and none of the recipe details below, where a null `minutes`
  // means no time badge but 0 would still print "0 min".
  if (simple) return <Badge variant="info">Simple meal</Badge>
  return (
    <>
      {meta.minutes !== null && <Badge>{meta.minutes} min</Badge>}
      <Badge>{pluralize(meta.ingredients, 'ingredient')}</Badge>
      {meta.mealPrep && <Badge>Meal prep</Badge>}
      {meta.noCook && <Badge>No cooking</Badge>}
    </>
  )
}

/**
 * The three macros are rounded one by one, so the calories recomputed from the shown grams can
 * differ slightly from the shown total.
 */
export const MacroLine = ({ macros: { kcal, p, c, f } }: { macros: MacroTarget }) => (
  <span className="block text-muted-foreground text-xs tabular-nums">
    <strong className="font-semibold text-foreground">{formatInt(kcal)}</strong> kcal · P {Math.round(p)} · C{' '}
    {Math.round(c)} · F {Math.round(f)}
  </span>
)

export const MealPicture = ({ item: { meta } }: { item: MealCandidate }) => (
  <RecipePhoto url={meta.imageUrl} alt="" className="size-11 rounded-control" />
)

/**
 * Rows are keyed by position, which is enough while they hold no state of their own.
 */
export const IngredientList = ({ lines }: { lines: FittedLine[] }) => (
  <ul className="mt-2 flex flex-col gap-1 border-border border-t pt-2 text-dense">
    {lines.map((line, at) => (
      <li key={at} className="flex gap-3">
        <span className="wrap-anywhere min-w-0 flex-1">{line.food.name}</span>
        <span className="text-muted-foreground">{amountText(line)}</span>
        <span className="w-18 shrink-0 text-right tabular-nums">{formatInt(line.m.kcal)} kcal</span>
      </li>
    ))}
  </ul>
)
