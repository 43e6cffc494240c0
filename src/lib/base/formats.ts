import { roundTo } from './numbers'

/** Texts for numbers, minutes and durations. They nearly agree, but each stands on screens and in files as it is. */

/** Minutes and seconds: 45 gives "0:45", 750 gives "12:30". */
export function formatClock(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  return `${minutes}:${String(Math.round(seconds - minutes * 60)).padStart(2, '0')}`
}

/** Whole minutes with a prime mark ("2′"), anything else as a clock ("2:30"). */
export const formatMinuteMark = (seconds: number) => (seconds % 60 === 0 ? `${seconds / 60}′` : formatClock(seconds))

/** An estimate: "~45 sec", "~1.5 min". */
export function formatApproxDuration(seconds: number | null | undefined): string {
  if (!seconds || seconds <= 0) return '~0 min'
  if (seconds < 60) return `~${Math.round(seconds)} sec`
  return `~${Math.round(seconds / 6) / 10} min`
}

/** "45 min", "1h", "2h 5m"; empty for none. */
export function formatMinutes(minutes: number | null | undefined): string {
  if (minutes == null) return ''
  const whole = Math.round(minutes)
  if (whole < 60) return `${whole} min`
  const rest = whole % 60
  return `${Math.floor(whole / 60)}h${rest ? ` ${rest}m` : ''}`
}

/** "5:07", rounded to whole seconds first. */
export function formatMinSec(seconds: number): string {
  const whole = Math.round(seconds)
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}

/** "1,235" */
export const formatInt = (value: number) => Math.round(value).toLocaleString('en-US')

/** A dash stands for what isn't known. */
export const formatIntOrDash = (value: number | null) => (value === null ? '–' : formatInt(value))

/** "2 slices (56 g)", or only the grams. */
export function formatFoodQuantity(entry: {
  quantity_grams: number
  unit_quantity?: number | null
  unit_label?: string | null
}): string {
  const grams = `${formatInt(entry.quantity_grams)} g`
  const hasUnit = entry.unit_quantity != null && entry.unit_label && entry.unit_label !== 'g'
  return hasUnit ? `${roundTo(entry.unit_quantity ?? 0, 2)} ${entry.unit_label} (${grams})` : grams
}

/** Figures of the operator's console. They come from the server as numbers or texts; none counts as 0. */
export type Figure = number | string | null | undefined

const figure = (value: Figure) => Number(value ?? 0)

/** "1234.5" with exactly so many decimals. */
export const formatUngrouped = (value: number, decimals: number) => roundTo(value, decimals).toFixed(decimals)

/** "1,234.5" with exactly so many decimals, rounded like every other figure: the mean of 68.8 and 68.1 is "68.5". */
export function formatNumber(value: Figure, decimals = 0): string {
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals }
  return roundTo(figure(value), decimals).toLocaleString('en-IE', digits)
}

/** "0.9k", "12.3k" */
export const formatThousands = (value: number) => `${formatNumber(value / 1000, 1)}k`

/** "850", "1.9k" */
export const formatShort = (value: number) => (value >= 1000 ? formatThousands(value) : String(Math.round(value)))

/** "999", "1.5k", "15k", "2.5M" */
export function formatCompact(value: Figure): string {
  const number = figure(value)
  const size = Math.abs(number)
  if (size >= 1e6) return `${(number / 1e6).toFixed(1)}M`
  if (size >= 1e4) return `${(number / 1e3).toFixed(0)}k`
  if (size >= 1e3) return `${(number / 1e3).toFixed(1)}k`
  return formatNumber(number)
}

export const formatPercent = (value: Figure, decimals = 1) => `${formatUngrouped(figure(value), decimals)}%`

/** "€1,234.50"; amounts below one unit show four decimals. */
export function formatMoney(value: Figure, currency = 'EUR', decimals?: number): string {
  const amount = figure(value)
  const digits = decimals ?? (amount !== 0 && Math.abs(amount) < 1 ? 4 : 2)
  try {
    const format = {
      style: 'currency',
      currency,
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    } as const
    return amount.toLocaleString('en-IE', format)
  } catch {
    return `${amount.toFixed(digits)} ${currency}`
  }
}

export const formatUsd = (value: Figure, decimals?: number) => formatMoney(value, 'USD', decimals)

/** "3.00 GB", in thousands. Files that people upload are told in 1024s (`formatFileSize`). */
export function formatBytes(value: Figure): string {
  const bytes = figure(value)
  if (bytes >= 1e12) return `${(bytes / 1e12).toFixed(2)} TB`
  if (bytes >= 1e9) return `${(bytes / 1e9).toFixed(2)} GB`
  if (bytes >= 1e6) return `${(bytes / 1e6).toFixed(1)} MB`
  if (bytes >= 1e3) return `${(bytes / 1e3).toFixed(0)} kB`
  return `${bytes} B`
}
