/*
 * Shows the nutrition goal in force at the end of a date range, and a popover with the earlier
 * ones when the range touches more than one. The current goal and the list of periods are separate
 * props and are shown independently, so a missing goal does not hide the history. Both places
 * format their numbers the same way and convert carbs to the same basis. Nothing is fetched or
 * stored here.
 */
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import type { IsoDay } from '@/lib/base/dates'
import { carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import { formatGoalDay, type NutritionGoalPeriod } from '@/lib/nutrition-center/consumed'

interface NutritionGoalBandProps {
  /** In force at the end of the range. */
  goal: NutritionGoalPeriod | undefined
  /** All that the range touches. */
  periods: NutritionGoalPeriod[]
  /**
   * The bounds of the viewed range, used as the heading of the history. They are not the dates of
   * a goal.
   */
  first: IsoDay
  last: IsoDay
}

/** As stored, but percentages of calories leave endless decimals. */
const amount = (value: number | null) =>
  value === null ? null : value.toLocaleString('en-US', { maximumFractionDigits: 1 })

/** The coach's goal, and the way to earlier ones. */
export function NutritionGoalBand({ goal, periods, first, last }: NutritionGoalBandProps) {
  const basis = useCarbDisplayBasis()
  // The only figure not shown as stored: it depends on the fiber goal of the same period and on
  // the chosen carb basis. The band and the history share it, so they cannot disagree.
  const carbsOf = (one: NutritionGoalPeriod) => carbsForDisplayOrNull(one.goal_carbs_g, one.goal_fiber_g, basis)
  // Three periods mean two changes, hence the minus one. The history keeps the order it is given
  // and marks the first entry as the start of the range, so the caller must pass the oldest first.
  // A period without an end date reads "Present". Amounts keep at most one decimal: 183.333
  // becomes 183.3 and 1850 becomes 1,850.
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-1.5 rounded-panel border border-border bg-muted/40 px-3 py-2 text-dense">
      <span className="font-semibold">Coach Goal</span>
      {periods.length > 1 && <Badge variant="outline">Changed {periods.length - 1}x in range</Badge>}
      {goal ? (
        <dl className="flex flex-wrap gap-x-3 gap-y-1 *:flex *:gap-1">
          <GoalFigure label="Cal:" value={amount(goal.goal_calories)} unit="" />
          <GoalFigure label="P:" value={amount(goal.goal_protein_g)} />
          <GoalFigure label="C:" value={amount(carbsOf(goal))} />
          <GoalFigure label="F:" value={amount(goal.goal_fat_g)} />
          <GoalFigure label="Fiber:" value={amount(goal.goal_fiber_g)} />
        </dl>
      ) : (
        <span className="text-muted-foreground">No goal set for this period</span>
      )}
      {periods.length > 1 && (
        <Popover>
          <PopoverTrigger asChild>
            <Button variant="outline" size="sm" className="ml-auto">
              View Goal History
            </Button>
          </PopoverTrigger>
          <PopoverContent align="end" className="flex w-96 flex-col gap-2">
            <div>
              <h3 className="font-semibold text-heading">Goal History</h3>
              <p className="text-muted-foreground text-xs">
                {formatGoalDay(first)} – {formatGoalDay(last)}
              </p>
            </div>
            {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and the keyboard must reach its end */}
            <ul tabIndex={0} aria-label="Goals" className="max-h-64 divide-y divide-border overflow-y-auto">
              {periods.map((period, index) => (
                <li key={period.id} className="flex flex-col gap-1 py-2">
                  <p className="flex flex-wrap items-center gap-2 text-dense">
                    {formatGoalDay(period.effective_from)} –{' '}
                    {period.effective_to ? formatGoalDay(period.effective_to) : 'Present'}
                    {index === 0 && <Badge>Start of range</Badge>}
                  </p>
                  <dl className="grid grid-cols-5 gap-2 text-xs">
                    <GoalFigure label="Cal" value={amount(period.goal_calories)} unit="" />
                    <GoalFigure label="P" value={amount(period.goal_protein_g)} />
                    <GoalFigure label="C" value={amount(carbsOf(period))} />
                    <GoalFigure label="F" value={amount(period.goal_fat_g)} />
                    <GoalFigure label="Fib" value={amount(period.goal_fiber_g)} />
                  </dl>
                </li>
              ))}
            </ul>
          </PopoverContent>
        </Popover>
      )}
    </div>
  )
}

interface FigureProps {
  label: string
  value: string | null
  /**
   * Grams when left out; the calorie figures pass their own.
   */
  unit?: string
}

/**
 * A goal that leaves this figure open shows a dash without a unit, so the label keeps its place.
 * Label and value sit side by side in the band, where the parent list turns its children into flex
 * rows, and stacked in the history grid.
 */
const GoalFigure = ({ label, value, unit = 'g' }: FigureProps) => (
  <div>
    <dt className="text-muted-foreground">{label}</dt>
    <dd className="font-medium tabular-nums">{value === null ? '—' : `${value}${unit}`}</dd>
  </div>
)
