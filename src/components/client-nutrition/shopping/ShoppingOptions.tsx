/*
 * Lets the coach choose which options of each meal count towards the shopping list. The exclusions
 * are owned by the caller: this code asks `isExcluded` for each option and reports clicks through
 * `onToggle`, and keeps only whether the section is open. Days are reduced to the shoppable ones
 * and turned into a tree of days, meals and option labels, from which both the summary and the
 * buttons are drawn.
 */
import { useState } from 'react'
import { FoldSection } from '@/components/ui/FoldSection'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { planOptionTree, type ShoppingOptionRef } from '@/lib/client-nutrition/shoppingList'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import { isStrategyDay } from '@/lib/nutrition/planDays'

interface ShoppingOptionsProps {
  content: NutritionPlanContent
  isExcluded: (option: ShoppingOptionRef) => boolean
  onToggle: (option: ShoppingOptionRef) => void
}

/** The choices of more days would push the list itself out of sight. */
const DAYS_IN_SIGHT = 2

/** Which options of each meal the client shops for; one of a meal always stays. */
export function ShoppingOptions({ content, isExcluded, onToggle }: ShoppingOptionsProps) {
  const planDays = content.days ?? []
  // Strategy days are dropped before the tree is built, so their options are neither drawn nor
  // counted. The difference in length from `planDays` later decides whether the note about refeed
  // days is shown.
  const shopped = planDays.filter((day) => !isStrategyDay(day))
  const days = planOptionTree({ ...content, days: shopped })
  // Read on the first render only: two days start open, three start folded, and a later change in
  // the number of days leaves the section as it is. The hook has to stay above the early return,
  // because hooks must run in the same order on every render.
  const [isOpen, setIsOpen] = useState(days.length <= DAYS_IN_SIGHT)
  if (days.length === 0) return null
  // Counts excluded options over all days and meals. If one meal leaves out B and another leaves
  // out B and C, the summary speaks of 3 options.
  const leftOut = days.flatMap(({ dayId, meals }) =>
    meals.flatMap(({ mealId, optionLabels }) =>
      optionLabels.filter((optionLabel) => isExcluded({ dayId, mealId, optionLabel })),
    ),
  ).length
  return (
    <FoldSection
      open={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      label="Include"
      summary={leftOut === 0 ? 'Every option of every meal' : `${pluralize(leftOut, 'option')} left out`}
      className="rounded-control border border-border first:border-t"
    >
      <ul className="space-y-2 text-dense">
        {days.map((day, dayIndex) => (
          <li key={dayIndex} className="gap-3 sm:flex">
            {days.length > 1 && <p className="wrap-anywhere shrink-0 font-medium sm:w-26 sm:py-0.5">{day.dayName}</p>}
            <ul className="flex min-w-0 flex-wrap gap-x-4 gap-y-1">
              {day.meals.map((meal, mealIndex) => {
                // An option is identified by day, meal and label together, so excluding B in one
                // meal leaves B in other meals alone.
                const options = meal.optionLabels.map((optionLabel) => ({
                  dayId: day.dayId,
                  mealId: meal.mealId,
                  optionLabel,
                }))
                // Filtering keeps the same objects, which is why `included.includes(option)` below
                // can compare by reference. Building the refs anew between the two steps would
                // make every option look excluded.
                const included = options.filter((option) => !isExcluded(option))
                return (
                  <li key={mealIndex} className="flex items-center gap-1.5 text-muted-foreground">
                    <span className="wrap-anywhere">{meal.mealName}</span>
                    {options.map((option) => (
                      <OptionButton
                        key={option.optionLabel}
                        name={`${meal.mealName}, option ${option.optionLabel}`}
                        label={option.optionLabel}
                        isIncluded={included.includes(option)}
                        isOnly={options.length === 1}
                        onClick={() => {
                          // With A, B and C where only B is included, a click on B does nothing,
                          // while a click on A adds it; after that B can be removed.
                          const isLast = included.length === 1 && included.includes(option)
                          if (!isLast) onToggle(option)
                        }}
                      />
                    ))}
                  </li>
                )
              })}
            </ul>
          </li>
        ))}
      </ul>
      {shopped.length < planDays.length && (
        <p className="mt-2 text-muted-foreground text-xs">Refeed days aren't counted.</p>
      )}
    </FoldSection>
  )
}

interface OptionButtonProps {
  name: string
  label: string
  isIncluded: boolean
  isOnly: boolean
  onClick: () => void
}

function OptionButton({ name, label, isIncluded, isOnly, onClick }: OptionButtonProps) {
  // An only option is marked with aria-disabled instead of `disabled`, so the button can still
  // take focus and show its hint. That attribute doesn't stop clicks, so the handler is left out
  // as well.
  const button = (
    <button
      type="button"
      aria-label={name}
      aria-pressed={isIncluded}
      aria-disabled={isOnly || undefined}
      onClick={isOnly ? undefined : onClick}
      className={cn(
        'finger-margin relative grid size-6 shrink-0 place-items-center rounded-full border font-medium text-xs transition-colors touch:size-9',
        isIncluded
          ? 'border-foreground bg-foreground text-background'
          : 'border-muted-foreground/60 border-dashed text-muted-foreground',
        isOnly && 'cursor-default opacity-50',
      )}
    >
      {label}
    </button>
  )
  return isOnly ? <Hint text="One option: always included">{button}</Hint> : button
}
