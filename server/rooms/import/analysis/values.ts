import { BOOLEAN_WORDS } from '@/data/import/headerWords'
import { type IsoDay, toIsoDate } from '@/lib/base/dates'
import { normalizeSearchText } from '@/lib/base/search'
import { feetInchesToCm, type UnitSystem } from '@/lib/base/units'
import { convertUnit, normalizeUnitToken } from '@/lib/daily-data/units'
import { type Cell, leadingNumber } from '@/lib/import/cells'

export type DateOrder = 'dmy' | 'mdy'

/** "13/1/2026", also behind its weekday. */
const NUMERIC_DATE = /^(?:\p{L}+[.,]*\s*)?(\d{1,2})\s*[./-]\s*(\d{1,2})\s*[./-]\s*(\d{4}|\d{2})(?!\d)/u
/** "13/1", and nothing after it. */
const WITHOUT_YEAR = /^(?:\p{L}+[.,]*\s*)?(\d{1,2})\s*[./-]\s*(\d{1,2})\.?$/u
const MONTHS = [
  'jan ene ιαν',
  'feb φεβ',
  'mar μαρ',
  'apr abr απρ',
  'may μαι',
  'jun ιουν',
  'jul ιουλ',
  'aug ago αυγ',
  'sep σεπ',
  'oct οκτ',
  'nov νοε',
  'dec dic δεκ',
].map((words) => words.split(' '))

const monthNamed = (word: string) =>
  MONTHS.findIndex((names) => names.some((name) => normalizeSearchText(word).startsWith(name)))

function day(year: number, month: number, date: number): IsoDay | null {
  const full = year < 100 ? 2000 + year : year
  const made = new Date(Date.UTC(full, month - 1, date))
  const isReal = made.getUTCMonth() === month - 1 && made.getUTCDate() === date && full > 1900 && full < 2200
  return isReal ? made.toISOString().slice(0, 10) : null
}

/** "12/1 - 18/1/2026", "12-18 Jan 2026", "26 Jan - 1 Feb" */
const SPAN = /^\d{1,2}(?:[./]\d{1,2}\.?|\s*\p{L}{3,}\.?)?\s*[-–]\s*\d{1,2}[\s./]+[\d\p{L}]/u

/** The day that a cell names, in whichever way people write days. A span of days is none. */
export function readDay(cell: Cell | undefined, order: DateOrder): IsoDay | null {
  const text = String(cell ?? '').trim()
  if (SPAN.test(text)) return null
  const [, isoYear, isoMonth, isoDate] = /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})/.exec(text) ?? []
  if (isoYear) return day(Number(isoYear), Number(isoMonth), Number(isoDate))
  const [, first, second, year] = NUMERIC_DATE.exec(text) ?? []
  if (first) {
    const [date, month] = order === 'dmy' ? [first, second] : [second, first]
    return day(Number(year), Number(month), Number(date))
  }
  const words = text.replace(/(\d)(st|nd|rd|th)\b/gi, '$1').match(/[\p{L}]{3,}|\d+/gu) ?? []
  // "Martes" before it is a weekday.
  const month = words.map(monthNamed).findLast((at) => at >= 0)
  const numbers = words.filter((word) => /^\d+$/.test(word)).map(Number)
  const date = numbers.find((number) => number <= 31)
  // Excel writes "03-Mar-26".
  const named =
    numbers.find((number) => number > 1900) ?? (/\D\d{2}$/.test(text) && numbers.length === 2 ? numbers[1] : 0)
  return month !== undefined && date && named ? day(named, month + 1, date) : null
}

export interface MonthDay {
  month: number
  date: number
}

/** A day whose year the cell leaves open: "12/3", "Tue 3 Dec", "March 12th". */
export function readMonthDay(cell: Cell | undefined, order: DateOrder): MonthDay | null {
  // The number 12.3 is no day, and "Mar-26" is a month.
  if (typeof cell !== 'string') return null
  const text = cell.trim()
  const [, first, second] = WITHOUT_YEAR.exec(text) ?? []
  const [, before, after] =
    /^(?:\p{L}+[.,]*\s+)?(\d{1,2})(?:st|nd|rd|th)?[\s./-]*(?:de\s+)?(\p{L}{3,})\.?$/u.exec(text) ?? []
  const [, name, number] = /^(?:\p{L}+[.,]*\s+)?(\p{L}{3,})\.?\s+(\d{1,2})(?:st|nd|rd|th)?$/u.exec(text) ?? []
  const word = after ?? name ?? ''
  // "Martes" is a weekday.
  const month = first ? Number(order === 'dmy' ? second : first) : /^martes/i.test(word) ? 0 : monthNamed(word) + 1
  const date = Number(first ? (order === 'dmy' ? first : second) : (before ?? number))
  return month > 0 && day(2024, month, date) ? { month, date } : null
}

/** The last time that this day came, up to another day. */
export function lastOccurrence({ month, date }: MonthDay, until: IsoDay): IsoDay | null {
  const years = Array.from({ length: 9 }, (_, back) => Number(until.slice(0, 4)) - back)
  return years.map((year) => day(year, month, date)).find((found) => found && found <= until) ?? null
}

/** Which of the two numbers is the day, as far as the dates themselves settle it. */
export function dateOrderOf(cells: (Cell | undefined)[]): DateOrder | 'either' | 'none' {
  let isWritten = false
  for (const cell of cells) {
    const text = String(cell ?? '').trim()
    const [, first, second] = NUMERIC_DATE.exec(text) ?? ((typeof cell === 'string' && WITHOUT_YEAR.exec(text)) || [])
    if (!first) continue
    isWritten = true
    if (Number(first) > 12) return 'dmy'
    if (Number(second) > 12) return 'mdy'
  }
  return isWritten ? 'either' : 'none'
}

/** The order in which dates are read until the coach says otherwise. */
export const usualOrderOf = (cells: (Cell | undefined)[]): DateOrder => (dateOrderOf(cells) === 'mdy' ? 'mdy' : 'dmy')

export const isToday = (date: Date) => toIsoDate(date)

export type DecimalMark = ',' | '.'

/** Whether a table writes its decimals with a comma; its points then stand between thousands. */
export function decimalMarkOf(cells: (Cell | undefined)[]): DecimalMark {
  const count = (mark: RegExp) => cells.filter((cell) => typeof cell === 'string' && mark.test(cell)).length
  return count(/^-?\d+,\d{1,2}(?!\d)/) > count(/^-?\d+\.\d{1,2}(?![\d.])/) ? ',' : '.'
}

/** "1 850", also with the narrow spaces of French and Greek programs. */
const SPACED = /^[+-]?\d{1,3}(?:[\s\u00a0\u202f]\d{3})+(?!\d)/
const GROUPED = { ',': /^[+-]?\d{1,3}(\.\d{3})+(?!\d)/, '.': /^[+-]?\d{1,3}(,\d{3})+(?!\d)/ }
/** Nobody walks half a step: either mark stands between thousands. */
const WHOLE_UNITS = new Set(['steps', 'kcal', 'ml'])

/** The number that a text says. One that holds others too, as "70-71", "80 kg / 176 lb" or a date, says none. */
function numberOf(written: string, mark: DecimalMark, unit: string | null): number | null {
  const text = written.replace(/\([^()]*\)$/, '').replace(SPACED, (whole) => whole.replace(/\s/g, ''))
  const thousands = /^(\d+(?:[.,]\d+)?)\s*k$/i.exec(text)
  if (thousands) return Number(thousands[1]!.replace(',', '.')) * 1000
  const [, whole, part, parts] = /^(\d+)\s+(\d)\/(\d)(?!\d)/.exec(text) ?? []
  if (whole) return Number(whole) + Number(part) / Number(parts)
  // "1,082.5" says itself which is which.
  const [digits = ''] = /^[+-]?[\d.,]+/.exec(text) ?? []
  const [comma, point] = [digits.lastIndexOf(','), digits.lastIndexOf('.')]
  const own = comma < 0 || point < 0 ? mark : comma > point ? ',' : '.'
  const marks: DecimalMark[] = WHOLE_UNITS.has(unit ?? '') ? [',', '.'] : [own]
  const plain = marks.reduce((rest, one) => rest.replace(GROUPED[one], (whole) => whole.replace(/[.,]/g, '')), text)
  return /^[+-]?\d+(?:[.,]\d+)?\D*$/.test(plain) ? leadingNumber(plain) : null
}

const NO_WORDS = new Set(['n', 'no', 'false', 'όχι', 'οχι', '✗', '✘', '☐', '0'])

export interface MetricShape {
  input_type: string
  unit: string | null
  max_value?: number | null
}

/** A cell as the value of a metric, in the metric's unit; null when it says none. */
export function readValue(
  cell: Cell | undefined,
  metric: MetricShape,
  unit: string | null | undefined,
  scale: Record<string, number> = {},
  mark: DecimalMark = '.',
): number | null {
  const text = String(cell ?? '').trim()
  if (text === '') return null
  if (metric.input_type === 'time') return minutesOf(text)
  const word = scale[text]
  if (word !== undefined) return word
  if (metric.input_type === 'boolean') {
    const answer = text.toLowerCase()
    return BOOLEAN_WORDS.has(answer) ? Number(!NO_WORDS.has(answer)) : null
  }
  // "8/10"
  const [, points, most] = /^(\d+(?:[.,]\d+)?)\s*\/\s*(\d+)$/.exec(text) ?? []
  if (points && Number(most) === (metric.max_value ?? 10)) return leadingNumber(points)
  const [, stones, pounds = '0'] = /^(\d{1,2})\s*st(?:ones?)?\.?\s*(\d{1,2}(?:[.,]\d+)?)?/i.exec(text) ?? []
  if (stones) return inUnit(Number(stones) * 14 + Number(pounds.replace(',', '.')), 'lb', metric.unit)
  const clock = /^(\d{1,2})(?::|\s*(?:h|hrs?|hours?|ώρες|ω)\.?\s*)(\d{1,2})\s*(?:m|mins?|minutes?|λεπτά|λ)?\.?$/i.exec(
    text,
  )
  if (clock) return inUnit(Number(clock[1]) + Number(clock[2]) / 60, 'h', metric.unit)
  const number =
    typeof cell === 'number'
      ? leadingNumber(cell)
      : numberOf(text, mark, unitInCell(cell) ?? unitToken(unit ?? metric.unit))
  return number === null ? null : inUnit(number, unitInCell(text) ?? unit, metric.unit)
}

function minutesOf(text: string): number | null {
  const [, hours, minutes, half] = /^(\d{1,2})[:.h](\d{2})(?::\d{2})?\s*([apπμ]\.?[mμ])?/iu.exec(text) ?? []
  if (!hours || Number(hours) > 23 || Number(minutes) > 59) return null
  const isLate = /^[pμ]/i.test(half ?? '')
  const hour = (Number(hours) % (half ? 12 : 24)) + (isLate ? 12 : 0)
  return hour * 60 + Number(minutes)
}

/** How many of the metric's unit one of the written unit is. */
const FACTORS: Record<string, number> = {
  'ml l': 0.001,
  'l ml': 1000,
  'min h': 1 / 60,
  'h min': 60,
  'm cm': 100,
  'km m': 1000,
  'm km': 0.001,
  'kj kcal': 1 / 4.184,
  'mmol/l mg/dl': 18.016,
}

const UNIT_NAMES = new Map(
  Object.entries({
    kg: 'κιλά κιλό κιλα kilogramos',
    lb: 'λίβρες λίβρα λμπ libras',
    cm: 'εκ εκατοστά πόντοι centímetros',
    in: 'ίντσες ίντσα pulgadas " ″',
    l: 'litre litres liter liters lt λίτρα λίτρο λτ litros',
    h: 'hr hrs hour hours ώρες ώρα horas',
    min: 'mins minutes λεπτά λεπτό minutos',
  }).flatMap(([unit, names]) => names.split(' ').map((name) => [normalizeSearchText(name), unit] as const)),
)

export const unitToken = (unit: string | null | undefined) => {
  const token = normalizeUnitToken(unit?.trim().replace(/\.$/, '')).toLowerCase()
  return UNIT_NAMES.get(normalizeSearchText(token)) ?? token
}

export function inUnit(value: number, from: string | null | undefined, to: string | null | undefined): number {
  const factor = FACTORS[`${unitToken(from)} ${unitToken(to)}`]
  const converted = factor ? value * factor : convertUnit(value, unitToken(from), to)
  return Math.round(converted * 1000) / 1000
}

/** "185 lb" says itself what it is. */
export function unitInCell(cell: Cell | undefined): string | null {
  const [, unit] = /\d\s*(\p{L}+|["″])\.?$/u.exec(String(cell ?? '').trim()) ?? []
  const token = unitToken(unit)
  return ['kg', 'lb', 'cm', 'in', 'l', 'ml', 'h', 'min'].includes(token) ? token : null
}

/** Nobody measures fewer centimetres there. */
const LEAST_CENTIMETRES = { waist: 60, hips: 60, chest: 60, shoulders: 60, thighs: 35, calves: 22, neck: 22, arms: 20 }

/** The unit that values without one are probably in, when it is not the metric's own. */
export function guessUnit(
  metricKey: string,
  unit: string | null,
  values: number[],
  system: UnitSystem = 'metric',
): string | null {
  const sorted = values.toSorted((a, b) => a - b)
  const middle = sorted[Math.floor(sorted.length / 2)]
  if (middle === undefined) return null
  const token = unitToken(unit)
  // Whoever counts in pounds and writes 125 means pounds.
  if (metricKey === 'sys-weight' && token !== 'lb' && middle > (system === 'imperial' ? 85 : 130)) return 'lb'
  const site = Object.entries(LEAST_CENTIMETRES).find(([name]) => metricKey.includes(name))
  if (token === 'cm' && site && middle < site[1]) return 'in'
  if (token === 'l' && middle > 20) return 'ml'
  if (token === 'mg/dl' && middle < 30) return 'mmol/L'
  if (token === 'h' && middle > 60) return 'min'
  return null
}

/** A person's height, however it was written: 182, 1.82, 1m82, 6'0", 5 ft 11, 71 in. */
export function heightInCentimetres(text: string, unit: string | null): number | null {
  const [, metres, rest] = /^(\d)\s*m\s*(\d{1,2})(?:\s*cm)?$/i.exec(text.trim()) ?? []
  if (metres) return Number(metres) * 100 + Number(rest!.padEnd(2, '0'))
  const [, feet, inches = '0'] = /^(\d)\s*(?:['’′]|ft|feet)\s*(\d{1,2}(?:[.,]\d+)?)?/i.exec(text.trim()) ?? []
  if (feet) return Math.round(feetInchesToCm(Number(feet), Number(inches.replace(',', '.'))))
  const height = leadingNumber(text)
  if (height === null) return null
  const said = unitInCell(text) ?? (unit && unitToken(unit))
  const isInches = said === 'in' || (said !== 'cm' && height >= 48 && height <= 96)
  const centimetres = isInches ? feetInchesToCm(0, height) : height < 3 ? height * 100 : height
  return centimetres >= 30 && centimetres <= 300 ? Math.round(centimetres) : null
}
