type Decimals = 0 | 1 | 2
const formatWith = (digits: Decimals) =>
  new Intl.NumberFormat('en-US', { minimumFractionDigits: digits, maximumFractionDigits: digits })
/** Made once: that takes longer than all the figures of a week. */
const numberFormats = [formatWith(0), formatWith(1), formatWith(2)] as const

/** "+1,200", "−0.4", with a true minus sign; "+0" for none, and for what rounding leaves at nothing. */
export function formatSigned(value: number, decimals: Decimals = 0): string {
  const size = numberFormats[decimals].format(Math.abs(value))
  return `${value < 0 && /[1-9]/.test(size) ? '−' : '+'}${size}`
}

/** "+5.0%", "−12.4%", "+0.0%" */
export const formatSignedPercent = (percent: number) => `${formatSigned(percent, 1)}%`

/** "+1,200 kcal", "−0.25 kg" */
export const formatSignedValue = (value: number, unit: string, decimals: Decimals = 0) =>
  `${formatSigned(value, decimals)} ${unit}`.trimEnd()

/** "+0.4", "−0.4", and "0.0" where rounding leaves nothing. */
export function formatSignedOrZero(value: number, decimals: Decimals): string {
  const text = formatSigned(value, decimals)
  return /[1-9]/.test(text) ? text : text.slice(1)
}
