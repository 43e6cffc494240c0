import { useState } from 'react'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { toast } from '@/hooks/toast'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { isSameValue } from '@/lib/base/sameValue'
import { clampTolerancePct } from '@/lib/client-nutrition/energy'
import { computeMacroGoal, switchMacroMode, validateMacroGoal } from '@/lib/client-nutrition/goalNumbers'
import {
  applyCaloriesToGoalForm,
  EMPTY_GOAL_FORM,
  type GoalMode,
  goalFormToPayload,
  goalToForm,
  type NutritionGoal,
  type NutritionGoalForm,
  type NutritionGoalWrite,
} from '@/lib/client-nutrition/nutritionGoal'
import { carbsForDisplay, netCarbsFromTotal } from '@/lib/foods/carbDisplay'
import { formatGoalRanges, isPositiveNumber, overrideIfChanged, parseNutritionGoal } from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { useClientLatestWeight } from './useClientLatestWeight'
import { useNutritionGoal } from './useNutritionGoal'

export interface GoalStart {
  clientId: string
  /** The client's today, or empty while it is not known. */
  today: IsoDay
  current: NutritionGoal | null
  defaultTolerance: number
  initialForm?: NutritionGoalForm | null
}

/** A nutrition goal while a coach types it, with all that follows from what is typed. */
export function useGoalForm({ clientId, today, current, defaultTolerance, initialForm }: GoalStart) {
  const basis = useCarbDisplayBasis()
  const bodyWeight = useClientLatestWeight(clientId)
  const scheduled = useNutritionGoal(clientId).data?.scheduled.map(({ effective_date }) => effective_date)
  const [start] = useState(() => ({
    form: initialForm ?? (current ? goalToForm(current, basis) : EMPTY_GOAL_FORM),
    tolerance: clampTolerancePct(current?.tolerance_pct ?? defaultTolerance),
    startsLater: false,
    startDay: '',
  }))
  const [values, setValues] = useTypedState('values', start)
  const { form, tolerance, startsLater, startDay } = values
  const [replaces] = useTypedState('replaces', current?.id ?? null)
  /** The form before and after the last switch between grams and percent. */
  const [lastSwitch, setLastSwitch] = useState<{ from: NutritionGoalForm; to: NutritionGoalForm }>()
  const change = (changes: Partial<typeof values>) => setValues((last) => ({ ...last, ...changes }))
  const changeForm = (changes: Partial<NutritionGoalForm>) =>
    setValues((last) => ({ ...last, form: { ...last.form, ...changes } }))

  // The account's own may lie beyond the slider, and a goal that follows it must go on doing so.
  const ownTolerance = overrideIfChanged(tolerance, clampTolerancePct(defaultTolerance), current?.tolerance_pct ?? null)
  const toleranceInForce = ownTolerance ?? defaultTolerance

  const earliestDay = today && shiftIsoDate(today, 1)
  const hasInvalidDay = startsLater && (startDay === '' || startDay < earliestDay)
  const startDate = startsLater && startDay ? startDay : null
  const numbers = computeMacroGoal(form, basis)
  const now = valuesInForce(current, basis)
  const messages = validateMacroGoal(form, {
    basis,
    bodyWeight,
    current,
    startDate,
    scheduled,
    formatDate: formatDayMonthYear,
  })
  const netCarbs = numbers.carbs === null ? null : netCarbsFromTotal(numbers.carbs, numbers.fiber, basis)

  return {
    ...values,
    change,
    changeForm,
    switchMode(mode: GoalMode) {
      // Both ways round. Who only looked at the other one gets back what they typed.
      const onlyLooked = lastSwitch?.to === form && lastSwitch.from.mode === mode
      const to = onlyLooked ? lastSwitch.from : switchMacroMode(form, mode, basis)
      setLastSwitch({ from: form, to })
      change({ form: to })
    },
    takeCalories(kcal: number) {
      const filled = applyCaloriesToGoalForm(form, kcal, basis)
      change({ form: filled.form })
      if (filled.carbsFilled) toast.info('Carbs fill the rest')
    },
    basis,
    bodyWeight,
    numbers,
    now,
    /** How many calories more or less than now; 0 where either is not known. */
    kcalChange: numbers.calories !== null && now?.calories ? numbers.calories - now.calories : 0,
    toleranceInForce,
    followsAccount: ownTolerance === null,
    ranges: formatGoalRanges({ ...numbers, carbs: netCarbs }, toleranceInForce, basis),
    messages,
    earliestDay,
    hasInvalidDay,
    isDirty: !isSameValue(values, start),
    canSave: messages.errors.length === 0 && !hasInvalidDay,
    payload: (): NutritionGoalWrite => ({
      ...goalFormToPayload(form, startDate),
      tolerance_pct: ownTolerance,
      replaces,
    }),
  }
}

export type GoalFormState = ReturnType<typeof useGoalForm>

/** The numbers of the goal that is in force, as they are shown. */
function valuesInForce(current: NutritionGoal | null, basis: CarbDisplayBasis) {
  const goal = parseNutritionGoal(current?.values)
  if (!goal) return null
  const shown = (value: number | null) => (isPositiveNumber(value) ? Math.round(value as number) : null)
  return {
    calories: shown(goal.calories),
    protein: shown(goal.protein),
    carbs: isPositiveNumber(goal.carbs) ? shown(carbsForDisplay(goal.carbs, goal.fiber, basis)) : null,
    fats: shown(goal.fats),
  }
}
