/*
 * Shows one day of a built plan at a time, with its totals against the target and its meals. The
 * plan belongs to the parent: picking a meal computes a changed plan and hands it to `onChange`,
 * and the new one returns through `built`. The chosen tab is the state held here. All days are
 * evaluated on each render, since the week average needs the first two whichever day is shown.
 */
import { useState } from 'react'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import type { BuiltRecord } from '@/hooks/meals/useSmartBuilder'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { formatSignedPercent } from '@/lib/base/signed'
import type { MealCandidate } from '@/lib/meals/smart/candidates'
import { averageOfWeek, trainingDaysLead } from '@/lib/meals/smart/dayTargets'
import { EPSILON } from '@/lib/meals/smart/fitting'
import { type BuiltPlan, evaluatePlanDay, isOnTarget } from '@/lib/meals/smart/plan'
import type { MacroTarget } from '@/lib/meals/smart/settings'
import { applySwap } from '@/lib/meals/smart/swaps'
import { ReviewedMeal } from './ReviewedMeal'
import { WeekAverage } from './WeekAverage'

interface PlanReviewProps {
  built: BuiltRecord
  onChange: (plan: BuiltPlan) => void
}

/** The second step: the plan that was built, day by day, with other meals for each. */
export function PlanReview({ built, onChange }: PlanReviewProps) {
  const { plan, context, goal } = built
  const { settings, tol } = context
  const [shown, setShown] = useState(0)
  // A later plan may have fewer days than the tab chosen before: with `shown` at 1 and one day
  // left, this gives 0. The plan must have at least one day, or the index would be -1.
  const dayIndex = Math.min(shown, plan.days.length - 1)
  const day = plan.days[dayIndex]!
  const fits = plan.days.map((one) => evaluatePlanDay(one, context))
  // Taken by position: in 'tr' mode the first day counts as the training day and the second as the
  // rest day. A one-day plan leaves `rest` undefined, and the average is then not shown.
  const [training, rest] = fits

  function swap(slot: number, item: MealCandidate) {
    // A falsy result means there is nothing to change, and the parent is not told. The swap gets
    // the whole plan rather than the day, as a change can go to several days.
    const changed = applySwap(plan, dayIndex, slot, item)
    if (changed) onChange(changed)
  }

  return (
    <>
      {plan.days.length > 1 && (
        <Tabs value={`${dayIndex}`} onValueChange={(index) => setShown(Number(index))}>
          <TabsList aria-label="Day">
            {plan.days.map((one, at) => {
              // Judged per day with the same context as the totals, so each dot tells about its
              // own day, not just the open one.
              const isHit = isOnTarget(one, context)
              return (
                <TabsTrigger key={at} value={`${at}`}>
                  {one.spec.name}
                  <span
                    role="img"
                    aria-label={isHit ? 'On target' : 'Off target'}
                    title={isHit ? 'On target' : 'Off target'}
                    className={cn('size-1.5 rounded-full', isHit ? 'bg-success' : 'bg-warning')}
                  />
                </TabsTrigger>
              )
            })}
          </TabsList>
        </Tabs>
      )}
      {settings.dmode === 'tr' && training && rest && (
        <WeekAverage
          lead={trainingDaysLead(settings.perWeek)}
          {...weekOf(averageOfWeek(settings.perWeek, training.tot.kcal, rest.tot.kcal), goal)}
          goal={goal}
        />
      )}
      <DayTotals total={fits[dayIndex]!.tot} target={day.spec.T} tolerance={tol} />
      <ul aria-label="Meals" className="flex flex-col gap-3">
        {day.items.map((_, slot) => (
          <ReviewedMeal
            // Another day has other meals, with nothing unfolded.
            key={`${dayIndex}|${slot}`}
            plan={plan}
            context={context}
            day={dayIndex}
            slot={slot}
            onPick={(item) => swap(slot, item)}
          />
        ))}
      </ul>
    </>
  )
}

/**
 * The deviation is a fraction: an average of 2,100 against a goal of 2,000 gives 0.05. The floor
 * of 1 keeps a goal of 0 from dividing by zero.
 */
const weekOf = (avg: number, goal: MacroTarget) => ({ avg, dv: (avg - goal.kcal) / Math.max(goal.kcal, 1) })

const TOTALS = [
  { macro: 'kcal', label: 'Calories', unit: '' },
  { macro: 'p', label: 'Protein', unit: ' g' },
  { macro: 'c', label: 'Carbs', unit: ' g' },
  { macro: 'f', label: 'Fat', unit: ' g' },
] as const

interface DayTotalsProps {
  total: MacroTarget
  target: MacroTarget
  tolerance: number
}

const DayTotals = ({ total, target, tolerance }: DayTotalsProps) => (
  <dl className="grid grid-cols-4 gap-2 max-sm:grid-cols-2">
    {TOTALS.map(({ macro, label, unit }) => {
      // A signed share of the target: 160 g against 150 g is about 0.067, shown as a percentage
      // after multiplying by 100. For a target of 0 the divisor is 1, so 5 g count as a miss of 5,
      // or 500%.
      const miss = (total[macro] - target[macro]) / Math.max(target[macro], 1)
      // The small margin keeps a value that lies right on the tolerance from being marked because
      // of floating-point rounding. The sign does not matter: too little is marked like too much.
      const isOff = Math.abs(miss) > tolerance + EPSILON
      return (
        <div
          key={macro}
          className={cn('rounded-card border border-border px-3 py-2', isOff && 'border-warning/40 bg-warning/8')}
        >
          <dt className="text-muted-foreground text-xs">{label}</dt>
          <dd className="tabular-nums">
            <span className="font-semibold text-subtitle">
              {formatInt(total[macro])}
              {unit}
            </span>
            <span className={cn('block text-muted-foreground text-xs', isOff && 'text-warning')}>
              of {formatInt(target[macro])}
              {unit} · {formatSignedPercent(100 * miss)}
            </span>
          </dd>
        </div>
      )
    })}
  </dl>
)
