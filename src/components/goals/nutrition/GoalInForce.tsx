/*
 * Displays the client's present nutrition goal with its macros and tolerance, then one line for
 * each scheduled version. GoalInForce parses the current version and passes plain values to
 * CurrentGoal, which only formats them. Carbs follow the display basis from useCarbDisplayBasis,
 * and that same basis goes into the ranges in the hint, so the tile and the hint agree.
 */
import { Badge } from '@/components/ui/Badge'
import { Hint } from '@/components/ui/Tooltip'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { formatDayMonthYear, formatMonthDay } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import type { NutritionGoalState } from '@/lib/client-nutrition/nutritionGoal'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import {
  formatGoalRanges,
  formatPct,
  type GoalValues,
  isPositiveNumber,
  parseNutritionGoal,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

/** The goal of today in large figures, and those that are to come. */
export function GoalInForce({ goal }: { goal: NutritionGoalState }) {
  const { current, scheduled, removed_since, default_tolerance_pct } = goal
  const basis = useCarbDisplayBasis()
  // A current version whose values cannot be parsed ends up in the same "No nutrition goal" text
  // as no version at all.
  const values = parseNutritionGoal(current?.values)
  return (
    <>
      {current && values ? (
        <CurrentGoal
          values={values}
          basis={basis}
          since={current.effective_date}
          tolerance={resolveTolerancePct(current, default_tolerance_pct)}
          isAccountTolerance={!current.tolerance_pct}
        />
      ) : (
        <div className="text-sm">
          <p>No nutrition goal{removed_since && ` since ${formatDayMonthYear(removed_since)}`}</p>
          <p className="text-muted-foreground text-xs">
            Optional. With a goal, compliance and the Roadmap compare what the client eats against it.
          </p>
        </div>
      )}
      {scheduled.map((version) => {
        // A version without calories, or with 0, is announced as "new goal" instead of a number.
        const kcal = version.values?.calories
        // Each version resolves its own tolerance against the account default, so a scheduled goal
        // may show another band than the present one.
        const tolerance = formatPct(resolveTolerancePct(version, default_tolerance_pct))
        return (
          <p key={version.id} className="mt-2 text-info text-xs">
            Scheduled · {kcal ? `${formatInt(kcal)} kcal` : 'new goal'} · ±{tolerance}% from{' '}
            {formatDayMonthYear(version.effective_date)}
          </p>
        )
      })}
    </>
  )
}

interface CurrentGoalProps {
  values: GoalValues
  basis: CarbDisplayBasis
  since: string
  tolerance: number
  /**
   * True when the version sets no tolerance of its own; a 0 counts as not set. It adds "(account
   * setting)" to the hint.
   */
  isAccountTolerance: boolean
}

function CurrentGoal({ values, basis, since, tolerance, isAccountTolerance }: CurrentGoalProps) {
  // Carbs that are not positive become null before any conversion, and the filter then removes
  // every macro without a positive amount. With protein 180, fats 70 and no carbs or fiber, two
  // tiles remain. The cast to number in the tiles relies on this filter.
  const macros = [
    { label: 'Protein', grams: values.protein },
    {
      label: 'Carbs',
      grams: isPositiveNumber(values.carbs) ? carbsForDisplay(values.carbs, values.fiber, basis) : null,
    },
    { label: 'Fat', grams: values.fats },
    { label: 'Fiber', grams: values.fiber },
  ].filter(({ grams }) => isPositiveNumber(grams))
  const band = `On target within ±${formatPct(tolerance)}%${isAccountTolerance ? ' (account setting)' : ''}`
  // Unknown or zero calories show as "?". The badge can take keyboard focus, so the hint is not
  // tied to the mouse.
  return (
    <>
      <div className="flex flex-wrap items-baseline gap-x-1.5 gap-y-1">
        <span className="font-semibold text-title tabular-nums">
          {values.calories ? formatInt(values.calories) : '?'}
        </span>
        <span className="text-muted-foreground text-sm">kcal</span>
        <Hint text={`${band}: ${formatGoalRanges(values, tolerance, basis)}`}>
          <Badge tabIndex={0} className="self-center">
            ±{formatPct(tolerance)}%
          </Badge>
        </Hint>
        <span className="text-muted-foreground text-xs">since {formatMonthDay(since)}</span>
      </div>
      {macros.length === 0 && <p className="mt-1 text-muted-foreground text-xs">Calories only · protein not tracked</p>}
      {macros.length > 0 && (
        <dl className="mt-2 flex flex-wrap gap-2">
          {macros.map(({ label, grams }) => (
            <div key={label} className="min-w-18 flex-1 rounded-control bg-muted px-2.5 py-1.5 phone:min-w-16">
              <dt className="text-caption text-muted-foreground">{label}</dt>
              <dd className="font-semibold text-dense tabular-nums">{formatInt(grams as number)} g</dd>
            </div>
          ))}
        </dl>
      )}
    </>
  )
}
