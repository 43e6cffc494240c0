/*
 * Edits the calories and macros of a goal, either in grams or as a share of the calories. The
 * typed texts are in form and go out through changeForm, while numbers holds what follows from
 * them and feeds the hints and differences. The goal's level decides which macro rows appear, and
 * level and mode together decide whether calories are typed or computed.
 */
import { Calculator } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { StepSection } from '@/components/ui/StepSection'
import type { GoalFormState } from '@/hooks/client-nutrition/useGoalForm'
import { formatInt } from '@/lib/base/formats'
import {
  formatGramsPerBodyweight,
  type GoalMode,
  LEVEL_MACROS,
  MACRO_LABELS,
  type Macro,
} from '@/lib/client-nutrition/nutritionGoal'
import { GoalDelta } from './GoalDelta'
import { GoalRow } from './GoalRow'

const MODES: { value: GoalMode; label: string }[] = [
  { value: 'grams', label: 'Grams' },
  { value: 'percent', label: '% of calories' },
]

interface GoalNumbersStepProps {
  goal: GoalFormState
  isImperial: boolean
  /**
   * Opens the way to the BMR / TDEE calculator; this step doesn't take a result back itself.
   */
  onCalculate: () => void
}

export function GoalNumbersStep({ goal, isImperial, onCalculate }: GoalNumbersStepProps) {
  const { form, numbers, now, changeForm } = goal
  const isInGrams = form.mode === 'grams'
  // With all macros given in grams the calories follow from them, so the calorie row shows an
  // output in place of its field. For example, 150 g protein, 200 g carbs and 60 g fats make 600 +
  // 800 + 540 = 1940 kcal. In percent mode the calories must be typed, as the percentages are
  // shares of them.
  const isComputed = form.level === 'full_macros' && isInGrams

  // Shows the unit that isn't being typed: the share of calories in grams mode, the grams in
  // percent mode. Parts that don't apply come out as false, null or another empty value and are
  // filtered out before joining, so no stray separator is left.
  function hintOf(macro: Macro): string {
    const [grams, percent] = [numbers[macro], numbers.pct[macro]]
    return [
      isInGrams ? percent !== null && `${formatInt(percent)}% of kcal` : grams !== null && `${formatInt(grams)} g`,
      macro === 'protein' &&
        grams !== null &&
        goal.bodyWeight &&
        formatGramsPerBodyweight(grams, goal.bodyWeight, isImperial),
      macro === 'carbs' && goal.basis === 'us' && 'total, fiber included',
    ]
      .filter(Boolean)
      .join(' · ')
  }

  return (
    <StepSection n={2} title="The numbers">
      <div className="flex flex-col gap-2">
        <GoalRow
          field="calories"
          label="Calories"
          unit="kcal"
          value={form.calories}
          onChange={(calories) => changeForm({ calories })}
          computed={
            isComputed && (
              <span className="flex flex-wrap items-baseline gap-x-1.5">
                <output data-testid="goal-kcal-computed" className="font-semibold text-title tabular-nums">
                  {numbers.calories === null ? '—' : formatInt(numbers.calories)}
                </output>
                <span className="text-muted-foreground text-xs">kcal · from the macros (4/4/9)</span>
              </span>
            )
          }
        >
          <GoalDelta value={goal.kcalChange} unit="kcal" />
          <Button variant="ghost" size="sm" data-testid="goal-bmr-button" className="-mx-2.5" onClick={onCalculate}>
            <Calculator />
            BMR / TDEE calculator
          </Button>
        </GoalRow>

        {form.level !== 'calories' && (
          <div className="mt-1 flex flex-wrap items-center justify-between gap-2">
            <h4 className="font-medium text-dense">Macros</h4>
            <SegmentedChoice
              aria-label="Macros in"
              value={form.mode}
              options={MODES}
              onChange={goal.switchMode}
              className="p-0.5"
            />
          </div>
        )}
        {LEVEL_MACROS[form.level].map((macro) => {
          // Grams and percentages are separate form fields, such as protein and proteinPct.
          const field = isInGrams ? macro : (`${macro}Pct` as const)
          const grams = numbers[macro]
          // A missing or zero earlier amount gives no difference. Otherwise 150 g against 130 g
          // before passes 20 to GoalDelta.
          const before = now?.[macro]
          return (
            <GoalRow
              // Another field, so that no half-typed text stays.
              key={field}
              field={macro}
              label={MACRO_LABELS[macro]}
              unit={isInGrams ? 'g' : '%'}
              value={form[field]}
              onChange={(text) => changeForm({ [field]: text })}
              hint={hintOf(macro)}
            >
              {isInGrams && grams !== null && before && <GoalDelta value={grams - before} unit="g" />}
            </GoalRow>
          )
        })}
      </div>
    </StepSection>
  )
}
