/*
 * Shows the nutrition goal in force beside the numbers typed for the new phase. The phase object
 * supplies both sides: typed.goal is the present state, typed.nutrition what the user entered, and
 * edits go back through changeNutrition. Rows appear only once the goal data is loaded, and the
 * folded section sums up the present goal together with its tolerance.
 */
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { Skeleton } from '@/components/ui/Skeleton'
import type { NewPhase } from '@/hooks/goals/useNewPhase'
import {
  changedNutrition,
  differenceText,
  type GoalNow,
  type NutritionField,
  newGoalLevel,
  nutritionRowsOf,
  shownNutrition,
} from '@/lib/goals/newPhase'
import { formatPct, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import { ChangesFold } from './ChangesFold'
import { ValueHeads, ValueRow } from './ValueRow'

/**
 * A missing number becomes a dash but zero stays "0"; 2450 reads "2,450".
 */
const grouped = (value: number | null) => value?.toLocaleString('en-US') ?? '—'

/** The nutrition goal that the phase begins with. */
export function NutritionSection({ phase }: { phase: NewPhase }) {
  const { goal, texts } = phase
  const now = phase.typed.goal
  const tolerance = resolveTolerancePct(goal.data?.current, goal.data?.default_tolerance_pct)
  return (
    <ChangesFold label="Nutrition goal" summary={goal.data && summaryOf(now, tolerance)} changes={texts.nutrition}>
      {goal.isLoading && <Skeleton className="h-24" />}
      {goal.isError && !goal.data && <LoadFailed inline what="The nutrition goal" onRetry={goal.refetch} />}
      {goal.data && <NutritionRows phase={phase} />}
    </ChangesFold>
  )
}

function summaryOf({ values, numbers }: GoalNow, tolerance: number): string {
  // Without a goal there are no numbers to list, so the text invites the user to fill them in.
  if (!values) return 'none yet · fill to set one'
  const { calories, protein, carbs, fats } = numbers
  // A macro that is null or 0 gives a falsy part, which the filter below removes. With 2450 kcal,
  // protein 180, no carbs and fats 70, the line reads "2,450 kcal · P 180 · F 70 g", followed by
  // the tolerance. Calories always keep their part, as a dash if unknown.
  const parts = [
    `${grouped(calories)} kcal`,
    protein && `P ${protein}`,
    carbs && `C ${carbs}`,
    fats && `F ${fats} g`,
    `±${formatPct(tolerance)}%`,
  ]
  return parts.filter(Boolean).join(' · ')
}

function NutritionRows({ phase }: { phase: NewPhase }) {
  const { typed } = phase
  const now = typed.goal
  const changed = changedNutrition(now, typed.nutrition)
  const shown = shownNutrition(now, typed.nutrition)
  // Sends just the one field that changed, under its own name.
  const set = (field: NutritionField, value: number | null) => phase.changeNutrition({ [field]: value })

  return (
    <>
      <ValueHeads />
      {nutritionRowsOf(now).map(({ field, label, unit }) => {
        // With a full set of macros the calories follow from them, so that row shows plain text in
        // place of an input and offers no reset; resetting the macros brings it back.
        const isComputed = field === 'calories' && newGoalLevel(now, typed.nutrition) === 'full_macros'
        const isChanged = changed.includes(field)
        // Calories typed by hand get the changed tint but no difference badge. The badge appears
        // for changed macros, and for calories when they are computed.
        const tellsDifference = isChanged && (isComputed || field !== 'calories')
        return (
          <ValueRow
            key={field}
            label={label}
            unit={unit}
            now={grouped(now.numbers[field])}
            isChanged={isChanged}
            difference={tellsDifference ? differenceText(now.numbers[field], shown[field], unit) : null}
            onReset={isComputed ? undefined : () => set(field, now.numbers[field])}
          >
            {isComputed ? (
              <span className="text-dense">
                <b className="font-semibold tabular-nums">{grouped(shown.calories)}</b>{' '}
                <span className="text-muted-foreground text-xs">from the macros</span>
              </span>
            ) : (
              <NumberField
                min={0}
                decimals={field !== 'calories'}
                aria-label={`New ${label.toLowerCase()}`}
                className="h-8 w-24 text-dense"
                value={typed.nutrition[field]}
                onChange={(value) => set(field, value)}
              />
            )}
          </ValueRow>
        )
      })}
      {!now.values && (
        <p className="px-2 pt-1 text-muted-foreground text-xs">
          No nutrition goal yet · fill the numbers to set one from the phase start.
        </p>
      )}
    </>
  )
}
