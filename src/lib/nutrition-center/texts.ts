import { format } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'

type Decimals = 0 | 1 | 2
const formatWith = (digits: Decimals) =>
  new Intl.NumberFormat('en-US', { minimumFractionDigits: digits, maximumFractionDigits: digits })
/** Made once: that takes longer than all the figures of a week. */
const numberFormats = [formatWith(0), formatWith(1), formatWith(2)] as const

/** With a sign, unless rounding leaves nothing below zero: "−0.0" is "+0.0". */
function signed(value: number, decimals: Decimals): string {
  const size = numberFormats[decimals].format(Math.abs(value))
  return `${value < 0 && /[1-9]/.test(size) ? '−' : '+'}${size}`
}

/** "+5.0%", "−12.4%", "+0.0%" */
export const formatSignedPercent = (percent: number) => `${signed(percent, 1)}%`

/** "+1,200 kcal", "−0.25 kg" */
export const formatSignedValue = (value: number, unit: string, decimals: Decimals = 0) =>
  `${signed(value, decimals)} ${unit}`.trimEnd()

/** Between two figures as they are shown, so that a reader who subtracts them finds the same: 113.6 and 113.4 differ by 1. */
export const shownDifference = (value: number, other: number, decimals: Decimals = 0) =>
  Number(value.toFixed(decimals)) - Number(other.toFixed(decimals))

/** "Tue Mar 3" */
export const formatWeekdayDate = (day: IsoDay) => format(fromIsoDate(day), 'EEE MMM d')
