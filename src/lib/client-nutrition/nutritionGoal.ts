import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import { carbsForDisplay, netCarbsFromTotal } from '@/lib/foods/carbDisplay'
import { isPositiveNumber } from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { parseNonNegative, type TrackingLevel } from './energy'

export type Macro = 'protein' | 'carbs' | 'fats'
export type GoalMode = 'grams' | 'percent'

/** One dated version of a client's nutrition goal. */
export interface NutritionGoal {
  id: string
  /** Missing on versions from before there were levels. */
  level?: TrackingLevel | null
  mode?: GoalMode | null
  /** What is measured against. Carbohydrate is without fibre. */
  values: NutritionGoalValues | null
  /** What the coach typed, with the carbohydrate on `carb_basis`. */
  input?: NutritionGoalInput | null
  carb_basis?: CarbDisplayBasis | null
  /** Null means that the organisation's tolerance applies. */
  tolerance_pct: number | null
  effective_date: IsoDay
  status: 'in_force' | 'scheduled' | 'cancelled' | 'replaced' | 'past' | (string & {})
  /** This version took the goal away. */
  removed: boolean
  source: string
  created_at: string
  changed_by_name?: string | null
}

export interface NutritionGoalValues {
  calories: number | null
  protein: number | null
  carbs: number | null
  fats: number | null
  fiber?: number | null
}

export type NutritionGoalInput = Partial<
  Record<'calories' | 'protein' | 'carbs' | 'fats' | 'protein_pct' | 'carbs_pct' | 'fats_pct', number | null>
>

/** All that is known about a client's nutrition goal. */
export interface NutritionGoalState {
  /** The version in force today. */
  current: NutritionGoal | null
  scheduled: NutritionGoal[]
  /** Every version, newest first. */
  history: NutritionGoal[]
  /** The client's today. */
  today: IsoDay
  default_tolerance_pct: number
  /** The day from which there has been no goal, when one was removed. */
  removed_since?: IsoDay | null
  carb_basis: CarbDisplayBasis
}

/** What is sent to set a goal, as typed. */
export interface NutritionGoalWrite extends NutritionGoalInput {
  level: TrackingLevel
  mode: GoalMode
  fiber: number | null
  /** Only for a start after today. */
  effective_date?: IsoDay
  tolerance_pct?: number | null
  /** The version that the coach saw in force, or null for none. Another one is not replaced unseen. */
  replaces?: string | null
}

/** A goal while it is edited: every number is a text as typed. */
export interface NutritionGoalForm {
  level: TrackingLevel
  mode: GoalMode
  calories: string
  protein: string
  carbs: string
  fats: string
  proteinPct: string
  carbsPct: string
  fatsPct: string
  fiberOn: boolean
  fiber: string
}

export const EMPTY_GOAL_FORM: NutritionGoalForm = {
  level: 'calories',
  mode: 'grams',
  calories: '',
  protein: '',
  carbs: '',
  fats: '',
  proteinPct: '',
  carbsPct: '',
  fatsPct: '',
  fiberOn: false,
  fiber: '',
}

/** The macros that each level tracks beside the calories. */
export const LEVEL_MACROS: Record<TrackingLevel, Macro[]> = {
  calories: [],
  calories_protein: ['protein'],
  full_macros: ['protein', 'carbs', 'fats'],
}

export const KCAL_PER_GRAM: Record<Macro, number> = { protein: 4, carbs: 4, fats: 9 }
export const MACRO_LABELS: Record<Macro, string> = { protein: 'Protein', carbs: 'Carbs', fats: 'Fat' }

/** Rounded to so many decimals, without trailing zeros. */
export function roundedText(value: number, decimals = 0): string {
  const factor = 10 ** decimals
  return String(Math.round(value * factor) / factor)
}

const textOf = (value: number | null | undefined) => (value == null ? '' : roundedText(Number(value), 1))

/** Calories alone can't be given in percent of the calories. */
export const effectiveGoalMode = ({ level, mode }: Pick<NutritionGoalForm, 'level' | 'mode'>): GoalMode =>
  level === 'calories' ? 'grams' : mode

/** What sets the goal that the form holds. */
export function goalFormToPayload(form: NutritionGoalForm, startDate?: IsoDay | null): NutritionGoalWrite {
  const { level } = form
  const mode = effectiveGoalMode(form)
  const write: NutritionGoalWrite = {
    level,
    mode,
    ...(!(level === 'full_macros' && mode === 'grams') && { calories: parseNonNegative(form.calories) }),
    fiber: form.fiberOn ? parseNonNegative(form.fiber) : null,
    ...(startDate && { effective_date: startDate }),
  }
  for (const macro of LEVEL_MACROS[level]) {
    if (mode === 'grams') write[macro] = parseNonNegative(form[macro])
    else write[`${macro}_pct`] = parseNonNegative(form[`${macro}Pct`])
  }
  return write
}

/** The form that edits a stored goal. */
export function goalToForm(goal: NutritionGoal, basis: CarbDisplayBasis): NutritionGoalForm {
  const { input, values } = goal
  const level = goal.level ?? 'calories'
  const typedCarbs = goal.carb_basis === basis ? input?.carbs : null
  const carbs = typedCarbs ?? (values?.carbs == null ? null : carbsForDisplay(values.carbs, values.fiber, basis))
  const fiberOn = isPositiveNumber(values?.fiber)
  return {
    level,
    mode: level === 'calories' ? 'grams' : (goal.mode ?? 'grams'),
    calories: textOf(input?.calories ?? values?.calories),
    protein: textOf(input?.protein ?? values?.protein),
    carbs: textOf(carbs),
    fats: textOf(input?.fats ?? values?.fats),
    proteinPct: textOf(input?.protein_pct),
    carbsPct: textOf(input?.carbs_pct),
    fatsPct: textOf(input?.fats_pct),
    fiberOn,
    fiber: textOf(values?.fiber),
  }
}

/** Puts calories into a form. Where protein and fat are given in grams, the carbohydrate fills what is left. */
export function applyCaloriesToGoalForm(
  form: NutritionGoalForm,
  kcal: number,
  basis: CarbDisplayBasis,
): { form: NutritionGoalForm; carbsFilled: boolean } {
  const calories = Math.round(kcal)
  if (form.level !== 'full_macros' || form.mode !== 'grams') {
    return { form: { ...form, calories: String(calories) }, carbsFilled: false }
  }
  const protein = parseNonNegative(form.protein)
  const fats = parseNonNegative(form.fats)
  if (protein === null || fats === null) {
    return { form: { ...form, level: 'calories', calories: String(calories) }, carbsFilled: false }
  }
  const net = Math.max(0, (calories - 4 * protein - 9 * fats) / 4)
  const fiber = form.fiberOn ? parseNonNegative(form.fiber) : 0
  return { form: { ...form, carbs: roundedText(carbsForDisplay(net, fiber, basis), 1) }, carbsFilled: true }
}

/** Calories of full macros; the carbohydrate as typed on the display basis. */
export function caloriesFromMacros(
  { protein, carbs, fats, fiber }: { protein: number; carbs: number; fats: number; fiber: number | null },
  basis: CarbDisplayBasis,
): number {
  return roundTo(4 * protein + 4 * netCarbsFromTotal(carbs, fiber, basis) + 9 * fats, 0)
}

/** The daily numbers that follow from what was typed; only those of the level are set. */
export function goalValuesOf(typed: NutritionGoalWrite, basis: CarbDisplayBasis): NutritionGoalValues {
  const { level, mode, fiber } = typed
  const tracked = LEVEL_MACROS[level]
  const grams = (macro: Macro): number | null => {
    if (!tracked.includes(macro)) return null
    if (mode === 'grams') return typed[macro] ?? null
    const percent = typed[`${macro}_pct`]
    return typed.calories == null || percent == null ? null : (typed.calories * percent) / 100 / KCAL_PER_GRAM[macro]
  }
  const [protein, carbs, fats] = [grams('protein'), grams('carbs'), grams('fats')]
  const isComplete = protein !== null && carbs !== null && fats !== null
  const fromMacros = isComplete ? caloriesFromMacros({ protein, carbs, fats, fiber }, basis) : null
  return {
    calories: level === 'full_macros' && mode === 'grams' ? fromMacros : (typed.calories ?? null),
    protein,
    carbs: carbs === null ? null : netCarbsFromTotal(carbs, fiber, basis),
    fats,
    fiber,
  }
}

/** "1.8 g/kg" */
export const formatGramsPerBodyweight = (grams: number, weightKg: number, isImperial: boolean): string =>
  isImperial ? `${roundedText(grams / (weightKg * 2.20462), 2)} g/lb` : `${roundedText(grams / weightKg, 1)} g/kg`

/** What becomes of the planned goals when the one in force is removed: those that a phase brings still come. */
export function removalTexts(scheduled: NutritionGoal[]): string[] {
  const textOf = ({ values, effective_date }: NutritionGoal) =>
    `${values?.calories ? `${formatInt(values.calories)} kcal` : 'the goal'} from ${formatDayMonth(effective_date)}`
  const [ofPhases, others] = [true, false].map((isOfPhase) =>
    scheduled.filter(({ source }) => (source === 'phase_activation') === isOfPhase).map(textOf),
  ) as [string[], string[]]
  return [
    others.length > 0 ? `Also calls off ${others.join(', ')}.` : '',
    ofPhases.length > 0 ? `Still comes with its phase: ${ofPhases.join(', ')}.` : '',
  ].filter(Boolean)
}
