import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { formatSignedValue } from '@/lib/base/signed'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay, netCarbsFromTotal } from '@/lib/foods/carbDisplay'
import { type CoachingPhase, phaseEndDate } from '@/lib/goals/phases'
import { type GoalValues, isPositiveNumber, parseNutritionGoal, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { NutritionGoalState } from './nutritionGoal'
import { DIET_STRATEGY_TYPES, type DietStrategy, type DietStrategyType, scheduleRowStart } from './strategies'
import {
  expandStrategySchedule,
  firstMatchingWeekday,
  hasStrategyDay,
  isWeeklyRecurring,
  type StrategyCalendar,
  type StrategyDates,
  type StrategyDay,
  weekdayNames,
} from './strategySchedule'

/** What the client eats on a strategy's days: "day", "copy" and "plan" name a plan day or a plan after the colon. */
export type StrategyEats = 'usual' | 'kept' | 'copy' | `day:${string}` | `copy:${string}` | `plan:${string}`

export interface StrategyFormState {
  type: DietStrategyType
  /** The single dates of a refeed or an off-plan day. */
  picked: IsoDay[]
  /** Weekly, in place of single dates. */
  repeat: boolean
  /** Monday 0 to Sunday 6. */
  wdays: number[]
  until: 'phase' | 'date' | 'none'
  untilDate: IsoDay | ''
  /** First day of a diet break or of a recurrence. */
  start: IsoDay | ''
  /** Length of a diet break. */
  weeks: number
  kcal: number | null
  /** The macros were typed, and don't follow from the calories. */
  macOpen: boolean
  macP: number | null
  /** As shown, not as stored. */
  macC: number | null
  macF: number | null
  eats: StrategyEats
  /** Empty for the kind's label. */
  name: string
  notes: string
  moreOpen: boolean
}

/** The client's nutrition goal, as strategies change it. */
export interface StrategyGoal {
  values: GoalValues
  /** Whole grams on the organisation's basis; null when the goal sets none. */
  shownCarbs: number | null
  tolerancePct: number
  basis: CarbDisplayBasis
}

/** Nothing for a client without a goal: a strategy adjusts one. */
export function strategyGoalOf(
  { current, scheduled, default_tolerance_pct }: NutritionGoalState,
  basis: CarbDisplayBasis,
): StrategyGoal | null {
  const stored = current ?? scheduled[0]
  const values = parseNutritionGoal(stored?.values)
  if (!values) return null
  const { carbs, fiber } = values
  return {
    values,
    shownCarbs: isPositiveNumber(carbs) ? Math.round(carbsForDisplay(carbs, fiber, basis)) : null,
    tolerancePct: resolveTolerancePct(stored, default_tolerance_pct),
    basis,
  }
}

/** The year that strategies are followed through, and the end of the phase that the client is in. */
export function strategyCalendar(phases: CoachingPhase[], today: IsoDay): StrategyCalendar {
  const phase = phases.find(({ status }) => status === 'active')
  return { today, horizon: shiftIsoDate(today, 365), phaseEnd: phase ? phaseEndDate(phase) : null }
}

export const MAX_BREAK_WEEKS = 12

export const clampBreakWeeks = (weeks: number | null) =>
  Math.min(MAX_BREAK_WEEKS, Math.max(1, Math.trunc(weeks ?? 1) || 1))

export const blankStrategyForm = (
  type: DietStrategyType,
  { phaseEnd, today }: Pick<StrategyCalendar, 'phaseEnd' | 'today'>,
): StrategyFormState => ({
  type,
  picked: [],
  repeat: false,
  wdays: [],
  // A phase that runs longer than planned has its end behind it.
  until: phaseEnd && phaseEnd >= today ? 'phase' : 'none',
  untilDate: '',
  start: '',
  weeks: 2,
  kcal: null,
  macOpen: false,
  macP: null,
  macC: null,
  macF: null,
  eats: 'usual',
  name: '',
  notes: '',
  moreOpen: false,
})

/** The last day of a recurrence; null for none. */
export function recurrenceEnd({ until, untilDate }: StrategyFormState, phaseEnd: IsoDay | null): IsoDay | null {
  if (until === 'phase') return phaseEnd
  return until === 'date' ? untilDate || null : null
}

const onDate = (scheduled_date: IsoDay): StrategyDay => ({ scheduled_date, is_recurring: false })

/** The days that the form stands for, as they are saved. */
export function scheduleRowsFromForm(
  form: StrategyFormState,
  { today, phaseEnd }: Pick<StrategyCalendar, 'phaseEnd' | 'today'>,
): StrategyDay[] {
  const { type, start, weeks, repeat, wdays, picked } = form
  if (type === 'diet_break') {
    if (!start) return []
    return Array.from({ length: 7 * clampBreakWeeks(weeks) }, (_, day) => onDate(shiftIsoDate(start, day)))
  }
  if (!repeat) return picked.map(onDate)
  return wdays.map((recurring_day_of_week) => ({
    scheduled_date: null,
    is_recurring: true,
    recurring_day_of_week,
    starts_on: start || today,
    ends_on: recurrenceEnd(form, phaseEnd),
  }))
}

export const formStrategyDays = (form: StrategyFormState, calendar: StrategyCalendar): StrategyDates =>
  expandStrategySchedule(scheduleRowsFromForm(form, calendar), calendar.horizon)

/** What the chosen days come to, or what is to be done. The number stands apart, as it is shown in bold. */
export function formDaysSummary(
  form: StrategyFormState,
  { dates, isOpen }: StrategyDates,
  calendar: StrategyCalendar,
): { days?: string; text: string } {
  const rows = scheduleRowsFromForm(form, calendar)
  const isRecurrence = form.type !== 'diet_break' && form.repeat
  if (isRecurrence && rows.length > 0 && !hasStrategyDay(rows))
    return { text: 'The recurrence ends before its first day.' }
  if (rows.length === 0) {
    if (form.type === 'diet_break') return { text: 'Pick the first day of the break.' }
    return { text: isRecurrence ? 'Pick the first day, then the weekdays.' : 'Pick the days on the calendar.' }
  }
  if (isOpen || dates.length === 0) {
    const first = firstMatchingWeekday(form.start || calendar.today, form.wdays)
    return { text: `Every ${weekdayNames(form.wdays)} from ${formatDayMonth(first)}${isOpen ? ', no end' : ''}` }
  }
  const listed =
    dates.length <= 4
      ? dates.map(formatDayLabel).join(', ')
      : [dates[0]!, dates.at(-1)!].map(formatDayLabel).join(' – ')
  return { days: pluralize(dates.length, 'day'), text: ` · ${listed}` }
}

/** Says that another strategy holds some of the days to come. The one saved last counts there. */
export function strategyConflictWarning(
  days: IsoDay[],
  others: { name: string; dates: IsoDay[] }[],
  today: IsoDay,
): string | null {
  const coming = new Set(days.filter((day) => day >= today))
  const contested = new Map<IsoDay, string>()
  for (const { name, dates } of others) {
    for (const date of dates) if (coming.has(date) && !contested.has(date)) contested.set(date, name)
  }
  const [first] = [...contested.keys()].sort()
  if (!first) return null
  const more = contested.size - 1
  return more > 0
    ? `${formatDayLabel(first)} (and ${pluralize(more, 'more day')}) already has ${contested.get(first)}. On those days this one counts.`
    : `${formatDayLabel(first)} already has ${contested.get(first)}. On that day this one counts.`
}

export interface ShownMacros {
  protein: number | null
  carbs: number | null
  fats: number | null
}

const NO_MACROS: ShownMacros = { protein: null, carbs: null, fats: null }

const wholeOrNone = (value: number | null) => (isPositiveNumber(value) ? Math.round(value!) : null)

/** The macros that follow from calories: whatever differs from the goal is carbohydrate. */
export function autoStrategyMacros(calories: number, { values, shownCarbs }: StrategyGoal): ShownMacros {
  const difference = isPositiveNumber(values.calories) ? calories - values.calories! : 0
  return {
    protein: wholeOrNone(values.protein),
    carbs: shownCarbs === null ? null : Math.max(0, Math.round(shownCarbs + difference / 4)),
    fats: wholeOrNone(values.fats),
  }
}

/** The macros of the form, as shown; only those that the goal sets. */
function chosenMacros(form: StrategyFormState, goal: StrategyGoal | null): ShownMacros {
  if (!goal || !form.kcal) return NO_MACROS
  const auto = autoStrategyMacros(form.kcal, goal)
  if (!form.macOpen) return auto
  const typed = (value: number | null) => (value === null ? null : Math.round(value))
  return {
    protein: auto.protein === null ? null : typed(form.macP),
    carbs: auto.carbs === null ? null : typed(form.macC),
    fats: auto.fats === null ? null : typed(form.macF),
  }
}

/** The numbers to store. */
export function strategyNumbers(form: StrategyFormState, goal: StrategyGoal | null) {
  const { protein, carbs, fats } = chosenMacros(form, goal)
  return {
    calories: form.kcal ? Math.round(form.kcal) : null,
    protein,
    carbs: carbs === null ? null : netCarbsFromTotal(carbs, goal!.values.fiber, goal!.basis),
    fats,
  }
}

/** "+400 kcal vs the goal → carbs 250 → 350 g. …" in its parts; null where the goal has no calories. */
export function strategyCalorieChange(kcal: number, goal: StrategyGoal | null) {
  if (!goal || !isPositiveNumber(goal.values.calories)) return null
  const difference = kcal - goal.values.calories!
  if (difference === 0) return 'same' as const
  return {
    difference: formatSignedValue(difference, 'kcal vs the goal'),
    macros: autoStrategyMacros(kcal, goal),
  }
}

const rounded = (value: number | null) => (value === null ? null : Math.round(value))

/** The form that edits a stored strategy. What it eats is added by the caller, who knows the plans. */
export function strategyToForm(
  strategy: DietStrategy,
  rows: StrategyDay[],
  { today, phaseEnd }: Pick<StrategyCalendar, 'phaseEnd' | 'today'>,
  goal: StrategyGoal | null,
): StrategyFormState {
  const form = blankStrategyForm(strategy.strategy_type, { today, phaseEnd })
  const label = DIET_STRATEGY_TYPES[strategy.strategy_type].label
  const weekly = rows.filter(isWeeklyRecurring)
  const dates = rows.flatMap((row) => row.scheduled_date ?? []).sort()
  const end = weekly[0]?.ends_on
  const macros = storedMacros(strategy, goal)
  return {
    ...form,
    ...(strategy.strategy_type === 'diet_break'
      ? { start: dates[0] ?? '', weeks: dates.length > 0 ? clampBreakWeeks(Math.ceil(dates.length / 7)) : 2 }
      : weekly.length > 0
        ? {
            repeat: true,
            wdays: [...new Set(weekly.map((row) => row.recurring_day_of_week!))].sort((a, b) => a - b),
            start: weekly.flatMap((row) => scheduleRowStart(row) ?? []).sort()[0] ?? '',
            until: !end ? ('none' as const) : end === phaseEnd ? ('phase' as const) : ('date' as const),
            untilDate: end ?? '',
          }
        : { picked: dates }),
    kcal: strategy.calories,
    ...(macros && { macOpen: true, macP: macros.protein, macC: macros.carbs, macF: macros.fats }),
    name: strategy.name === label ? '' : strategy.name,
    notes: strategy.notes ?? '',
  }
}

/** The stored macros as shown, when somebody typed them; null when they follow from the calories. */
function storedMacros({ calories, protein, carbs, fats }: DietStrategy, goal: StrategyGoal | null): ShownMacros | null {
  if (calories === null || !goal) return null
  const auto = autoStrategyMacros(calories, goal)
  const stored = {
    protein: rounded(protein),
    carbs: carbs === null ? null : Math.round(carbsForDisplay(carbs, goal.values.fiber, goal.basis)),
    fats: rounded(fats),
  }
  const fields = ['protein', 'carbs', 'fats'] as const
  const isTyped =
    fields.some((field) => stored[field] !== null) && fields.some((field) => stored[field] !== auto[field])
  return isTyped ? stored : null
}

/** The month that the form's calendar opens on: that of the first day to come, else of the start, else this one. */
export function firstShownDay({ start }: StrategyFormState, dates: IsoDay[], today: IsoDay): IsoDay {
  const days = [...dates, ...(start ? [start] : [])].sort()
  return days.find((day) => day >= today) ?? (start || today)
}
