const NUMBER = '(\\d+(?:[.,]\\d+)?)'
const RANGE_END = `(?:\\s*(?:[-–—]|to)\\s*${NUMBER})?`
const UNIT_WORD = 'seconds|second|secs|sec|minutes|minute|mins|min|hours|hour|hrs|hr'
const UNIT = `${UNIT_WORD}|s|m|h`
const SECONDS_OF_UNIT: Record<string, number> = { m: 60, h: 3600 }

/** The whole text says that there is no rest. */
export const NO_REST_PATTERN = new RegExp(`^(?:[-–—]+|none|no rest|n/a|na)(?:\\s*(?:${UNIT}))?\\.?$`)
/** The whole text is a number or range, with or without a unit. */
export const REST_TEXT_PATTERN = new RegExp(`^${NUMBER}${RANGE_END}\\s*(${UNIT})?\\.?$`)
/** A number or range with a written-out unit anywhere in a sentence. */
export const REST_IN_TEXT_PATTERN = new RegExp(`(?<!\\d)${NUMBER}${RANGE_END}\\s*(${UNIT_WORD})\\b`)

/** The middle of a range, in whole seconds. */
export function restSecondsFromMatch(match: RegExpMatchArray | null | undefined): number | null {
  const [, first, last = first, unit = ''] = match ?? []
  if (!first || !last) return null
  const mean = (decimal(first) + decimal(last)) / 2
  return Number.isFinite(mean) ? Math.round(mean * (SECONDS_OF_UNIT[unit.charAt(0)] ?? 1)) : null
}

/** "400 m" between two runs is a distance: nobody rests for 400 minutes. */
const DISTANCE = /^(?:[2-9]\d\d|\d{4,})\s*m$/

const decimal = (text: string) => Number(text.replace(',', '.'))

const HOURS_AND_MINUTES =
  /(?<!\d)(\d+)\s*(?:hours|hour|hrs|hr|h)\.?\s*(\d{1,2})(?:\s*(?:minutes|minute|mins|min|m)\b|$)/g
const MINUTES_AND_SECONDS =
  /(?<!\d)(\d+)\s*(?:minutes|minute|mins|min|m)\.?\s*(\d{1,2})(?:\s*(?:seconds|second|secs|sec|s)\b|$)/g
/** With the unit of its field, which has nothing to add to "1:30", and the sign of a range. */
const CLOCK = new RegExp(
  `(?<![\\d:])([\\d:]+):(\\d{1,2})\\b(?:\\s*(?:${UNIT})\\b)?(\\s*(?:[-–—]|to)\\s*(?=\\d+:\\d))?`,
  'g',
)

const clockSeconds = (...parts: string[]) =>
  parts
    .join(':')
    .split(':')
    .reduce((sum, part) => sum * 60 + Number(part), 0)

/** A rest or duration as the coach typed it, in seconds; null when it names none. A bare number means seconds. */
export function parseDurationSeconds(text: string | null | undefined): number | null {
  const typed = (text ?? '').trim().toLowerCase()
  if (!typed || DISTANCE.test(typed)) return null
  const plain = typed
    .replace(/(\d)\s*(?:''|″|")/g, '$1s')
    .replace(/(\d)\s*[′']/g, '$1m')
    .replace(HOURS_AND_MINUTES, '$1:$2:00')
    .replace(MINUTES_AND_SECONDS, '$1:$2')
    .replace(CLOCK, (_, front, last, rangeSign) => `${clockSeconds(front, last)}${rangeSign ?? ' sec'}`)
  if (NO_REST_PATTERN.test(plain)) return 0
  return restSecondsFromMatch(REST_TEXT_PATTERN.exec(plain) ?? REST_IN_TEXT_PATTERN.exec(plain))
}
