import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { BOOLEAN_WORDS } from '@/data/import/headerWords'
import { UNIT_NAMES } from '@/data/import/headings'
import { type Cell, leadingNumber } from '@/lib/import/cells'
import type { KnownMetric } from './headings'
import { factorOf, inUnit, isUsual, outOfRange, ownUnit, SMALLER_UNITS, unitToken } from './units'

export type DecimalMark = ',' | '.'

/** Whether a table writes its decimals with a comma; its points then stand between thousands. */
export function decimalMarkOf(cells: (Cell | undefined)[]): DecimalMark {
  const count = (mark: RegExp) => cells.filter((cell) => typeof cell === 'string' && mark.test(cell)).length
  return count(/^-?\d+,\d{1,2}(?!\d)/) > count(/^-?\d+\.\d{1,2}(?![\d.])/) ? ',' : '.'
}

/** "1 850", also with the narrow spaces of French and Greek programs, and "1'850". */
const SPACED = /^[+-]?\d{1,3}(?:[\s\u00a0\u202f'’]\d{3})+(?!\d)/
const GROUPED = { ',': /^[+-]?\d{1,3}(\.\d{3})+(?!\d)/, '.': /^[+-]?\d{1,3}(,\d{3})+(?!\d)/ }
/** Nobody walks half a step: either mark stands between thousands. */
const WHOLE_UNITS = new Set(['steps', 'kcal', 'ml'])

/** The number that a text says. One that holds others too, as "70-71", "80 kg / 176 lb" or a date, says none. */
function numberOf(written: string, mark: DecimalMark, unit: string | null): number | null {
  const text = written.replace(/\([^()]*\)$/, '').replace(SPACED, (whole) => whole.replace(/[\s'’]/g, ''))
  const [, whole, part, parts] = /^(\d+)\s+(\d)\/(\d)(?!\d)/.exec(text) ?? []
  if (whole) return Number(whole) + Number(part) / Number(parts)
  const marks: DecimalMark[] = WHOLE_UNITS.has(unit ?? '') ? [',', '.'] : [mark]
  const plain = marks.reduce((rest, one) => rest.replace(GROUPED[one], (whole) => whole.replace(/[.,]/g, '')), text)
  return /^[+-]?\d+(?:[.,]\d+)?\D*$/.test(plain) ? leadingNumber(plain) : null
}

/** "34½" is "34 1/2". */
export const written = (cell: Cell | undefined) =>
  String(cell ?? '')
    .replace(/\+\s*$/, '')
    .replace(/[¼-¾⅐-⅞]/gu, (part, at) => `${at > 0 ? '' : '0'} ${part.normalize('NFKC').replace('⁄', '/')}`)
    .trim()

/** "12 st 7.5", "5'11", "6h 45m": a whole number of one unit and some of its smaller one. */
const IN_PARTS = /^(\d{1,3})\s?(\p{L}+|['’′])\.?\s?(?:(\d{1,2}(?:[.,]\d+)?)\s?(?:\p{L}+|["″”])?\.?)?$/u

function inParts(text: string) {
  const [, whole, mark = '', part] = IN_PARTS.exec(text) ?? []
  const unit = /\p{L}/u.test(mark) ? unitToken(mark) : 'ft'
  const smaller = SMALLER_UNITS[unit]
  // "8 h" is a value like any other.
  if (!whole || !smaller || (!part && unit !== 'ft')) return null
  return { unit, value: Number(whole) + (leadingNumber(part) ?? 0) / smaller.count }
}

/** "4/5" */
const POINTS = /^(\d+(?:[.,]\d+)?)\s*\/\s*(\d+)$/
/** "★★★★☆" */
const STARS = /^([★⭐]+)([☆✩]*)$/u

const NO_WORDS = new Set(['n', 'no', 'false', 'όχι', 'οχι', '✗', '✘', '☐', '0'])
/** Which of the `BOOLEAN_WORDS` a cell holds. */
export const isYes = (text: string) => !NO_WORDS.has(text.toLowerCase())

/** "7:18" are hours and minutes or minutes and seconds, as the others of its column say; "1:07:18" begins with hours. */
const CLOCK = /^(\d{1,3}):(\d{2})(?::(\d{2}))?$/
export const isClock = (cell: Cell | undefined) => CLOCK.test(String(cell ?? ''))

/** A cell as the value of a metric, in the metric's unit; null when it says none. */
export function readValue(
  cell: Cell | undefined,
  metric: Pick<KnownMetric, 'input_type' | 'unit' | 'max_value'>,
  unit: string | null | undefined,
  scale: Record<string, number> = {},
  mark: DecimalMark = '.',
): number | null {
  const text = written(cell)
  if (text === '') return null
  if (metric.input_type === 'time') return minutesOf(text)
  const word = scale[text]
  if (word !== undefined) return inUnit(word, '/10', ownUnit(metric))
  if (metric.input_type === 'boolean') return BOOLEAN_WORDS.has(text.toLowerCase()) ? Number(isYes(text)) : null
  const [, points, most] = POINTS.exec(text) ?? []
  if (points) return inUnit(leadingNumber(points)!, `/${most}`, ownUnit(metric))
  const [, stars, others = ''] = STARS.exec(text) ?? []
  if (stars) return inUnit([...stars].length, `/${Math.max(5, [...(stars + others)].length)}`, ownUnit(metric))
  const parts = inParts(text)
  if (parts) return inUnit(parts.value, parts.unit, metric.unit)
  const [, first, second, third] = CLOCK.exec(text) ?? []
  if (first) {
    const own = third || !unit || factorOf(unit, 'h') === null ? 'h' : unit
    return inUnit(Number(first) + Number(second) / 60 + Number(third ?? 0) / 3600, own, metric.unit)
  }
  const said = unitInCell(cell) ?? unit ?? null
  const number = typeof cell === 'number' ? leadingNumber(cell) : numberOf(text, mark, unitToken(said ?? metric.unit))
  return number === null ? null : inUnit(number, said, ownUnit(metric))
}

/** A time of day in minutes, also behind its date. */
export function minutesOf(text: string): number | null {
  const [, hours, minutes, half] =
    /(?:^|[\sT])(\d{1,2}):(\d{2})(?::\d{2})?\s*([apπμ]\.?[mμ])?/iu.exec(text) ??
    /^(\d{1,2})[.h](\d{2})(?![\d./-])\s*([apπμ]\.?[mμ])?/iu.exec(text) ??
    /^(\d{1,2})()\s*([apπμ]\.?[mμ])/iu.exec(text) ??
    []
  if (!hours || Number(hours) > 23 || Number(minutes) > 59) return null
  const isLate = /^[pμ]/i.test(half ?? '')
  const hour = (Number(hours) % (half ? 12 : 24)) + (isLate ? 12 : 0)
  return hour * 60 + Number(minutes)
}

/** "185 lb" says itself what it is, and so does "8 glasses", though nobody can convert them. */
export function unitInCell(cell: Cell | undefined): string | null {
  if (typeof cell !== 'string') return null
  const text = written(cell)
  const most = POINTS.exec(text)?.[2]
  if (most) return `/${most}`
  if (STARS.test(text)) return '/5'
  // "82 kg / 181 lb" says two, "5 km run" one, and "5k run" means them.
  const [, unit, rest] = /^[^\p{L}%]*\d\s*(\p{L}[\p{L}\d/²]*|[%"″])\.?(\s\D+)?$/u.exec(text) ?? []
  if (rest && unit?.toLowerCase() === 'k') return 'km'
  const isSaid = unit && (!rest || UNIT_NAMES.has(unit.toLowerCase()))
  return inParts(text)?.unit ?? (isSaid ? unitToken(unit) : null)
}

const HEIGHT = SYSTEM_METRICS.find(({ key }) => key === 'sys-height')!

/** A person's height, however it was written: 182, 1.82, 1m82, 6'0", 5 ft 11, 71 in. */
export function heightInCentimetres(written: string, unit: string | null): number | null {
  const text = written.trim().replace(/^(\d)\s?m\s?(\d{1,2})(?:\s?cm)?$/i, '$1.$2')
  const heights = [unit, 'in', 'm'].flatMap((one) => readValue(text, HEIGHT, one) ?? [])
  const height = heights.find((value) => isUsual([{ value }], HEIGHT)) ?? heights[0]
  return height && !outOfRange(height, HEIGHT) ? Math.round(height) : null
}
