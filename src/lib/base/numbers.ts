/** A typed number, with a decimal comma or point; none for anything else. */
export function parseNumberInput(text: string): number | null {
  const typed = text.trim().replace(',', '.')
  const number = Number(typed)
  return typed !== '' && Number.isFinite(number) ? number : null
}

/**
 * For numbers that are written in thousands, such as calories: "2,000" is two thousand, "2,5" still two and a half.
 * With both marks the last one stands before the decimals: "1,234.5" and "1.234,5" are the same.
 */
export function parseGroupedInput(text: string): number | null {
  const typed = text.trim()
  if (/^[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/.test(typed)) return Number(typed.replaceAll(',', ''))
  return parseNumberInput(/^[1-9]\d{0,2}(\.\d{3})+,\d*$/.test(typed) ? typed.replaceAll('.', '') : typed)
}

/** For hours, which are also written "7:30". */
export function parseHoursInput(text: string): number | null {
  const [, hours, minutes] = /^(\d+):([0-5]\d)$/.exec(text.trim()) ?? []
  return hours === undefined ? parseNumberInput(text) : roundTo(Number(hours) + Number(minutes) / 60, 2)
}

export function parseIntegerInput(text: string): number | null {
  const number = parseNumberInput(text)
  return number === null ? null : Math.round(number)
}

export const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0)

/** NaN without any value. */
export const meanOf = (values: number[]) => sumOf(values) / values.length

/** The mean, or null without any value. */
export const average = (values: number[]) => (values.length > 0 ? meanOf(values) : null)

export function median(values: number[]): number | null {
  const sorted = values.toSorted((a, b) => a - b)
  const middle = (sorted.length - 1) / 2
  const [low, high] = [sorted[Math.floor(middle)], sorted[Math.ceil(middle)]]
  return low === undefined || high === undefined ? null : (low + high) / 2
}

/** Halves are rounded up, also those that binary numbers miss by a hair: the mean of 68.8 and 68.1 is 68.5. */
export function roundTo(value: number, decimals: number): number {
  const factor = 10 ** decimals
  return Math.round(Number((value * factor).toPrecision(12))) / factor
}

export const toTenth = (value: number) => roundTo(value, 1)

/** Between two figures as they are shown, so that a reader who subtracts them finds the same: 113.6 and 113.4 differ by 1. */
export const shownDifference = (value: number, other: number, decimals = 0) =>
  roundTo(roundTo(value, decimals) - roundTo(other, decimals), decimals)
