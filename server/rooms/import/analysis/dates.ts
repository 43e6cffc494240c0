import { PLANNED, WEEKDAYS } from '@/data/import/headings'
import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { sumOf } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import type { Cell } from '@/lib/import/cells'

/** What comes first in a date of numbers. */
export type DateOrder = 'dmy' | 'mdy' | 'ymd'
export const DATE_ORDERS: DateOrder[] = ['dmy', 'mdy', 'ymd']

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

/** From 0; -1 for none. "Martes" is a weekday. */
export const monthNamed = (word: string) =>
  /^mar(?:tes|di)/i.test(word)
    ? -1
    : MONTHS.findIndex((names) => names.some((name) => normalizeSearchText(word).startsWith(name)))

/** "5/1/98" was in 1998. */
const LAST_CENTURY = 50

function day(year: number, month: number, date: number): IsoDay | null {
  const full = year < 100 ? year + (year < LAST_CENTURY ? 2000 : 1900) : year
  const made = new Date(Date.UTC(full, month - 1, date))
  const isReal = made.getUTCMonth() === month - 1 && made.getUTCDate() === date && full > 1900 && full < 2200
  return isReal ? made.toISOString().slice(0, 10) : null
}

const DAY = String.raw`(?<!\d[./–-]?)(\d{1,2})(?:st|nd|rd|th)?`
const MONTH = String.raw`(?<!\p{L})(\p{L}{3,})`
const YEAR = String.raw`'?(\d{4}|\d\d(?!\s?\p{L}))(?!\d)`
/** How people write days, whole ones first, with the order of their parts; null where that is the file's. */
const FORMS = (
  [
    ['ymd', String.raw`(?<!\d)(\d{4})[-/._](\d{1,2})[-/._](\d{1,2})(?!\d)`],
    // Devices also write "20261214091233".
    ['ymd', String.raw`^(20\d\d)(\d\d)(\d\d)(?:\d{4}|\d{6})?$`],
    [null, String.raw`${DAY}\s*([./-])\s*(\d{1,2})\s*\2\s*(\d{4}|\d\d)(?![./-]?\d)`],
    ['dmy', String.raw`${DAY}(?:[\s.]*|[-/])(?:de |of )?${MONTH}(?:[\s.,]*|[-/])(?:\p{L}{2,3} )?${YEAR}`],
    ['mdy', String.raw`${MONTH}([\s.]*|[-/])(\d{1,2})(?:st|nd|rd|th)?(?:[\s,]+|\2)${YEAR}`],
    ['dmy', String.raw`${DAY}(?:[\s.]*|[-/])(?:de |of )?${MONTH}`],
    // "Mar-26" is a month.
    ['mdy', String.raw`${MONTH}\.?\s+(\d{1,2})(?:st|nd|rd|th)?(?![\d./])`],
    [null, String.raw`${DAY}(?:\s*[./]\s*|-)(\d{1,2})(?![./-]?\d)`],
  ] as const
).map(([order, pattern]) => ({ order, pattern: new RegExp(pattern, 'gu') }))

interface WrittenDay {
  /** Two where the year is open. */
  parts: string[]
  order: DateOrder | null
  said: string
  before: string
  after: string
}

function dayOf({ parts, order }: WrittenDay, usual: DateOrder): IsoDay | null {
  const places = (order ?? usual).replace(parts.length < 3 ? 'y' : '', '')
  const [year, month = '', date] = ['y', 'm', 'd'].map((part) => parts[places.indexOf(part)])
  return day(Number(year ?? LEAP_YEAR), Number(month) || monthNamed(month) + 1, Number(date))
}
const LEAP_YEAR = 2024

/** The first day in a text, with what stands around it. */
function dayIn(text: string): WrittenDay | null {
  if (!/\d/.test(text)) return null
  for (const { order, pattern } of FORMS) {
    for (const match of text.matchAll(pattern)) {
      const [said, ...groups] = match
      const parts = groups.filter((part) => /[\p{L}\d]/u.test(part))
      const [before, after] = [text.slice(0, match.index), text.slice(match.index! + said.length)]
      const written = { parts, order, said, before, after }
      if (DATE_ORDERS.some((one) => dayOf(written, one))) return written
    }
  }
  return null
}

/** "Wednesday, 14 December 2026 at 07:12:33 GMT+02:00" */
const LONGEST_DATE = 60
const TIMES =
  /t?\d{1,2}:\d\d(?::\d\d)?(?:\.\d+)?(?:\s*[ap]\.?m(?!\p{L}))?|\d{1,2}(?:\.\d\d)?\s*(?:[ap]m|uhr)(?!\p{L})/gu
/** "Week 1", "#2", "1. Wiegen", "1st:" */
const COUNTS = /(?:[\p{L}-]+\.?|#)\s*#?\d+(?:st|nd|rd|th)?|\d+(?:st|nd|rd|th|\.)?(?:[:)]|\s+(?=\p{L}))/gu
/** "Week 1 Nov" may be its first week. */
const COUNTS_NEXT = /^(?:week|wk|w|kw|woche|semana|εβδομαδα)$/
/** "- 14 Nov" behind a day, and "from 7 -" before it */
const GOES_ON = /^\s*(?:[-–—]|to |bis |εωσ |al? )\s*/
const BEGINS = /(?<!\p{L})(?:(?:from|vom|von|del?|du|απο) \d|(?:to|bis|al?|au|εωσ)\s*$)/u

/** The one day in a text, whatever weekday, time or count stands beside it. A span of days is none. */
function writtenDay(cell: Cell | undefined, isTitle = false): WrittenDay | null {
  const text = String(cell ?? '').trim()
  const found = text.length > LONGEST_DATE ? null : dayIn(normalizeSearchText(text).replace(TIMES, ' '))
  if (!found) return null
  const { parts, order, said, before, after } = found
  const wordsOf = (beside: string) => beside.replace(COUNTS, '').match(/\p{L}+|\d+/gu) ?? []
  const next = GOES_ON.test(after) ? after.replace(GOES_ON, '') : ''
  const last = dayIn(next)
  if (BEGINS.test(before) || dayIn(before) || /^\d+\W*$/.test(next) || (last && wordsOf(last.before).length < 2))
    return null
  const words = wordsOf(before)
  const [word = ''] = words
  // "Next visit: 21/12/2026" and "Goal 1 May 2027" are days of something else.
  if (words.some((one) => /\d/.test(one) || PLANNED.test(one)) || (words.length > 1 && !isTitle)) return null
  // "Check 2 Nov 14" is the second or the fourteenth.
  const isCounted = parts[2]?.length === 2 && word && !WEEKDAYS.has(word)
  if (order === 'dmy' && /^\d+ /.test(said) && (isCounted || COUNTS_NEXT.test(word))) return null
  // "Week 9 - 15 Nov" is one, from the 9th.
  const [, count] = /\D(\d\d?)\s*[-–]\s*$/.exec(before) ?? []
  if (Number(count) > 1 && Number(parts[0]) - Number(count) === 6) return null
  // "(1-5)" is a scale, and "8/10 hard" a rating.
  const isAlone = before.search(COUNTS) >= 0 || /^(?:\p{L}+[.,]*)?\s*$/u.test(before)
  return parts.length > 2 || (isAlone && /^[\s).]*$/.test(after)) ? found : null
}

/** The day that a cell names, in whichever way people write days. */
export function readDay(cell: Cell | undefined, order: DateOrder): IsoDay | null {
  const written = writtenDay(cell)
  return written?.parts.length === 3 ? dayOf(written, order) : null
}

/** The day that a cell names in any order; also "12/3", where `isOpen` allows a day without its year. */
export function isDay(cell: Cell | undefined, isOpen = false): boolean {
  const written = writtenDay(cell)
  return written !== null && (written.parts.length === 3 || (isOpen && typeof cell === 'string'))
}

/** The day that a title names beside other words, as it stands there: "Testing 14 Nov 2026". A report has its own. */
export function dayInTitle(title = ''): string | undefined {
  const { said, before, parts } = (!/export|report|print|update|created/i.test(title) && writtenDay(title, true)) || {}
  return parts?.length === 3 || before === '' ? said : undefined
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
    const { order, parts = [] } = writtenDay(text) ?? {}
    const [first, second, year] = parts.map(Number)
    return order === null && year ? [first! > 12 ? 'dmy' : second! > 12 ? 'mdy' : null] : []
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
  // The number 12.3 is no day.
  const written = typeof cell === 'string' ? writtenDay(cell) : null
  const day = written?.parts.length === 2 ? dayOf(written, order) : null
  return day ? { month: Number(day.slice(5, 7)), date: Number(day.slice(8)) } : null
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
    .map((texts) => texts.filter((text) => writtenDay(text)?.order === null))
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
