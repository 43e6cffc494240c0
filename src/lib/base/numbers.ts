const COMMAS_AS_THOUSANDS = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/
const POINTS_AS_THOUSANDS = /^-?[1-9]\d{0,2}((\.\d{3}){2,}|(\.\d{3})+,\d*)$/

/**
 * A typed number; none for anything else. "9,500" is nine and a half thousand, as the system itself writes it, and
 * "2,5" still two and a half. With both marks the last one stands before the decimals.
 */
export function parseNumberInput(text: string): number | null {
  let typed = text.trim()
  if (COMMAS_AS_THOUSANDS.test(typed)) typed = typed.replaceAll(',', '')
  else if (POINTS_AS_THOUSANDS.test(typed)) typed = typed.replaceAll('.', '')
  const number = Number(typed.replace(',', '.'))
  return typed !== '' && Number.isFinite(number) ? number : null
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
