import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { sumOf } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import type { Cell } from '@/lib/import/cells'

/** What comes first in a date of numbers. */
export type DateOrder = 'dmy' | 'mdy' | 'ymd'
export const DATE_ORDERS: DateOrder[] = ['dmy', 'mdy', 'ymd']

/** "13/1/2026", also behind its weekday. */
const NUMERIC_DATE = /^(?:\p{L}+[.,]*\s*)?(\d{1,2})\s*[./-]\s*(\d{1,2})\s*[./-]\s*(\d{4}|\d{2})(?!\d)/u
/** "13/1", and nothing after it. */
const WITHOUT_YEAR = /^(?:\p{L}+[.,]*\s*)?(\d{1,2})\s*[./-]\s*(\d{1,2})\.?$/u
const MONTHS = [
  'jan ene ιαν',
  'feb φεβ fev',
  'mar μαρ',
  'apr abr απρ avr',
  'may μαι mai',
  'jun ιουν juin',
  'jul ιουλ juil',
  'aug ago αυγ aou',
  'sep σεπ',
  'oct οκτ okt out',
  'nov νοε',
  'dec dic δεκ dez',
].map((words) => words.split(' '))

/** From 0; -1 for none. */
export const monthNamed = (word: string) =>
  MONTHS.findIndex((names) => names.some((name) => normalizeSearchText(word).startsWith(name)))

function day(year: number, month: number, date: number): IsoDay | null {
  const full = year < 100 ? 2000 + year : year
  const made = new Date(Date.UTC(full, month - 1, date))
  const isReal = made.getUTCMonth() === month - 1 && made.getUTCDate() === date && full > 1900 && full < 2200
  return isReal ? made.toISOString().slice(0, 10) : null
}

/** "12/1 - 18/1/2026", "12-18 Jan 2026", "26 Jan - 1 Feb" */
const SPAN = /^\d{1,2}(?:[./]\d{1,2}\.?|\s*\p{L}{3,}\.?)?\s*[-–]\s*\d{1,2}[\s./]+[\d\p{L}]/u

/** "Wednesday, 14 December 2026 at 07:12:33 GMT+02:00" */
const LONGEST_DATE = 60

/** The day that a cell names, in whichever way people write days. A span of days is none. */
export function readDay(cell: Cell | undefined, order: DateOrder): IsoDay | null {
  const text = String(cell ?? '').trim()
  if (text.length > LONGEST_DATE || !/\d/.test(text) || SPAN.test(text)) return null
  // Devices also write "20261214091233".
  const [, isoYear, isoMonth, isoDate] =
    /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})/.exec(text) ?? /^(20\d\d)(\d\d)(\d\d)(?:\d{4}|\d{6})?$/.exec(text) ?? []
  if (isoYear) return day(Number(isoYear), Number(isoMonth), Number(isoDate))
  const [, first, second, third] = NUMERIC_DATE.exec(text) ?? []
  if (first) {
    const [one, two, last] = [Number(first), Number(second), Number(third)]
    if (order === 'ymd') return last < 100 ? day(one, two, last) : null
    return order === 'dmy' ? day(last, two, one) : day(last, one, two)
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

/** The day that a cell names in any order; also "12/3", where `isOpen` allows a day without its year. */
export function isDay(cell: Cell | undefined, isOpen = false): boolean {
  return DATE_ORDERS.some((order) => readDay(cell, order) ?? (isOpen && readMonthDay(cell, order)))
}

/** So many days of which none is behind the 12th are no chance. */
const NO_CHANCE = 3

/**
 * The days of a workbook that was opened where dates are written the other way round: "12/5" became the 12th of May, and
 * "12/14" stayed a text. Nothing where that didn't happen. Days of measurements are in order, birthdays in none.
 */
export function swappedDays(cells: (Cell | undefined)[], isOrdered: boolean): Map<Cell, IsoDay> | null {
  const texts = cells.flatMap((cell) => (typeof cell === 'string' ? cell.trim() : []))
  const made = texts.filter((text) => /^\d{4}-\d\d-\d\d/.test(text))
  const left = texts.flatMap((text): (DateOrder | null)[] => {
    const [, first, second] = NUMERIC_DATE.exec(text) ?? []
    return first ? [Number(first) > 12 ? 'dmy' : Number(second) > 12 ? 'mdy' : null] : []
  })
  const [order] = left
  if (!order || made.length === 0 || left.some((one) => one !== order)) return null
  if (made.some((text) => Number(text.slice(8, 10)) > 12)) return null
  const swapped = new Map<Cell, IsoDay>(
    made.map((text) => [text, `${text.slice(0, 5)}${text.slice(8, 10)}-${text.slice(5, 7)}${text.slice(10)}`]),
  )
  const distance = (days: (IsoDay | null)[]) => {
    const known = days.filter((one) => one !== null)
    return sumOf(known.slice(1).map((one, at) => Math.abs(daysBetween(known[at]!, one))))
  }
  const isCloser =
    distance(texts.map((text) => readDay(swapped.get(text) ?? text, order))) <
    distance(texts.map((text) => readDay(text, order)))
  return (isOrdered ? isCloser : made.length >= NO_CHANCE) ? swapped : null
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
export function lastOccurrence({ month, date }: MonthDay, until: IsoDay): IsoDay {
  // Every eight years hold a 29 February.
  const years = Array.from({ length: 9 }, (_, back) => Number(until.slice(0, 4)) - back)
  return years.map((year) => day(year, month, date)).find((found) => found && found <= until)!
}

export interface OrderFound {
  order: DateOrder
  /** Other readings that fit as well: the coach has to say it. */
  others: DateOrder[]
}

/** Years of two digits first: "26.12.14" is a day of this winter, where the other readings lie long ago. */
const isRecent = (found: IsoDay | null, until: IsoDay) =>
  found !== null && found <= until && Number(until.slice(0, 4)) - Number(found.slice(0, 4)) < 3

/**
 * What comes first in the dates of a file. Each series holds the days of one person, in the order of their rows. The
 * reading counts that makes days of all of them, none after `until`, and leaves them in order, and the `usual` one where
 * nothing speaks for another; null where no date is written in numbers.
 */
export function orderOfDates(
  series: (Cell | undefined)[][],
  until: IsoDay,
  usual: DateOrder = 'dmy',
): OrderFound | null {
  const written = series
    .map((cells) => cells.flatMap((cell) => (typeof cell === 'string' ? cell.trim() : [])))
    .map((texts) => texts.filter((text) => NUMERIC_DATE.test(text) || WITHOUT_YEAR.test(text)))
    .filter((texts) => texts.length > 0)
  const all = written.flat()
  if (all.length === 0) return null
  const isYearFirst =
    all.every((text) => isRecent(readDay(text, 'ymd'), until)) &&
    !all.some((text) => isRecent(readDay(text, 'dmy'), until))
  // Whoever writes points begins with the day.
  const isPointed = all.every((text) => /\d\.\s*\d/.test(text) && readDay(text, 'dmy'))
  const possible = { dmy: true, mdy: !isPointed, ymd: isYearFirst }
  const orders = new Set([usual, ...DATE_ORDERS])
  const readings = [...orders]
    .filter((order) => possible[order])
    .map((order) => {
      let [unread, disorder, distance, unevenness] = [0, 0, 0, 0]
      for (const texts of written) {
        const days = texts.map((text) => readDay(text, order))
        unread += texts.filter((text, at) => (days[at] ? days[at] > until : !readMonthDay(text, order))).length
        const whole = days.filter((one) => one !== null)
        const steps = whole.slice(1).map((one, at) => daysBetween(whole[at]!, one))
        disorder += Math.min(steps.filter((step) => step < 0).length, steps.filter((step) => step > 0).length)
        const gaps = steps.map(Math.abs).filter((gap) => gap > 0)
        distance += sumOf(gaps)
        const [shortest, longest] = gaps.reduce(([a, b], gap) => [Math.min(a, gap), Math.max(b, gap)], [Infinity, 1])
        if (gaps.length > 1) unevenness += 1 - shortest! / longest!
      }
      return { order, unread, disorder, distance, isEven: unevenness <= written.length / 4 }
    })
  const least = (of: 'unread' | 'disorder', from: typeof readings) => {
    const fewest = Math.min(...from.map((one) => one[of]))
    return from.filter((one) => one[of] === fewest)
  }
  // A weigh-in each month is likelier than two of a month on two days; else the days that stand closest together.
  const [best, ...others] = least('disorder', least('unread', readings)).toSorted(
    (a, b) => Number(b.isEven) - Number(a.isEven) || a.distance - b.distance,
  )
  return { order: best!.order, others: others.map(({ order }) => order) }
}
