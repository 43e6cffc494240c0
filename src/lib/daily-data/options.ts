import type { DailyLogOption } from './dailyLogRecords'

/** The lowest and highest number that stands for an answer. Some scales begin at 0, some have gaps. */
export function optionRange(options: DailyLogOption[]): { min: number; max: number } {
  const numbers = options.flatMap((option) => option.numeric_value ?? [])
  return numbers.length ? { min: Math.min(...numbers), max: Math.max(...numbers) } : { min: 1, max: options.length }
}
