import { normalizeRestInput, parseDurationValue, type RestUnit } from './restText'

export type AmountReading = { kind: 'number'; value: string; unit: string | null } | { kind: 'text'; text: string }

/** How a field reads and stores a number with its unit. Anything else is words, and stays as it is typed. */
export interface AmountTexts {
  units: readonly string[]
  /** What a number without a unit means. None: it may be any of them, and the coach chooses. */
  usual?: string
  read: (text: string) => AmountReading
  /** What is stored when the field is left. */
  settle: (text: string, unit: string) => string
}

export const DURATION_TEXTS: AmountTexts = {
  units: ['sec', 'min'],
  usual: 'sec',
  read: parseDurationValue,
  settle: (text, unit) => normalizeRestInput(text, unit as RestUnit),
}

const NUMBER = '\\d+(?:[.,]\\d+)?'
const AMOUNT = new RegExp(`^(${NUMBER}(?:\\s*[-–]\\s*${NUMBER})?)\\s*([a-z/]*)\\.?$`, 'i')

/** Each unit with all the ways to write it. */
function textsWith(words: Record<string, RegExp>): AmountTexts {
  const read = (text: string): AmountReading => {
    const trimmed = text.trim()
    const [, value = '', word = ''] = AMOUNT.exec(trimmed) ?? []
    const [unit = null] = Object.entries(words).find(([, written]) => written.test(word)) ?? []
    return !trimmed || (value && (unit || !word)) ? { kind: 'number', value, unit } : { kind: 'text', text: trimmed }
  }
  const settle = (text: string, unit: string) => {
    const reading = read(text)
    return reading.kind === 'text' ? reading.text : reading.value && `${reading.value} ${reading.unit ?? unit}`.trim()
  }
  return { units: Object.keys(words), read, settle }
}

/** The metrics whose number says nothing without a unit. */
export const METRIC_TEXTS: Record<string, AmountTexts | undefined> = {
  time: DURATION_TEXTS,
  distance: textsWith({
    m: /^(m|met(er|re)s?)$/i,
    km: /^(km?|kms|kilomet(er|re)s?)$/i,
    mi: /^(mi|miles?)$/i,
    yd: /^(yds?|yards?)$/i,
  }),
  speed: textsWith({
    'km/h': /^(km\/h|kmh|kph)$/i,
    mph: /^(mph|mi\/h)$/i,
    'min/km': /^(min)?\/km$/i,
    'min/mi': /^(min)?\/mi$/i,
  }),
}

/** A bare number with this unit; anything else as it is. */
export function withUnit(text: string, unit: string | undefined, { read }: AmountTexts): string {
  const reading = read(text)
  const isBare = reading.kind === 'number' && reading.value !== '' && reading.unit === null
  return isBare && unit ? `${reading.value} ${unit}` : text
}

export function unitIn(text: string | undefined, { read }: AmountTexts): string | undefined {
  const reading = read(text ?? '')
  return reading.kind === 'number' ? (reading.unit ?? undefined) : undefined
}

/** What a week has in place of a workout's own value: a bare number is in the unit of that. */
export function withMetricUnit(text: string, type = '', own = ''): string {
  const texts = METRIC_TEXTS[type]
  return texts ? withUnit(text, unitIn(own, texts) ?? texts.usual, texts) : text
}
