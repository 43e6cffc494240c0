/*
 * Works out a chart's vertical axis for one column: chartRange sets its ends from the column's
 * kind and numbers, and axisTicks places round values between them. axisLabel and pointLabel each
 * return a formatter, for the ticks and for the value under the pointer.
 */
import { formatNumber } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import type { ColumnWeekFigure } from './cells'
import type { DailyDataColumn } from './columnRecords'
import { optionRange } from './options'
import { formatMinutesPrime, formatTenths } from './valueTexts'

/** From where to where the values of a column are drawn. */
export function chartRange({ kind, options = [], scaleMax }: DailyDataColumn, numbers: number[]): [number, number] {
  switch (kind) {
    case 'choice': {
      const { min, max } = optionRange(options)
      // Keeps the range at least 1 high, even if all options share one number.
      return [min, Math.max(max, min + 1)]
    }
    case 'bool':
    case 'habit_bool':
    case 'compliance':
      // A week above its target must not lie outside the chart.
      return [0, Math.max(100, ...numbers)]
    case 'post_workout':
      return [1, 5]
    case 'scale':
      return [1, scaleMax ?? 10]
  }
  if (numbers.length === 0) return [0, 1]
  const [least, most] = [Math.min(...numbers), Math.max(...numbers)]
  // Equal numbers have no spread, so a tenth of the value is used, and 1 if they are all zero: 70
  // and 70 give 63 to 77.
  const margin = (most - least) * 0.18 || Math.abs(most) * 0.1 || 1
  const isTotal = kind === 'strength' || kind === 'cardio'
  // Totals start at 0 so that their heights compare. Other values get a margin below, which
  // doesn't cross 0 unless one of them is negative.
  return [isTotal ? 0 : least < 0 ? least - margin : Math.max(0, least - margin), most + margin]
}

const STEPS = [1, 2, 2.5, 5, 10]
const MINUTE_STEPS = [5, 10, 15, 30, 60, 120, 180, 240, 300, 600]

/** The values named on the axis: three or four round ones, evenly apart. */
export function axisTicks({ kind, options = [] }: DailyDataColumn, [from, to]: [number, number]): number[] {
  if (kind === 'choice') return options.flatMap((option) => option.numeric_value ?? []).sort((a, b) => a - b)
  const isWhole = ['strength', 'scale', 'post_workout'].includes(kind)
  // The labels have one decimal.
  const isLabelled = (one: number) => Number.isInteger(roundTo(isWhole ? one : one * 10, 3))
  // The smallest step that keeps the ticks few. Calories of 2003 and 2229 span about 1962 to 2270,
  // so it is about 77, the step becomes 100 and the ticks 2000, 2100 and 2200.
  const least = Math.max((to - from) / (isWhole ? 5 : 4), isWhole ? 1 : 0.1)
  const power = 10 ** Math.floor(Math.log10(least))
  const steps = kind === 'cardio' ? MINUTE_STEPS : STEPS.map((step) => step * power)
  const step = steps.find((one) => one >= least && isLabelled(one)) ?? least
  const first = Math.ceil(from / step)
  // The tiny addition keeps the last tick when the division lands just below a whole number.
  const count = Math.floor(to / step + 1e-9) - first + 1
  return Array.from({ length: count }, (_, index) => roundTo((first + index) * step, 3))
}

/** A value on the axis. */
export function axisLabel({ kind, options = [] }: DailyDataColumn, [from, to]: [number, number]) {
  return (value: number): string => {
    if (kind === 'choice') return options.find((option) => option.numeric_value === value)?.label ?? ''
    if (kind === 'bool' || kind === 'habit_bool' || kind === 'compliance') return `${Math.round(value)}%`
    if (kind === 'cardio') return formatMinutesPrime(value)
    if (kind === 'strength') return formatNumber(value)
    return to - from > 40 ? formatNumber(value) : formatTenths(value)
  }
}

/** A value under the pointer. An answer is named as it was called in its week. */
export function pointLabel({ kind }: DailyDataColumn, figures: ColumnWeekFigure[]) {
  return (value: number): string => {
    if (kind === 'cardio') return formatMinutesPrime(value)
    const isAnswer = ({ option, value: own }: ColumnWeekFigure) => own === value && option?.numeric_value === value
    // Weeks with the same answer under one name give it once; different names are joined.
    const words = new Set(figures.filter(isAnswer).map(({ text }) => text))
    return [...words].join(' / ') || formatNumber(value, kind === 'nutrition' ? 0 : 1)
  }
}
