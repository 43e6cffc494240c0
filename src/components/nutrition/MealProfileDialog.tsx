/*
 * Adds up the nutrients of one meal option and shows them in a dialog as a macro bar and a facts
 * panel. The outer component only sets the title and the frame, and passes the rest on to
 * MealProfile. The sum is made in that inner component, so it belongs to the dialog's content and
 * not to the frame.
 */
import { useMemo } from 'react'
import { MacroSummaryBar } from '@/components/foods/MacroSummaryBar'
import { NutritionFactsPanel } from '@/components/foods/NutritionFactsPanel'
import { Badge } from '@/components/ui/Badge'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { aggregateMicronutrients } from '@/lib/foods/nutrientTotals'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type { IngredientLine, OptionLabel } from '@/lib/nutrition/editorPlan'
import { NutrientProfileDialog } from './NutrientProfileDialog'

interface MealProfileProps {
  ingredients: IngredientLine[]
  allFoods: BuilderFood[]
}

/** Everything that one option of a meal brings. */
export const MealProfileDialog = ({
  open,
  onOpenChange,
  mealName,
  optionKey,
  ...profile
}: DialogProps & MealProfileProps & { mealName: string; optionKey: OptionLabel }) => (
  <NutrientProfileDialog
    open={open}
    onOpenChange={onOpenChange}
    title={`Meal Profile: ${mealName} (Option ${optionKey})`}
  >
    <MealProfile {...profile} />
  </NutrientProfileDialog>
)

function MealProfile({ ingredients, allFoods }: MealProfileProps) {
  // The sum is made again only when one of the two arrays is a new one, so a changed ingredient
  // has to arrive in a new array. The totals say "fat" where the summary bar takes "fats", hence
  // the extra prop below.
  const { totals, ingredientCount } = useMemo(
    () => aggregateMicronutrients(ingredients, allFoods),
    [ingredients, allFoods],
  )
  return (
    <>
      <Badge variant="outline">Aggregated from {pluralize(ingredientCount, 'ingredient')}</Badge>
      <MacroSummaryBar {...totals} fats={totals.fat} />
      <div className="w-full">
        <NutritionFactsPanel totals={totals} />
      </div>
    </>
  )
}
