import { formatNumber } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import type { DailyDataColumn } from './columnRecords'

/** "8k", "7,500" */
export const formatThousandsK = (value: number) =>
  value >= 1000 && value % 1000 === 0 ? `${value / 1000}k` : formatNumber(value)

/** "45′", "1h 5′", "2h" */
export function formatMinutesPrime(minutes: number): string {
  const whole = Math.round(minutes)
  if (whole < 60) return `${whole}′`
  const rest = whole % 60
  return `${Math.floor(whole / 60)}h${rest ? ` ${rest}′` : ''}`
}

/** "2,100", "72.5": a tenth only where there is one. */
export const formatTenths = (value: number) => formatNumber(value, Number.isInteger(value) ? 0 : 1)

/** A recorded value as its column writes it. */
export function formatColumnValue({ kind, decimals, custom }: DailyDataColumn, value: number): string {
  if (kind === 'scale') return String(roundTo(value, 1))
  if (kind === 'nutrition') return formatNumber(value)
  // A coach's own metric says nothing about decimals: half a cup must not read as a whole one.
  if (custom && decimals === 0) return formatTenths(roundTo(value, 1))
  return formatNumber(value, decimals)
}

/** The decimals of a mean of recorded values. */
export function meanDecimals({ kind, decimals, unit, custom }: DailyDataColumn, mean: number): number {
  if (kind === 'scale') return 1
  if (kind === 'nutrition' || decimals > 0) return decimals
  // Half a cup more or less counts; a tenth of a step doesn't.
  if (custom) return mean < 100 ? 1 : 0
  // A figure of 0 decimals and a unit such as "h" would hide what a mean says.
  return kind === 'number' && unit && unit !== 'kcal' && unit !== 'g' ? 1 : 0
}

/** Minutes after midnight as a clock time: "23:15". */
export function clockOfMinutes(minutes: number): string {
  const ofDay = ((Math.round(minutes) % 1440) + 1440) % 1440
  const twoDigits = (value: number) => String(value).padStart(2, '0')
  return `${twoDigits(Math.floor(ofDay / 60))}:${twoDigits(ofDay % 60)}`
}

/** "kg" after a number; a scale's "/10" stands in the title of the column. */
export const unitAfterNumber = (unit: string | null | undefined) => (unit && !unit.startsWith('/') ? ` ${unit}` : '')
