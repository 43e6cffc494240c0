import { formatNumber } from '@/lib/base/formats'
import type { DailyDataColumn } from './columns'
import { optionRange } from './options'
import { formatMinutesPrime } from './valueTexts'

/** From where to where the values of a column are drawn. */
export function chartRange({ kind, options = [], scaleMax }: DailyDataColumn, numbers: number[]): [number, number] {
  switch (kind) {
    case 'choice': {
      const { min, max } = optionRange(options)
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
  const margin = (most - least) * 0.18 || Math.abs(most) * 0.1 || 1
  const isTotal = kind === 'strength' || kind === 'cardio'
  return [isTotal ? 0 : least < 0 ? least - margin : Math.max(0, least - margin), most + margin]
}

/** A value on the axis. */
export function axisLabel({ kind, options = [] }: DailyDataColumn, [from, to]: [number, number]) {
  return (value: number): string => {
    if (kind === 'choice') return options.find((option) => option.numeric_value === value)?.label ?? ''
    if (kind === 'bool' || kind === 'habit_bool' || kind === 'compliance') return `${Math.round(value)}%`
    if (kind === 'cardio') return formatMinutesPrime(value)
    if (kind === 'strength') return formatNumber(value)
    return formatNumber(value, to - from > 40 ? 0 : 1)
  }
}

/** A value under the pointer. */
export function pointLabel({ kind, options = [] }: DailyDataColumn) {
  return (value: number): string => {
    if (kind === 'cardio') return formatMinutesPrime(value)
    const option = kind === 'choice' && options.find((one) => one.numeric_value === value)
    return option ? option.label : formatNumber(value, kind === 'nutrition' ? 0 : 1)
  }
}
