import { format } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'

/** With a sign, unless rounding leaves nothing below zero: "−0.0" is "+0.0". */
function signed(value: number, decimals: number): string {
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals }
  const size = Math.abs(value).toLocaleString('en-US', digits)
  return `${value < 0 && /[1-9]/.test(size) ? '−' : '+'}${size}`
}

/** "+5.0%", "−12.4%", "+0.0%" */
export const formatSignedPercent = (percent: number) => `${signed(percent, 1)}%`

/** "+1,200 kcal", "−0.25 kg" */
export const formatSignedValue = (value: number, unit: string, decimals = 0) =>
  `${signed(value, decimals)} ${unit}`.trimEnd()

/** "Tue Mar 3" */
export const formatWeekdayDate = (day: IsoDay) => format(fromIsoDate(day), 'EEE MMM d')
