import { formatSignedValue } from '@/lib/base/signed'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import { caloriesFromMacros, LEVEL_MACROS, type NutritionGoal } from '@/lib/client-nutrition/nutritionGoal'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { type GoalValues, isPositiveNumber, parseNutritionGoal } from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { TargetDay, TargetRange } from '@/lib/training-log/statistics'
import { isPhaseRunComplete, type PhaseChanges } from './phaseChanges'
import {
  formatMinMax,
  formatStepsRangeK,
  inThousands,
  parseMinutesRange,
  setBounds,
  toDecimalComma,
} from './targetTexts'

/*
 * What the editor of a new phase holds of nutrition and targets: the values in force, and what the coach makes of them.
 * Only what differs becomes a change.
 */

export type NutritionField = 'calories' | 'protein' | 'carbs' | 'fats'

/** Whole numbers, with the carbohydrate on the display basis. */
export type NutritionNumbers = Record<NutritionField, number | null>

const NUTRITION_ROWS: { field: NutritionField; label: string; unit: string }[] = [
  { field: 'calories', label: 'Calories', unit: 'kcal' },
  { field: 'protein', label: 'Protein', unit: 'g' },
  { field: 'carbs', label: 'Carbs', unit: 'g' },
  { field: 'fats', label: 'Fat', unit: 'g' },
]

/** The goal in force as the editor needs it. */
export interface GoalNow {
  level: TrackingLevel | null
  values: GoalValues | null
  numbers: NutritionNumbers
  fiber: number | null
  basis: CarbDisplayBasis
}

export function goalNow(goal: NutritionGoal | null | undefined, basis: CarbDisplayBasis): GoalNow {
  const values = parseNutritionGoal(goal?.values)
  const whole = (value: number | null | undefined) => (isPositiveNumber(value) ? Math.round(value as number) : null)
  return {
    level: values ? (goal?.level ?? 'calories') : null,
    values,
    numbers: {
      calories: whole(values?.calories),
      protein: whole(values?.protein),
      carbs: isPositiveNumber(values?.carbs) ? whole(carbsForDisplay(values?.carbs, values?.fiber, basis)) : null,
      fats: whole(values?.fats),
    },
    fiber: isPositiveNumber(values?.fiber) ? (values?.fiber ?? null) : null,
    basis,
  }
}

/** The rows that are shown: those of the goal's level, or all for a client without a goal. */
export const nutritionRowsOf = ({ level }: Pick<GoalNow, 'level'>) =>
  NUTRITION_ROWS.filter(({ field }) => field === 'calories' || !level || LEVEL_MACROS[level].includes(field))

/** The typed numbers. Of full macros the calories follow, and are not known until all are there. */
export function shownNutrition(now: GoalNow, typed: NutritionNumbers): NutritionNumbers {
  if (newGoalLevel(now, typed) !== 'full_macros') return typed
  const { protein, carbs, fats } = typed
  // Counted again from rounded grams, an untouched goal would seem to change by a few calories.
  const isUntouched = LEVEL_MACROS.full_macros.every((macro) => typed[macro] === now.numbers[macro])
  if (isUntouched) return { ...typed, calories: now.numbers.calories }
  const isKnown = protein !== null && carbs !== null && fats !== null
  const { fiber, basis } = now
  return { ...typed, calories: isKnown ? caloriesFromMacros({ protein, carbs, fats, fiber }, basis) : null }
}

export function changedNutrition(now: GoalNow, typed: NutritionNumbers): NutritionField[] {
  const shown = shownNutrition(now, typed)
  return nutritionRowsOf(now).flatMap(({ field }) => {
    // While a macro is missing, the calories have not changed: they are not known.
    const isUnknown = field === 'calories' && now.level === 'full_macros' && shown.calories === null
    return isUnknown || shown[field] === now.numbers[field] ? [] : field
  })
}

export type RangeKind = 'steps' | 'water' | 'sleep'

/** Steps in thousands. */
export interface TypedTargets extends Record<RangeKind, TargetRange> {
  /** "90" or "90-110". */
  cardio: string
}

export const RANGE_ROWS: { kind: RangeKind; label: string; unit: string; step: number }[] = [
  { kind: 'steps', label: 'Steps', unit: 'k a day', step: 0.1 },
  { kind: 'water', label: 'Water', unit: 'L a day', step: 0.1 },
  { kind: 'sleep', label: 'Sleep', unit: 'hrs a night', step: 0.5 },
]

export function targetsNow(day: TargetDay | undefined): TypedTargets {
  const shown = (bound: number | null | undefined) => (bound == null ? null : inThousands(bound))
  const { steps, water, sleep, cardio } = day ?? {}
  return {
    steps: { min: shown(steps?.min), max: shown(steps?.max) },
    water: { min: water?.min ?? null, max: water?.max ?? null },
    sleep: { min: sleep?.min ?? null, max: sleep?.max ?? null },
    cardio: formatMinMax(cardio?.minutes_per_week, cardio?.minutes_max_per_week),
  }
}

const isSameRange = (a: TargetRange, b: TargetRange) => a.min === b.min && a.max === b.max

export const changedRanges = (now: TypedTargets, typed: TypedTargets): RangeKind[] =>
  RANGE_ROWS.flatMap(({ kind }) => (isSameRange(now[kind], typed[kind]) ? [] : kind))

export const isCardioChanged = (now: TypedTargets, typed: TypedTargets) => typed.cardio.trim() !== now.cardio

/** "8-10k", "2,5-3,5"; a dash for none. */
export function rangeText(kind: RangeKind, { min, max }: TargetRange): string {
  const bounds = setBounds(min, max)
  if (bounds.length === 0) return '—'
  if (kind !== 'steps') return bounds.map((bound) => toDecimalComma(String(bound))).join('-')
  const steps = (thousands: number | null) => (thousands === null ? null : thousands * 1000)
  return formatStepsRangeK(steps(min), steps(max))
}

const MOST_THOUSANDS = 100

function isReadable(kind: RangeKind, { min, max }: TargetRange): boolean {
  const isPossible = (bound: number | null) =>
    bound === null || (bound >= 0 && (kind !== 'steps' || bound <= MOST_THOUSANDS))
  return isPossible(min) && isPossible(max) && (min === null || max === null || min <= max)
}

const storedRange = (kind: RangeKind, { min, max }: TargetRange): TargetRange => {
  const stored = (bound: number | null) => (bound !== null && kind === 'steps' ? Math.round(bound * 1000) : bound)
  return { min: stored(min), max: stored(max) }
}

/** The goal's own level; without a goal, what was typed says how much is tracked. */
export function newGoalLevel({ level }: Pick<GoalNow, 'level'>, typed: NutritionNumbers): TrackingLevel {
  if (level) return level
  if (typed.protein === null) return 'calories'
  return typed.carbs !== null && typed.fats !== null ? 'full_macros' : 'calories_protein'
}

export interface NewPhaseTyped {
  goal: GoalNow
  nutrition: NutritionNumbers
  targets: TypedTargets
  targetsNow: TypedTargets
  /** Kept: the editor doesn't ask for it. */
  sessionsPerWeek: number | null
  /** The chosen plan and program. */
  material: PhaseChanges
}

/** What the phase changes: a key for each thing that differs from what is in force. */
export function buildPhaseChanges(typed: NewPhaseTyped): PhaseChanges {
  const { goal, nutrition, targets, material } = typed
  const changes: PhaseChanges = {}
  if (changedNutrition(goal, nutrition).length > 0) changes.nutrition_goal = newGoal(goal, nutrition)
  for (const kind of changedRanges(typed.targetsNow, targets)) changes[kind] = storedRange(kind, targets[kind])
  const minutes = isCardioChanged(typed.targetsNow, targets) && parseMinutesRange(targets.cardio)
  if (minutes) {
    changes.cardio = {
      minutes_per_week: minutes.min,
      minutes_max_per_week: minutes.max,
      sessions_per_week: typed.sessionsPerWeek,
    }
  }
  return { ...changes, ...material }
}

function newGoal(goal: GoalNow, typed: NutritionNumbers): PhaseChanges['nutrition_goal'] {
  const level = newGoalLevel(goal, typed)
  const { calories, protein, carbs, fats } = typed
  const { fiber } = goal
  if (level === 'full_macros') return { level, protein, carbs, fats, fiber }
  return level === 'calories_protein' ? { level, calories, protein, fiber } : { level, calories, fiber }
}

/** What keeps the phase from being saved, in the words for the coach; null when nothing does. */
export function phaseProblem(typed: NewPhaseTyped): string | null {
  const { goal, nutrition, targets } = typed
  if (changedNutrition(goal, nutrition).length > 0) {
    const level = newGoalLevel(goal, nutrition)
    const problem = goalProblem(level, nutrition)
    if (problem) return problem
    // A goal of calories and protein would drop them without a word.
    const hasMore = nutrition.carbs !== null || nutrition.fats !== null
    if (!goal.level && level !== 'full_macros' && hasMore) return ALL_MACROS_NEEDED
  }
  const unreadable = changedRanges(typed.targetsNow, targets).find((kind) => !isReadable(kind, targets[kind]))
  if (unreadable) {
    return `${RANGE_ROWS.find(({ kind }) => kind === unreadable)?.label}: enter a low-to-high range.`
  }
  if (isCardioChanged(typed.targetsNow, targets) && parseMinutesRange(targets.cardio) === null) {
    return 'Cardio: one number (90) or a range (90-110), low to high.'
  }
  const { material } = typed
  if (isPhaseRunComplete(material)) return null
  return material.run?.run_mode === 'in_order'
    ? 'Program: enter how many workouts a week.'
    : 'Program: pick at least one day, or choose In order.'
}

const ALL_MACROS_NEEDED = 'Nutrition goal: protein, carbs and fat are all needed.'

function goalProblem(level: TrackingLevel, { calories, protein, carbs, fats }: NutritionNumbers): string | null {
  const isMissing = (...values: (number | null)[]) => values.includes(null)
  if (level === 'full_macros') {
    return isMissing(protein, carbs, fats) ? ALL_MACROS_NEEDED : null
  }
  if (level === 'calories_protein' && isMissing(calories, protein)) {
    return 'Nutrition goal: calories and protein are needed.'
  }
  return calories ? null : 'Nutrition goal: calories must be more than 0.'
}

/** By how much a row differs: "+150 kcal", "−20 g". Nothing while one of the two is missing. */
export function differenceText(now: number | null, next: number | null, unit: string): string | null {
  if (now === null || next === null || now === next) return null
  return formatSignedValue(next - now, unit)
}

const orDash = (value: number | null) => (value === null ? '—' : String(value))

/** "Calories +150 kcal", "Protein 150 → 170" */
export function nutritionChangeTexts(now: GoalNow, typed: NutritionNumbers): string[] {
  const shown = shownNutrition(now, typed)
  const changed = changedNutrition(now, typed)
  return NUTRITION_ROWS.filter(({ field }) => changed.includes(field)).map(({ field, label }) => {
    const [before, after] = [now.numbers[field], shown[field]]
    if (field !== 'calories' || after === null) return `${label} ${orDash(before)} → ${orDash(after)}`
    return `Calories ${differenceText(before, after, 'kcal') ?? `${after.toLocaleString('en-US')} kcal`}`
  })
}

/** "Steps 8-12k → 10-12k" */
export function targetChangeTexts(now: TypedTargets, typed: TypedTargets): string[] {
  const changed = changedRanges(now, typed)
  const texts = RANGE_ROWS.filter(({ kind }) => changed.includes(kind)).map(
    ({ kind, label }) => `${label} ${rangeText(kind, now[kind])} → ${rangeText(kind, typed[kind])}`,
  )
  if (isCardioChanged(now, typed)) texts.push(`Cardio ${now.cardio || '—'} → ${typed.cardio.trim() || '—'}`)
  return texts
}
