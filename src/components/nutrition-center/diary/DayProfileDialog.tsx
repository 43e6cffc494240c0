/*
 * Shows one day's intake in a dialog: calories and macros as bars against the client's goal, then
 * fibre, limits, vitamins and minerals as shares of a daily value. The wrapper takes the open
 * state and hands the rest to the inner component, which narrows the log to the day, asks the
 * library for the foods in it and adds both up into one set of totals. Those totals feed the bars
 * and also help decide whether the day is still open. When the library cannot be read, the totals
 * are still drawn from the log, under a notice that offers another try.
 */
import { useQuery } from '@tanstack/react-query'
import { Salad } from 'lucide-react'
import { useMemo } from 'react'
import { DailyValueBar, NutrientRow, NutrientSection } from '@/components/foods/NutrientRows'
import { NutrientProfileDialog } from '@/components/nutrition/NutrientProfileDialog'
import { statusBgClass } from '@/components/nutrition/statusTones'
import { Badge } from '@/components/ui/Badge'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { DAILY_VALUES } from '@/data/foods/dailyValues'
import type { DialogProps } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { formatInt } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { MICRONUTRIENT_KEYS, type Micronutrient } from '@/lib/foods/micronutrients'
import {
  formatPct,
  type GoalValues,
  isOpenDay,
  macroStatus,
  positiveOrNull,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import { dayProfileFoodsQuery } from '@/lib/nutrition-center/cache'
import { type DayNutrients, microsByFood, sumDayNutrients } from '@/lib/nutrition-center/dayNutrients'
import type { FoodLogEntry } from '@/lib/nutrition-center/foodLog'
import { goalMacroGrams } from '@/lib/nutrition-center/weekRows'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { formatShortDate } from '@/lib/training-log/weeks'

/**
 * The component below bears the same name. TypeScript keeps types and values apart, so the
 * annotation on its parameter means this shape.
 */
interface DayProfile {
  date: IsoDay
  orgId: string
  /** What was logged, on this day and on others. */
  entries: FoodLogEntry[]
  /**
   * Passed in because the entries are single foods, not grouped into meals: two foods at one
   * breakfast read "1 meal · 2 foods".
   */
  mealCount: number
  goal: GoalValues | null
  /**
   * Goes with the goal into the resolved tolerance, which colours the goal bars and is printed in
   * the footnote.
   */
  accountDefault: number | undefined
  /**
   * Has to reach both the eaten carbs and the goal. With 200 g of carbs and 30 g of fibre, a basis
   * applied to one side alone could set 230 g against a goal of 200.
   */
  basis: CarbDisplayBasis
  today: IsoDay
}

/** All that a day brought, down to its vitamins, against the goal and the reference amounts of a day. */
export const DayProfileDialog = ({ open, onOpenChange, ...profile }: DialogProps & DayProfile) => (
  <NutrientProfileDialog
    open={open}
    onOpenChange={onOpenChange}
    icon={<Salad />}
    title={`Day Profile · ${formatShortDate(profile.date)}`}
    testId="nc-day-profile"
  >
    <DayProfile {...profile} />
  </NutrientProfileDialog>
)

function DayProfile({ date, orgId, entries, mealCount, goal, accountDefault, basis, today }: DayProfile) {
  // The totals, the food count and the library query all start from this list, so an entry of
  // another day in it would distort all three.
  const eaten = useMemo(() => entries.filter(({ logged_date }) => logged_date === date), [entries, date])
  // An entry without a food id yields an empty array, which flatMap drops, and the Set removes
  // repeats: 'a', null, 'a', 'b' become 'a', 'b'.
  const foodIds = useMemo(() => [...new Set(eaten.flatMap(({ food_id }) => food_id || []))], [eaten])
  // The spinner covers a first fetch alone. After a failure the panel is drawn with the notice on
  // top, but a failed refetch with earlier data still in hand shows no notice.
  const library = useQuery(dayProfileFoodsQuery(orgId, date, foodIds))
  // Without library data an empty map stands in, so the sum still runs on the logged entries. It
  // is made again once the data arrives.
  const totals = useMemo(
    () => sumDayNutrients(eaten, library.data ? microsByFood(library.data) : new Map()),
    [eaten, library.data],
  )
  const tolerance = resolveTolerancePct(goal, accountDefault)
  // Judged on the calories alone, and the answer holds for the four goal rows together: while the
  // day is open, none of them gets a verdict colour.
  const isOpen = isOpenDay({ date, calories: totals.kcal }, goal, tolerance, today)
  return (
    <>
      <Badge variant="outline">
        {pluralize(mealCount, 'meal')} · {pluralize(eaten.length, 'food')} · as the client logged them
      </Badge>
      {library.isLoading ? (
        <div className="grid w-full place-items-center py-16 text-muted-foreground">
          <Spinner label="Loading" className="size-5" />
        </div>
      ) : (
        <div className="w-full">
          {library.isError && !library.data && (
            <LoadFailed
              inline
              what="The foods' vitamins and minerals"
              busy={library.isFetching}
              onRetry={library.refetch}
            />
          )}
          <div className="grid gap-x-8 md:grid-cols-3">
            <NutrientSection title="Calories & macros">
              <GoalBarRow
                label="Calories"
                value={totals.kcal}
                unit=" kcal"
                goal={goal?.calories}
                tolerance={tolerance}
                isOpen={isOpen}
              />
              <GoalBarRow
                label="Protein"
                value={totals.protein}
                goal={goalMacroGrams(goal, 'protein', basis)}
                tolerance={tolerance}
                isOpen={isOpen}
              />
              <GoalBarRow
                label="Carbs"
                value={carbsForDisplay(totals.carbs, totals.fiber, basis)}
                goal={goalMacroGrams(goal, 'carbs', basis)}
                tolerance={tolerance}
                isOpen={isOpen}
              />
              <GoalBarRow
                label="Fat"
                value={totals.fat}
                goal={goalMacroGrams(goal, 'fat', basis)}
                tolerance={tolerance}
                isOpen={isOpen}
              />
              <DailyValueBar
                label="Fibre"
                value={totals.fiber}
                unit="g"
                dailyValue={DAILY_VALUES.fiber}
                tone="bg-green-500"
              />
              <MicroBars totals={totals} rows={LIMITS} tone={LIMIT_TONE} />
              <NutrientRow label="Cholesterol" value={totals.micros.cholesterol} unit="mg" />
            </NutrientSection>
            <NutrientSection title="Vitamins">
              <MicroBars totals={totals} rows={VITAMINS} tone="bg-purple-500" />
            </NutrientSection>
            <NutrientSection title="Minerals">
              <MicroBars totals={totals} rows={MINERALS} tone="bg-teal-500" />
            </NutrientSection>
          </div>
          <p className="mt-4 text-caption text-muted-foreground">
            Bars: share of the daily value (grey: a limit, where more is not better); calories and macros against the
            client's goal (±{formatPct(tolerance)}%). Vitamins and minerals are added up from the logged foods, as the
            plan's Day Profile does; a food the library no longer knows adds only its macros.
          </p>
        </div>
      )}
    </>
  )
}

/**
 * The nutrient indexes both the day's micronutrients and the table of units, so a misspelt one
 * fails to compile. The daily value must be in that table's unit, because the bar compares the two
 * directly.
 */
type Row = [nutrient: Micronutrient, label: string, dailyValue: number]

/** More of these is not better. */
const LIMITS: Row[] = [
  ['sugar', 'Sugar · limit', DAILY_VALUES.addedSugar],
  ['saturatedFat', 'Saturated fat · limit', DAILY_VALUES.saturatedFat],
]
/**
 * MicroBars also falls back on this for a single limit within a group of another colour.
 */
const LIMIT_TONE = 'bg-muted-foreground/50'

/**
 * The order here is the order on screen. These constants stand below the component that reads
 * them, which works because it reads them on render, after the module has been evaluated.
 */
const VITAMINS: Row[] = [
  ['vitaminA', 'Vitamin A', DAILY_VALUES.vitaminA],
  ['vitaminC', 'Vitamin C', DAILY_VALUES.vitaminC],
  ['vitaminD', 'Vitamin D', DAILY_VALUES.vitaminD],
  ['vitaminE', 'Vitamin E', DAILY_VALUES.vitaminE],
  ['vitaminK', 'Vitamin K', DAILY_VALUES.vitaminK],
  ['vitaminB1', 'Thiamin (B1)', DAILY_VALUES.vitaminB1],
  ['vitaminB2', 'Riboflavin (B2)', DAILY_VALUES.vitaminB2],
  ['vitaminB3', 'Niacin (B3)', DAILY_VALUES.vitaminB3],
  ['vitaminB6', 'Vitamin B6', DAILY_VALUES.vitaminB6],
  ['vitaminB12', 'Vitamin B12', DAILY_VALUES.vitaminB12],
  ['vitaminB9', 'Folate (B9)', DAILY_VALUES.vitaminB9],
]

/**
 * Sodium stands among the minerals but counts as a limit. The ending of its label is what turns
 * its bar grey, so rewording the label changes the colour.
 */
const MINERALS: Row[] = [
  ['calcium', 'Calcium', DAILY_VALUES.calcium],
  ['iron', 'Iron', DAILY_VALUES.iron],
  ['magnesium', 'Magnesium', DAILY_VALUES.magnesium],
  ['potassium', 'Potassium', DAILY_VALUES.potassium],
  ['sodium', 'Sodium · limit', DAILY_VALUES.sodium],
  ['zinc', 'Zinc', DAILY_VALUES.zinc],
  ['selenium', 'Selenium', DAILY_VALUES.selenium],
]

/**
 * The nutrient serves as the React key, so it may appear just once in a list. The colour is chosen
 * per row: "Sodium · limit" gets the grey tone, "Zinc" the tone of its group.
 */
const MicroBars = ({ totals, rows, tone }: { totals: DayNutrients; rows: Row[]; tone: string }) =>
  rows.map(([nutrient, label, dailyValue]) => (
    <DailyValueBar
      key={nutrient}
      label={label}
      value={totals.micros[nutrient]}
      unit={MICRONUTRIENT_KEYS[nutrient].unit}
      dailyValue={dailyValue}
      tone={label.endsWith('limit') ? LIMIT_TONE : tone}
    />
  ))

interface GoalBarRowProps {
  label: string
  value: number
  /**
   * Printed directly after the number, so a wanted space belongs to the unit itself: the default
   * turns 150 into "150 g".
   */
  unit?: string
  goal: number | null | undefined
  /**
   * In percent, not as a fraction.
   */
  tolerance: number
  /** The day may still come to its goal. */
  isOpen: boolean
}

/** An amount against the client's goal; without one, the amount alone. */
function GoalBarRow({ label, value, unit = ' g', goal, tolerance, isOpen }: GoalBarRowProps) {
  // Both the figure after the slash and the bar hang on this one value, so they appear or vanish
  // together, and the division below never meets a null. The width is capped at the full track:
  // 2,500 of 2,000 fills 100%, while the text still shows 2,500. An open day passes null in place
  // of a status.
  const target = positiveOrNull(goal)
  return (
    <div className="py-1 text-dense">
      <div className="flex items-baseline justify-between gap-3">
        <span>{label}</span>
        <span className="font-medium tabular-nums">
          {formatInt(value)}
          {unit}
          {target !== null && <span className="text-muted-foreground"> / {formatInt(target)}</span>}
        </span>
      </div>
      {target !== null && (
        <div aria-hidden className="mt-1 h-1 overflow-hidden rounded-full bg-muted">
          <div
            className={`h-full rounded-full ${statusBgClass(isOpen ? null : macroStatus(value, target, tolerance))}`}
            style={{ width: `${Math.min(value / target, 1) * 100}%` }}
          />
        </div>
      )}
    </div>
  )
}
