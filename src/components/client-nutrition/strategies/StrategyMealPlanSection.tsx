/*
 * Lets the coach choose what the client eats on the days of a strategy, and shows a hint on how
 * that choice works out. Off-plan days render nothing, and a client without a main plan gets a
 * short explanation in place of the select. Otherwise the options and the hint are both derived
 * from the current form, so a change sent through `onChange` updates them on the next render.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '@/components/ui/Select'
import type { DietStrategies } from '@/hooks/client-nutrition/useDietStrategies'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import type { DietStrategy } from '@/lib/client-nutrition/strategies'
import type { StrategyEats, StrategyFormState } from '@/lib/client-nutrition/strategyForm'
import { mealPlanHint, mealPlanOptions, type PlanPlace } from '@/lib/client-nutrition/strategyMeals'
import { DEFAULT_TOLERANCE_PCT } from '@/lib/nutrition/macroStatus'
import type { ChangeStrategyForm } from './StrategyForm'

interface StrategyMealPlanSectionProps {
  form: StrategyFormState
  onChange: ChangeStrategyForm
  edited: DietStrategy | null
  data: DietStrategies
  /**
   * The days the form covers at the moment, used for the hint and not for the options.
   */
  dates: IsoDay[]
  onEditPlan: (place: PlanPlace) => void
}

export function StrategyMealPlanSection(props: StrategyMealPlanSectionProps) {
  const { form, onChange, edited, data, dates, onEditPlan } = props
  const { plans, goal } = data
  // Comes before the plan check, so off-plan days do not show the message about a missing meal
  // plan either.
  if (form.type === 'off_plan') return null
  // From here on a main plan exists. The Edit meals handler relies on this with `plans.main!`,
  // since narrowing does not carry into a callback.
  if (!plans.main) {
    return (
      <p data-testid="strategy-no-plan" className="py-4 text-dense text-muted-foreground">
        No meal plan: these numbers are the client's goal on these days.
      </p>
    )
  }
  const groups = mealPlanOptions(form, plans, edited)
  // A select without options would be of no use, so the section disappears.
  if (groups.length === 0) return null
  // The form can be open before a goal is set, so the default tolerance stands in. `??` keeps a
  // tolerance of 0 that was set on purpose.
  const tolerancePct = goal?.tolerancePct ?? DEFAULT_TOLERANCE_PCT
  // `fits` has three states: true gives a green check, false a warning triangle, and any other
  // value plain muted text. That is why the markup compares with `===` and not by truthiness.
  // `hasCopy` adds the Edit meals link, whose `dayId` is undefined for a new strategy.
  const hint = mealPlanHint(form, { plans, edited, dates, tolerancePct })

  return (
    <section className="grid gap-2 py-4">
      <Field label={form.type === 'diet_break' ? 'Meal plan during the break' : 'Meal plan on these days'}>
        {(field) => (
          <Select value={form.eats} onValueChange={(eats) => onChange({ eats: eats as StrategyEats })}>
            <SelectTrigger {...field} data-testid="strategy-meal-plan">
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {groups.map(({ label, options }) => (
                <SelectGroup key={label ?? ''}>
                  {label && <SelectLabel>{label}</SelectLabel>}
                  {options.map((option) => (
                    <SelectItem key={option.value} value={option.value}>
                      {option.label}
                    </SelectItem>
                  ))}
                </SelectGroup>
              ))}
            </SelectContent>
          </Select>
        )}
      </Field>
      {hint && (
        <div
          data-testid="strategy-plan-hint"
          className={cn(
            'flex gap-1.5 text-dense text-muted-foreground',
            hint.fits === true && 'text-success',
            hint.fits === false && 'text-warning',
          )}
        >
          {hint.fits === true && <CircleCheck aria-hidden className="mt-0.5 size-4 shrink-0" />}
          {hint.fits === false && <TriangleAlert aria-hidden className="mt-0.5 size-4 shrink-0" />}
          <p>
            {hint.text}{' '}
            {hint.hasCopy && (
              <Button
                variant="link"
                size="sm"
                data-testid="strategy-edit-meals"
                className="finger-margin relative h-auto p-0 touch:h-auto touch:px-0"
                onClick={() => onEditPlan({ planId: plans.main!.id, dayId: edited?.plan_day_id })}
              >
                Edit meals
              </Button>
            )}
          </p>
        </div>
      )}
    </section>
  )
}
