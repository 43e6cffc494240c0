import type { DayRange, IsoDay } from '@/lib/base/dates'
import { formatNumber } from '@/lib/base/formats'
import { meanOf, roundTo } from '@/lib/base/numbers'
import { DEFAULT_TOLERANCE_PCT, isPositiveNumber, macroStatus } from '@/lib/nutrition/macroStatus'
import type { TargetDay, TargetRange } from '@/lib/training-log/statistics'
import type { ColumnKind, DailyDataColumn } from './columnRecords'
import { comparedUnit, inUnit } from './units'
import { formatMinutesPrime, formatTenths, formatThousandsK } from './valueTexts'

/** What a column's values are measured against. With `unit` it is in one that they can't be told in, and none misses it. */
export type DailyDataTarget = { unit?: string } & (
  | { kind: 'gte' | 'lte'; value: number }
  | { kind: 'range'; min: number; max: number }
  /** Within so many percent. */
  | { kind: 'near'; value: number; tolerance: number }
  | { kind: 'week_minutes'; min: number; max: number | null }
)

type MaybeTarget = DailyDataTarget | null

/** The field of a day's nutrition target for each figure of the food log. */
export const MACRO_GOAL_KEYS = { calories: 'calories', protein: 'protein', carbs: 'carbs', fat: 'fats' } as const

const numberOrNull = (value: unknown) => (value === null || value === undefined ? null : Number(value))

export function targetFromMinMax(range: Partial<TargetRange> | null | undefined): MaybeTarget {
  const [min, max] = [numberOrNull(range?.min), numberOrNull(range?.max)]
  const unit = range?.unit && { unit: range.unit }
  if (min !== null && max !== null && min !== max) return { kind: 'range', min, max, ...unit }
  if (min !== null) return { kind: 'gte', value: min, ...unit }
  return max === null ? null : { kind: 'lte', value: max, ...unit }
}

/** The target that was set with the question. */
export function targetFromGoal({ goal }: Pick<DailyDataColumn, 'goal'>): MaybeTarget {
  if (!goal) return null
  if (goal.op === 'range' && goal.max !== undefined) return { kind: 'range', min: goal.value, max: goal.max }
  return { kind: goal.op === 'lte' ? 'lte' : 'gte', value: goal.value }
}

const DAILY_RANGES: Record<string, 'steps' | 'water' | 'sleep'> = {
  'sys-steps': 'steps',
  'sys-water': 'water',
  'sys-sleep': 'sleep',
}

export const metricOf = ({ key, metricKey }: Pick<DailyDataColumn, 'key' | 'metricKey'>) => metricKey ?? key

type DailyTargets = { [Kind in 'steps' | 'water' | 'sleep']?: Partial<TargetRange> | null }

/**
 * A client's targets with that of one metric in the unit in which it is shown: water is set in litres, and may be read in
 * millilitres. One that can't be told in that unit says its own.
 */
export function targetsInUnit<Targets extends DailyTargets | undefined>(
  targets: Targets,
  metric: string,
  unit: string | null | undefined,
): Targets {
  const kind = DAILY_RANGES[metric]
  const range = kind && targets?.[kind]
  if (!range) return targets
  const own = comparedUnit(metric, unit)
  if (inUnit(1, own, unit) === null) return { ...targets, [kind]: { ...range, unit: own } }
  const shown = (bound: unknown) => {
    const value = numberOrNull(bound)
    return value === null ? null : roundTo(inUnit(value, own, unit)!, 2)
  }
  return { ...targets, [kind]: { ...range, min: shown(range.min), max: shown(range.max) } }
}

/** What holds for a column on one day: the client's target of that day, else the question's own. */
export function targetForColumn(
  column: DailyDataColumn,
  day: TargetDay | null | undefined,
  accountTolerance: number | null | undefined,
): MaybeTarget {
  const { kind, autoField } = column
  if (kind === 'nutrition' && autoField) {
    const value = day?.nutrition?.[MACRO_GOAL_KEYS[autoField as keyof typeof MACRO_GOAL_KEYS]]
    if (!isPositiveNumber(value)) return null
    const own = day?.nutrition?.tolerance_pct
    const tolerance = isPositiveNumber(own) ? Number(own) : (accountTolerance ?? DEFAULT_TOLERANCE_PCT)
    return { kind: 'near', value: Number(value), tolerance }
  }
  if (kind === 'cardio') {
    const min = numberOrNull(day?.cardio?.minutes_per_week)
    return min === null ? null : { kind: 'week_minutes', min, max: numberOrNull(day?.cardio?.minutes_max_per_week) }
  }
  if (kind === 'compliance' || kind === 'strength' || kind === 'post_workout') return null
  const metric = metricOf(column)
  if (metric === 'sys-cardio-duration') return null
  const range = DAILY_RANGES[metric]
  return (range && targetFromMinMax(day?.[range])) || targetFromGoal(column)
}

/** From where to where a value may lie. */
export function boundsOf(target: MaybeTarget): { min: number | null; max: number | null } {
  if (target?.kind === 'range') return target
  return {
    min: target?.kind === 'gte' ? target.value : null,
    max: target?.kind === 'lte' ? target.value : null,
  }
}

/** What the week as a whole is measured against. */
export const weekTargetForColumn = (
  column: DailyDataColumn,
  days: (TargetDay | null | undefined)[],
  accountTolerance: number | null | undefined,
): MaybeTarget => weekTargetOf(days.flatMap((day) => targetForColumn(column, day, accountTolerance) ?? []))

/** A week's target is that of an average day, so one that changes on the last day isn't taken for the whole week. */
export function weekTargetOf(targets: DailyDataTarget[]): MaybeTarget {
  const last = targets.at(-1)
  if (!last) return null
  const same = <Kind extends DailyDataTarget['kind']>(...kinds: Kind[]) =>
    targets.filter((one): one is Extract<DailyDataTarget, { kind: Kind }> => kinds.includes(one.kind as Kind))
  const unit = last.unit && { unit: last.unit }
  // Targets of different kinds have no mean: the newest holds.
  if (targets.some((target) => target.kind !== last.kind)) return last
  switch (last.kind) {
    case 'range': {
      const all = same('range')
      return {
        kind: 'range',
        min: roundTo(meanOf(all.map((one) => one.min)), 1),
        max: roundTo(meanOf(all.map((one) => one.max)), 1),
        ...unit,
      }
    }
    case 'near': {
      const all = same('near')
      return {
        kind: 'near',
        value: Math.round(meanOf(all.map((one) => one.value))),
        tolerance: roundTo(meanOf(all.map((one) => one.tolerance)), 1),
      }
    }
    case 'week_minutes': {
      const all = same('week_minutes')
      const tops = all.flatMap((one) => one.max ?? [])
      return {
        kind: 'week_minutes',
        min: Math.round(meanOf(all.map((one) => one.min))),
        max: tops.length === all.length ? Math.round(meanOf(tops)) : null,
      }
    }
    default:
      return { kind: last.kind, value: roundTo(meanOf(same('gte', 'lte').map((one) => one.value)), 1), ...unit }
  }
}

export function missesTarget(target: MaybeTarget | undefined, value: number | null | undefined): boolean {
  if (!target || target.unit || value === null || value === undefined || !Number.isFinite(value)) return false
  switch (target.kind) {
    case 'gte':
      return value < target.value
    case 'lte':
      return value > target.value
    case 'range':
      return value < target.min || value > target.max
    case 'near':
      return macroStatus(value, target.value, target.tolerance) !== 'on'
    case 'week_minutes':
      return value < target.min || (target.max !== null && value > target.max)
  }
}

const GROWING: ColumnKind[] = ['nutrition', 'compliance', 'habit_number', 'cardio', 'strength']

/**
 * Whether what a column says of these days may still grow to its target: food, steps and water are no misses before the day
 * is over, and what they come to in a week not before the week is.
 */
export const isStillOpen = (column: DailyDataColumn, { from, to }: DayRange, today: IsoDay): boolean =>
  from <= today &&
  today <= to &&
  (GROWING.includes(column.kind) || ['sys-steps', 'sys-water'].includes(metricOf(column)))

/** One number for a line in a chart. */
export function targetReferenceValue(target: MaybeTarget | undefined): number | null {
  if (!target || target.unit) return null
  return 'value' in target ? target.value : target.min
}

const textOf = (column: DailyDataColumn) => (metricOf(column) === 'sys-steps' ? formatThousandsK : formatTenths)

const ownUnit = ({ unit }: DailyDataTarget) => (unit ? ` ${unit}` : '')

/** "≥8k", "70–75": for the head of a column. */
export function shortTargetText(target: MaybeTarget | undefined, column: DailyDataColumn): string | null {
  if (!target) return null
  const text = textOf(column)
  switch (target.kind) {
    case 'gte':
      return `≥${text(target.value)}${ownUnit(target)}`
    case 'lte':
      return `≤${text(target.value)}${ownUnit(target)}`
    case 'range':
      return `${text(target.min)}–${text(target.max)}${ownUnit(target)}`
    case 'near':
      return formatNumber(target.value)
    case 'week_minutes':
      return target.max === null
        ? `≥${formatMinutesPrime(target.min)}/wk`
        : `${formatMinutesPrime(target.min)}–${formatMinutesPrime(target.max)}/wk`
  }
}

export function targetSentence(target: MaybeTarget | undefined, column: DailyDataColumn): string {
  if (!target) return 'No target set'
  const text = textOf(column)
  switch (target.kind) {
    case 'gte':
      return `Target ≥ ${text(target.value)}${ownUnit(target)}`
    case 'lte':
      return `Target ≤ ${text(target.value)}${ownUnit(target)}`
    case 'range':
      return `Target ${text(target.min)}–${text(target.max)}${ownUnit(target)}`
    case 'near':
      return `Target ${formatNumber(target.value)} ±${target.tolerance}%`
    case 'week_minutes':
      return target.max === null
        ? `Target ≥ ${formatMinutesPrime(target.min)} per week`
        : `Target ${formatMinutesPrime(target.min)}–${formatMinutesPrime(target.max)} per week`
  }
}
