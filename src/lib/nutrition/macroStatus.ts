import type { IsoDay } from '@/lib/base/dates'
import { formatInt, formatNumber } from '@/lib/base/formats'
import { roundTo, toTenth } from '@/lib/base/numbers'
import { formatSignedValue } from '@/lib/base/signed'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

/** Numbers of a goal may arrive as texts, and be missing. */
type Amount = number | string | null | undefined

/** A client's daily nutrition goal in numbers. Carbohydrate is without fibre. */
export interface GoalValues {
  calories: number | null
  protein: number | null
  carbs: number | null
  fats: number | null
  fiber: number | null
  tolerance_pct?: number
}

export type MacroStatus = 'on' | 'near' | 'off'
export type DayOutcome = 'hit' | 'partial' | 'miss' | 'nogoal' | 'nodata'

export const DEFAULT_TOLERANCE_PCT = 5
export const MIN_TOLERANCE_PCT = 1
export const MAX_TOLERANCE_PCT = 20

export const GOAL_BASIS_LABELS = {
  calories: 'Calories',
  calories_protein: 'Calories + protein',
  full_macros: 'Calories + full macros',
} as const

/** Whether a value of a goal is set: 0 means that there is none. */
export const isPositiveNumber = (value: Amount): boolean => value !== null && value !== undefined && Number(value) > 0

/** The value where one is set, else null. */
export const positiveOrNull = (value: Amount): number | null => (isPositiveNumber(value) ? Number(value) : null)

/** The goal's own tolerance, else the organisation's, else the built-in one. */
export const resolveTolerancePct = (goal: { tolerance_pct?: Amount } | null | undefined, orgDefault?: Amount): number =>
  positiveOrNull(goal?.tolerance_pct) ?? positiveOrNull(orgDefault) ?? DEFAULT_TOLERANCE_PCT

/** Null without a goal. */
export function isWithinTolerance(actual: number, goal: Amount, tolerancePct: number): boolean | null {
  const status = macroStatus(actual, goal, tolerancePct)
  return status && status === 'on'
}

/**
 * How near an amount came to its goal; null when one of them is unknown. With `downOnly`, more than the goal is as good
 * as the goal.
 */
export function macroStatus(
  actual: number | null,
  goal: Amount,
  tolerancePct: number,
  { downOnly = false }: { downOnly?: boolean } = {},
): MacroStatus | null {
  const target = positiveOrNull(goal)
  if (target === null || actual === null) return null
  const missed = downOnly ? Math.max(0, target - actual) : Math.abs(actual - target)
  // Compared in whole numbers where these are whole, so that exactly 5 % off is still within 5 %.
  const limit = target * tolerancePct
  if (missed * 100 <= limit) return 'on'
  return missed * 100 <= 2 * limit ? 'near' : 'off'
}

/** Macros are null when only the calories are known. */
interface DayMacros {
  calories: number
  protein: number | null
  /** On the organisation's display basis. */
  carbs: number | null
  fat: number | null
}

export function macroStatuses(
  totals: DayMacros,
  goal: GoalValues | null,
  tolerancePct: number,
  basis: CarbDisplayBasis,
): Record<'protein' | 'carbs' | 'fat', MacroStatus | null> {
  if (!goal || totals.calories === 0) return { protein: null, carbs: null, fat: null }
  return {
    protein: macroStatus(totals.protein, goal.protein, tolerancePct),
    carbs: macroStatus(totals.carbs, displayedCarbs(goal, basis), tolerancePct),
    fat: macroStatus(totals.fat, goal.fats, tolerancePct),
  }
}

const displayedCarbs = ({ carbs, fiber }: Pick<GoalValues, 'carbs' | 'fiber'>, basis: CarbDisplayBasis) =>
  isPositiveNumber(carbs) ? carbsForDisplay(carbs, fiber, basis) : null

/** Null when the goal has no macros, or none of the day's is known. */
export function allMacrosOnTarget(...given: Parameters<typeof macroStatuses>): boolean | null {
  const statuses = Object.values(macroStatuses(...given)).filter((status) => status !== null)
  return statuses.length === 0 ? null : statuses.every((status) => status === 'on')
}

const OUTCOMES = { on: 'hit', near: 'partial', off: 'miss' } as const

export function dayGoalOutcome(
  totals: { calories: number },
  goal: Pick<GoalValues, 'calories'> | null,
  tolerancePct: number,
): DayOutcome {
  if (totals.calories === 0) return 'nodata'
  const status = goal && macroStatus(totals.calories, goal.calories, tolerancePct)
  return status ? OUTCOMES[status] : 'nogoal'
}

/**
 * Whether dinner may still bring today to its goal: until then nothing of it is on target or off. One that has reached its
 * calories, or is over them, is decided.
 */
export function isOpenDay(
  { date, calories }: { date: IsoDay; calories: number },
  goal: Pick<GoalValues, 'calories'> | null,
  tolerancePct: number,
  today: IsoDay,
): boolean {
  const target = positiveOrNull(goal?.calories)
  if (date !== today || target === null) return date === today
  return calories < target && macroStatus(calories, target, tolerancePct) !== 'on'
}

export const goalOutcomeLabels = (tolerancePct: number): Record<DayOutcome, string> => ({
  hit: `Within ${tolerancePct}%`,
  partial: `Within ${2 * tolerancePct}%`,
  miss: 'Off target',
  nogoal: 'No goal',
  nodata: 'No data',
})

type StoredGoal = { [Field in keyof GoalValues]?: Amount }

/** The stored values as numbers; nothing when none of them is set. */
export function parseNutritionGoal(values: StoredGoal | null | undefined): GoalValues | null {
  if (!values) return null
  const number = (value: Amount) => (value === null || value === undefined || value === '' ? null : Number(value))
  const goal: GoalValues = {
    calories: number(values.calories),
    protein: number(values.protein),
    carbs: number(values.carbs),
    fats: number(values.fats),
    fiber: number(values.fiber),
  }
  if (!Object.values(goal).some(isPositiveNumber)) return null
  const tolerance_pct = positiveOrNull(values.tolerance_pct)
  return tolerance_pct === null ? goal : { ...goal, tolerance_pct }
}

/** For a form that stores only what departs from a default. */
export const overrideIfChanged = <T>(value: T, standard: T, forced: T | null = null): T | null =>
  value !== standard || forced !== null ? value : null

export interface GoalRange {
  key: Exclude<keyof GoalValues, 'tolerance_pct'>
  label: string
  low: number
  high: number
  unit: string
}

/** The band that counts as on target. */
function goalRange(goal: Amount, tolerancePct: number): Pick<GoalRange, 'low' | 'high'> | null {
  const target = positiveOrNull(goal)
  return target === null
    ? null
    : { low: (target * (100 - tolerancePct)) / 100, high: (target * (100 + tolerancePct)) / 100 }
}

/** In whole calories that are on target, so that a day inside what the coach reads is never one that missed. */
function calorieRange(goal: Amount, tolerancePct: number) {
  const range = goalRange(goal, tolerancePct)
  return range && { low: Math.ceil(roundTo(range.low, 3)), high: Math.floor(roundTo(range.high, 3)) }
}

export function goalRanges(goal: GoalValues, tolerancePct: number, basis: CarbDisplayBasis): GoalRange[] {
  const rows = [
    { key: 'calories', label: 'Calories', unit: 'kcal', value: goal.calories },
    { key: 'protein', label: 'Protein', unit: 'g', value: goal.protein },
    { key: 'carbs', label: 'Carbs', unit: 'g', value: displayedCarbs(goal, basis) },
    { key: 'fats', label: 'Fat', unit: 'g', value: goal.fats },
    { key: 'fiber', label: 'Fiber', unit: 'g', value: goal.fiber },
  ] as const
  return rows.flatMap(({ value, ...row }) => {
    const range = row.key === 'calories' ? calorieRange(value, tolerancePct) : goalRange(value, tolerancePct)
    return range ? [{ ...row, ...range }] : []
  })
}

export const formatRange = ({ low, high }: Pick<GoalRange, 'low' | 'high'>) => `${formatInt(low)}–${formatInt(high)}`

/** To a tenth: "5", "7.5". */
export const formatPct = (value: number) => String(toTenth(value))

/** How far an amount is from its goal: "+12%", "-0.4%", "0%". */
export function formatSignedPct(percent: number): string {
  const size = Math.abs(percent)
  if (size < 0.05) return '0%'
  return `${percent > 0 ? '+' : '-'}${size < 1 ? formatNumber(size, 1) : Math.round(size)}%`
}

export const formatGoalRanges = (goal: GoalValues, tolerancePct: number, basis: CarbDisplayBasis) =>
  goalRanges(goal, tolerancePct, basis)
    .map((range) => `${range.label} ${formatRange(range)} ${range.unit}`)
    .join(' · ')

export function formatCalorieTargetLine(goal: Pick<GoalValues, 'calories'> | null, tolerancePct: number) {
  const range = calorieRange(goal?.calories, tolerancePct)
  return range && `on target ±${formatPct(tolerancePct)}% (${formatRange(range)} kcal)`
}

export function formatCalorieGoalLine(kcal: Amount, tolerancePct: number): string | null {
  const range = calorieRange(kcal, tolerancePct)
  return (
    range && `goal ${formatInt(Number(kcal))} kcal · on target ${formatRange(range)} (±${formatPct(tolerancePct)}%)`
  )
}

/** "2,000 kcal · P 150 g · C 180 g": the values that are set. */
export function formatGoalSummary(goal: GoalValues, basis: CarbDisplayBasis): string {
  const parts: [Amount, (text: string) => string][] = [
    [goal.calories, (kcal) => `${kcal} kcal`],
    [goal.protein, (grams) => `P ${grams} g`],
    [displayedCarbs(goal, basis), (grams) => `C ${grams} g`],
    [goal.fats, (grams) => `F ${grams} g`],
    [goal.fiber, (grams) => `Fiber ${grams} g`],
  ]
  return parts
    .filter(([value]) => isPositiveNumber(value))
    .map(([value, text]) => text(formatInt(Number(value))))
    .join(' · ')
}

export function formatCaloriesVsGoal(actual: Amount, goal: Amount): string | null {
  if (!isPositiveNumber(actual) || !isPositiveNumber(goal)) return null
  const difference = Math.round(Number(actual)) - Math.round(Number(goal))
  if (Math.abs(difference) <= 50) return 'matches goal'
  return formatSignedValue(difference, 'kcal vs goal')
}

export const goalBasisLabel = (level: keyof typeof GOAL_BASIS_LABELS, fiber: Amount): string =>
  `${GOAL_BASIS_LABELS[level]}${isPositiveNumber(fiber) ? ' + fiber' : ''}`
