/*
 * Lays out one set of nutrient totals in three columns: general values with lipids and sugars,
 * then vitamins, then minerals. Most rows come from lists of key and label, which the bars helper
 * turns into DailyValueBar rows by looking up amount, unit and reference under the same key.
 * Missing amounts are passed on as they are, so that the rows can tell "No data" from a measured
 * 0.
 */
import { DAILY_VALUES } from '@/data/foods/dailyValues'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import { MICRONUTRIENT_KEYS, type Micronutrient } from '@/lib/foods/micronutrients'
import type { NutrientTotals } from '@/lib/foods/nutrientTotals'
import { DailyValueBar, NutrientRow, NutrientSection } from './NutrientRows'

/**
 * The order here is the order on screen. The key finds the amount, the unit and the daily value,
 * while the label is for display alone.
 */
const VITAMINS: [Micronutrient, string][] = [
  ['vitaminA', 'Vitamin A'],
  ['vitaminC', 'Vitamin C'],
  ['vitaminD', 'Vitamin D'],
  ['vitaminE', 'Vitamin E'],
  ['vitaminK', 'Vitamin K'],
  ['vitaminB1', 'Thiamin (B1)'],
  ['vitaminB2', 'Riboflavin (B2)'],
  ['vitaminB3', 'Niacin (B3)'],
  ['vitaminB5', 'Pantothenic (B5)'],
  ['vitaminB6', 'Vitamin B6'],
  ['vitaminB7', 'Biotin (B7)'],
  ['vitaminB9', 'Folate (B9)'],
  ['vitaminB12', 'Vitamin B12'],
  ['choline', 'Choline'],
]

/**
 * Works like VITAMINS, in a column and colour of its own.
 */
const MINERALS: [Micronutrient, string][] = [
  ['calcium', 'Calcium'],
  ['iron', 'Iron'],
  ['magnesium', 'Magnesium'],
  ['phosphorus', 'Phosphorus'],
  ['potassium', 'Potassium'],
  ['sodium', 'Sodium'],
  ['zinc', 'Zinc'],
  ['copper', 'Copper'],
  ['manganese', 'Manganese'],
  ['selenium', 'Selenium'],
  ['iodine', 'Iodine'],
]

/** Everything known about the nutrients of a food, a meal or a day, against what a day should bring. */
export function NutritionFactsPanel({ totals }: { totals: NutrientTotals }) {
  // Decides how the Carbohydrates row counts fibre. The Fiber row shows the stored amount on
  // either basis.
  const basis = useCarbDisplayBasis()
  // Sugar is the one key whose daily value has another name, totalSugar; any other nutrient passed
  // in needs an entry in DAILY_VALUES under its own key. An amount of 45 against a daily value of
  // 90 reads 50% with the bar half full; 120 against 90 reads 133%, but the bar stops at its full
  // width.
  const bars = (nutrients: [Micronutrient, string][], tone: string) =>
    nutrients.map(([nutrient, label]) => (
      <DailyValueBar
        key={nutrient}
        label={label}
        value={totals[nutrient]}
        unit={MICRONUTRIENT_KEYS[nutrient].unit}
        dailyValue={nutrient === 'sugar' ? DAILY_VALUES.totalSugar : DAILY_VALUES[nutrient]}
        tone={tone}
      />
    ))

  // Added sugars are treated apart from the rest: undefined leaves the row out, while null keeps
  // it and shows "No data".
  return (
    <div>
      <div className="grid gap-x-8 md:grid-cols-3">
        <div>
          <NutrientSection title="General">
            <NutrientRow label="Calories" value={totals.calories} unit="kcal" />
            <NutrientRow label="Protein" value={totals.protein} unit="g" />
            <NutrientRow
              label="Carbohydrates"
              value={carbsForDisplayOrNull(totals.carbs, totals.fiber, basis)}
              unit="g"
            />
            <NutrientRow label="Total Fat" value={totals.fat} unit="g" />
            <DailyValueBar
              label="Fiber"
              value={totals.fiber}
              unit="g"
              dailyValue={DAILY_VALUES.fiber}
              tone="bg-green-500"
            />
          </NutrientSection>
          <NutrientSection title="Lipids">
            {bars(
              [
                ['saturatedFat', 'Saturated Fat'],
                ['transFat', 'Trans Fat'],
                ['cholesterol', 'Cholesterol'],
              ],
              'bg-blue-500',
            )}
          </NutrientSection>
          <NutrientSection title="Carbohydrates">
            {bars([['sugar', 'Total Sugars']], 'bg-amber-500')}
            {totals.addedSugar !== undefined && (
              <DailyValueBar
                label="Added Sugars"
                value={totals.addedSugar}
                unit="g"
                dailyValue={DAILY_VALUES.addedSugar}
                tone="bg-amber-500"
              />
            )}
          </NutrientSection>
        </div>
        <NutrientSection title="Vitamins">{bars(VITAMINS, 'bg-purple-500')}</NutrientSection>
        <NutrientSection title="Minerals">{bars(MINERALS, 'bg-teal-500')}</NutrientSection>
      </div>
      <p className="mt-4 text-caption text-muted-foreground">
        *% of FDA Daily Recommended Intake. ** Micronutrients are compiled from analyzed food-composition databases
      </p>
    </div>
  )
}
