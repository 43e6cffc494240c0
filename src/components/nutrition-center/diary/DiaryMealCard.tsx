/*
 * Draws one logged meal with its slot, time, figures and foods. The way the meal was logged steers
 * the layout: a photo marks the calories as approximate, and a calories-only entry drops the food
 * list. Each food line then works out its own amount and, where the client departed from the menu,
 * a note on the change.
 */
import { formatInt } from '@/lib/base/formats'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { type DiaryFood, type FoodDiaryMeal, mealSlotLabel } from '@/lib/nutrition-center/diary'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { FoodLogModeChip } from './FoodLogModeChip'
import { MealPhoto } from './MealPhoto'

interface DiaryMealCardProps {
  /**
   * Its carbs and fibre are kept apart; they are joined, or not, only on display.
   */
  meal: FoodDiaryMeal
  /** The meal's place in its day, from 0. */
  index: number
  /**
   * With 100 g of carbs and 20 g of fibre, the 'us' basis shows 120 and the 'eu' basis 100.
   */
  basis: CarbDisplayBasis
}

export function DiaryMealCard({ meal, index, basis }: DiaryMealCardProps) {
  // The time is cut to its first five characters when shown, so "08:00:00" and "08:00" both read
  // "08:00".
  const { mode, photo, time, kcal, protein, carbs, fiber, fat } = meal
  return (
    <li
      data-testid="nc-diary-meal"
      data-mode={mode}
      className="flex flex-col gap-1 rounded-control border border-border bg-background p-2"
    >
      <div className="flex items-start gap-1.5 text-muted-foreground text-xs">
        <span className="wrap-anywhere min-w-0 flex-1">
          {mealSlotLabel(meal, index)}
          {time && ` · ${time.slice(0, 5)}`}
        </span>
        <FoodLogModeChip mode={mode} />
        {photo && <MealPhoto photo={photo} />}
      </div>
      <p className="wrap-anywhere font-semibold text-dense">{meal.name}</p>
      <p className="text-muted-foreground text-xs tabular-nums">
        {mode === 'photo' && '~'}
        {formatInt(kcal)} kcal · P&nbsp;{formatInt(protein)} · C&nbsp;
        {formatInt(carbsForDisplay(carbs, fiber, basis))} · F&nbsp;{formatInt(fat)}
      </p>
      {meal.loggedLate && (
        <p data-testid="nc-meal-late" className="text-warning text-xs">
          logged at {meal.loggedAtText}
        </p>
      )}
      {mode !== 'calories_only' && (
        <ul className="mt-1 flex flex-col gap-1 border-border border-t pt-1.5">
          {meal.foods.map((food) => (
            <DiaryFoodLine key={food.id} food={food} />
          ))}
        </ul>
      )}
    </li>
  )
}

function DiaryFoodLine({ food }: { food: DiaryFood }) {
  const { approx, grams, unitText, insteadOf, menuGrams } = food
  // Goes before the amount and the calories alike, since both rest on the same estimate.
  const about = approx ? '~' : ''
  // A unit text wins over the weight. Without one, 100 g reads "100 g", and a weight of zero gives
  // null, so the line shows the calories alone.
  const amount = unitText ?? (grams > 0 ? `${formatInt(grams)} g` : null)
  // A replaced food is named first, even if a menu weight is known too. The weight is tested
  // against null and not for truth, so a menu weight of 0 would still be printed.
  const planChange = insteadOf
    ? `instead of ${insteadOf}`
    : menuGrams === null
      ? null
      : `menu ${formatInt(menuGrams)} g`
  return (
    <li className="text-xs">
      {/* Figures that would leave the name no room stand below it. */}
      <div className="flex flex-wrap items-baseline gap-x-1.5">
        <span className="wrap-anywhere min-w-0 flex-1 basis-16">{food.name}</span>
        <span className="ml-auto flex gap-1.5 tabular-nums">
          {amount && (
            <span className="text-muted-foreground">
              {about}
              {amount}
            </span>
          )}
          <span className="min-w-7 text-right">
            {about}
            {formatInt(food.kcal)}
          </span>
        </span>
      </div>
      {planChange && <p className="wrap-anywhere text-caption text-teal-700 dark:text-teal-300">{planChange}</p>}
    </li>
  )
}
