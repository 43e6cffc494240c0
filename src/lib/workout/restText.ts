/**
 * The rest of a row is a text: a number or range with "sec" or "min", or words that the coach typed. These functions
 * serve the fields in which it is typed; `parseDurationSeconds` reads it for estimates, by looser rules.
 */
export type RestUnit = 'sec' | 'min'

const NUMBER = '\\d+(?:[.,]\\d+)?'
const AMOUNT = `${NUMBER}(?:\\s*[-–]\\s*${NUMBER})?`
const UNIT = '(?:seconds|second|secs|sec|s|minutes|minute|mins|min|m)'

const ONLY_AMOUNT = new RegExp(`^${AMOUNT}$`)
const AMOUNT_WITH_UNIT = new RegExp(`^(${AMOUNT})\\s*(${UNIT})\\.?$`, 'i')
const NEGATIVE = new RegExp(`^-\\s*${NUMBER}\\s*(${UNIT})?\\.?$`, 'i')
const TRAILING_UNIT = new RegExp(`(?<!\\s)\\s*(${UNIT})\\.?$`, 'i')

const unitOf = (word: string): RestUnit => (word.toLowerCase().startsWith('m') ? 'min' : 'sec')

export type DurationReading = { kind: 'number'; value: string; unit: RestUnit | null } | { kind: 'text'; text: string }

export function parseDurationValue(text: string | null | undefined): DurationReading {
  const trimmed = (text ?? '').trim()
  if (!trimmed || ONLY_AMOUNT.test(trimmed)) return { kind: 'number', value: trimmed, unit: null }
  const [, value, word] = AMOUNT_WITH_UNIT.exec(trimmed) ?? []
  return value && word ? { kind: 'number', value, unit: unitOf(word) } : { kind: 'text', text: trimmed }
}

export function durationUnitOf(text: string | null | undefined): RestUnit | null {
  const reading = parseDurationValue(text)
  return reading.kind === 'number' ? reading.unit : null
}

/** A longer rest that is typed without a unit is in seconds, whatever stood there before. */
const MOST_MINUTES = 10

/** The unit of a typed rest: its own, or for a few minutes that of the rest that it replaces. */
export function unitOfTypedRest(text: string, former: RestUnit | null): RestUnit {
  const reading = parseDurationValue(text)
  if (reading.kind === 'text') return 'sec'
  const isShort = reading.value.split(/[-–]/).every((one) => Number(one.replace(',', '.')) <= MOST_MINUTES)
  return reading.unit ?? (former === 'min' && isShort ? 'min' : 'sec')
}

/** What is stored while the coach types: a bare number gets the unit, everything else stays as it is. */
export function appendUnitToNumber(text: string, unit: RestUnit): string {
  const trimmed = text.trim()
  if (!trimmed) return ''
  return ONLY_AMOUNT.test(trimmed) ? `${trimmed} ${unit}` : text
}

/** What is stored when the field is left. */
export function normalizeRestInput(text: string, fallbackUnit: RestUnit): string {
  const trimmed = text.trim()
  const negative = NEGATIVE.exec(trimmed)
  if (negative) return `0 ${negative[1] ? unitOf(negative[1]) : fallbackUnit}`
  const reading = parseDurationValue(trimmed)
  if (reading.kind === 'text') return reading.text
  return reading.value && `${reading.value} ${reading.unit ?? fallbackUnit}`
}

/** Splits a trailing unit off any text, also off "2 sets", whose final letter reads as one. */
export function splitRestValue(text: string | null | undefined): { value: string; unit: RestUnit; hasUnit: boolean } {
  const trimmed = (text ?? '').trim()
  const match = TRAILING_UNIT.exec(trimmed)
  if (!match) return { value: trimmed, unit: 'sec', hasUnit: false }
  return { value: trimmed.slice(0, match.index).trim(), unit: unitOf(match[1]!), hasUnit: true }
}
