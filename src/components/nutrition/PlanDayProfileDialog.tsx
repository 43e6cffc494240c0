/*
 * Shows the nutrients of a whole plan day, counting one chosen option per meal. The dialog passes
 * its data through to DayProfile, which has dayProfileTotals pick the day's ingredients and add
 * them up, then shows the counts and the facts panel.
 */
import { useMemo } from 'react'
import { NutritionFactsPanel } from '@/components/foods/NutritionFactsPanel'
import { Badge } from '@/components/ui/Badge'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { aggregateMicronutrients } from '@/lib/foods/nutrientTotals'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type { EditorPlanDay } from '@/lib/nutrition/editorPlan'
import { type OptionSelector, selectedDayIngredients } from '@/lib/nutrition/lineMacros'
import { NutrientProfileDialog } from './NutrientProfileDialog'

interface DayProfileProps {
  /**
   * May be undefined, in which case the meal count is 0.
   */
  day: EditorPlanDay | undefined
  allFoods: BuilderFood[]
  /** Which option of a meal counts. */
  selectedOption: OptionSelector
}

/** Everything that a day brings when the selected options are eaten. */
export const PlanDayProfileDialog = ({
  open,
  onOpenChange,
  dayName,
  ...profile
}: DialogProps & DayProfileProps & { dayName: string }) => (
  <NutrientProfileDialog open={open} onOpenChange={onOpenChange} title={`📊 Day Profile: ${dayName}`}>
    <DayProfile {...profile} />
  </NutrientProfileDialog>
)

function DayProfile({ day, allFoods, selectedOption }: DayProfileProps) {
  // The selector is among the dependencies because another choice changes the sum. A selector
  // created anew on each render would make the memo useless.
  const { totals, mealCount, ingredientCount } = useMemo(
    () => dayProfileTotals(day, allFoods, selectedOption),
    [day, allFoods, selectedOption],
  )
  return (
    <>
      <Badge variant="outline">
        {pluralize(mealCount, 'meal')} • {pluralize(ingredientCount, 'ingredient')} • Selected combination
      </Badge>
      <div className="w-full">
        <NutritionFactsPanel totals={totals} />
      </div>
    </>
  )
}

/**
 * Kept apart from the component as a plain function of its arguments. The spread brings the totals
 * and the ingredient count; the meal count is added from the day itself, so a meal counts even if
 * its chosen option holds no ingredients.
 */
export const dayProfileTotals = (
  day: EditorPlanDay | undefined,
  allFoods: BuilderFood[],
  selectedOption: OptionSelector,
) => ({
  ...aggregateMicronutrients(selectedDayIngredients(day, selectedOption), allFoods),
  mealCount: day?.mealBlocks.length ?? 0,
})
