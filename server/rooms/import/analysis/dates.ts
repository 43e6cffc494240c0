import { MONTHS, PLANNED, WEEKDAYS } from '@/data/import/headings'
import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { memoizeTexts } from '@/lib/base/memoize'
import { sumOf } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import type { Cell } from '@/lib/import/cells'

/** What comes first in a date of numbers. */
export type DateOrder = 'dmy' | 'mdy' | 'ymd'
export const DATE_ORDERS: DateOrder[] = ['dmy', 'mdy', 'ymd']

/** From 0; -1 for none. "Martes" is a weekday. */
export const monthNamed = (word: string) =>
  /^mar(?:tes|di)/i.test(word)
    ? -1
    : MONTHS.findIndex((names) => names.some((name) => normalizeSearchText(word).startsWith(name)))

function day(year: number, month: number, date: number): IsoDay | null {
  // "5/1/98" was in 1998.
  const full = year < 100 ? year + (year < 50 ? 2000 : 1900) : year
  const made = new Date(Date.UTC(full, month - 1, date))
  const isReal = made.getUTCMonth() === month - 1 && made.getUTCDate() === date && full > 1900 && full < 2200
  return isReal ? made.toISOString().slice(0, 10) : null
}

const DAY = String.raw`(?<!\p{L}|#|\d[./–-]?)(\d{1,2})(?:st|nd|rd|th|er|η)?`
const MONTH = String.raw`(?<!\p{L})(\p{L}{3,})`
const YEAR = String.raw`'?(\d{4}|\d\d(?!\s?\p{L}|,? \d{4}))(?!\d)`
/** How people write days, whole ones first, with the order of their parts; null where that is the file's. */
const FORMS = (
  [
    ['ymd', String.raw`(?<!\d)(\d{4})[-/._](\d{1,2})[-/._](\d{1,2})(?!\d)`],
    // Devices also write "20261214091233".
    ['ymd', String.raw`^(20\d\d)(\d\d)(\d\d)(?:\d{4}|\d{6})?$`],
    [null, String.raw`${DAY}\s*([./-])\s*(\d{1,2})\s*\2\s*(\d{4}|(?<=\d[./-]\d\d?[./-])\d\d(?!\p{L}))(?![./-]?\d)`],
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
  // The 29th of February is a day in some years.
  return day(Number(year ?? 2024), Number(month) || monthNamed(month) + 1, Number(date))
}

/** The first day in a text, with what stands around it. */
function dayIn(text: string): WrittenDay | null {
  if (!/\d/.test(text)) return null
  for (const { order, pattern } of FORMS) {
    for (const match of text.matchAll(pattern)) {
      const [said, ...groups] = match
      const parts = groups.filter((part) => /[\p{L}\d]/u.test(part))
      const [before, after] = [text.slice(0, match.index), text.slice(match.index! + said.length)]
      const written = { parts, order, said, before, after }
      if ((order ? [order] : DATE_ORDERS).some((one) => dayOf(written, one))) return written
    }
  }
  return null
}

/** "Wednesday, 14 December 2026 at 07:12:33 GMT+02:00" */
const LONGEST_DATE = 60
const TIMES =
  /t?\d{1,2}:\d\d(?::\d\d)?(?:\.\d+)?(?:\s*[ap]\.?m(?!\p{L}))?|\d{1,2}(?:\.\d\d)?\s*(?:[ap]m|uhr)(?!\p{L})/gu
/** "Week 1", "#2", "1. Wiegen", "1st:" */
const COUNTS =
  /(?:(?<![\p{L}-])\p{L}[\p{L}-]*\.?|#)\s?#?\d+(?:st|nd|rd|th)?|(?<!\d)\d+(?:st|nd|rd|th|\.)?(?:[:)]|\s(?=\p{L}))/gu
/** "Week 1 Nov" may be its first week. */
const WEEK = /^(?:week|wk|w|kw|woche|semana|εβδομαδα)$/
const UP_TO = /^(?:to|bis|al?|au|εωσ)$/
const GOES_ON = /^\s*(?:[-–—]|(?:to|bis|al?|au|εωσ)\s)\s*(?=[\p{L}\d])/u

/** Whether a title speaks of a day, also of several or of one without its year. "Mood 8/10" speaks of none. */
export function speaksOfDay(title: string): boolean {
  const found = title.length <= LONGEST_DATE ? dayIn(normalizeSearchText(title)) : null
  if (!found) return false
  return found.order !== null || found.parts.length > 2 || WEEK.test(/\p{L}*/u.exec(found.before)![0])
}

/** The days of a table are read again and again, and most of them stand in many rows: reading them took half of an import. */
const readText = memoizeTexts((text) => oneDayIn(text))

export function writtenDay(cell: Cell | undefined): WrittenDay | null {
  const text = String(cell ?? '').trim()
  return text.length > LONGEST_DATE || !/\d/.test(text) ? null : readText(text)
}

/** The one day in a text, whatever weekday, time or count stands beside it. A span of days is none. */
function oneDayIn(text: string, isTitle = false): WrittenDay | null {
  const found = dayIn(normalizeSearchText(text).replace(TIMES, ' '))
  if (!found) return null
  const { parts, order, said, before, after } = found
  const wordsIn = (beside: string) => beside.replace(COUNTS, '').match(/\p{L}+|\d+/gu) ?? []
  const words = wordsIn(before)
  const [word = ''] = words
  const rest = GOES_ON.test(after) ? after.replace(GOES_ON, '') : ''
  const last = dayIn(rest)
  if (dayIn(before) || UP_TO.test(word) || /^\d+\W*$/.test(rest) || (last && wordsIn(last.before).length < 2))
    return null
  // "Week 9 - 15 Nov" begins on the 9th; "Week 2 - 14 Nov" is the second.
  const [, count] = /(?<!\d)(\d+)\s?[-–]\s?$/.exec(before) ?? []
  if (Number(count) > 1 && Number(parts[0]) - Number(count) === 6) return null
  // "Next visit: 21/12/2026" and "Goal 1 May 2027" are days of something else.
  if (words.some((one) => /\d/.test(one) || PLANNED.test(one)) || (words.length > 1 && !isTitle)) return null
  // "Check 2 Nov 14" is the second or the fourteenth.
  const isCounted = WEEK.test(word) || (parts[2]?.length === 2 && word && !WEEKDAYS.has(word))
  if (isCounted && order === 'dmy' && /^\d+ /.test(said)) return null
  // "(1-5)" is a scale, and "8/10 hard" a rating.
  const isAlone = before.search(COUNTS) >= 0 || /^(?:\p{L}+[.,]*)?\s*$/u.test(before)
  return parts.length > 2 || (isAlone && /^[\s).]*$/.test(after)) ? found : null
}

const wholeDay = (written: WrittenDay | null, order: DateOrder) =>
  written?.parts.length === 3 ? dayOf(written, order) : null

/** The day that a cell names, in whichever way people write days. */
export const readDay = (cell: Cell | undefined, order: DateOrder) => wholeDay(writtenDay(cell), order)

/** The day that a cell names in any order; also "12/3", where `isOpen` allows a day without its year. */
export function isDay(cell: Cell | undefined, isOpen = false): boolean {
  const written = writtenDay(cell)
  return written !== null && (written.parts.length === 3 || (isOpen && typeof cell === 'string'))
}

const SAYS_MEASURED = /^(?!.*next).*(?:weigh|test|measur|check|screen|scan|wieg|mess|pesa|medi|ζυγι|μετρησ)/

/** The day on which a title says that people were measured: "Week 1 (7.11.)", "Testing 14 Nov 2026" */
export function dayInTitle(title = ''): string | undefined {
  const found = title.length <= LONGEST_DATE ? oneDayIn(title, true) : null
  if (!found) return undefined
  const { said, before, after, parts } = found
  const words = `${before} ${after}`.replace(COUNTS, '').match(/\p{L}+/gu) ?? []
  // "1-12" may be the first dozen.
  if (parts.length === 2 && said.includes('-')) return undefined
  const isTold = parts.length === 3 && SAYS_MEASURED.test(before + after)
  return isTold || words.every((word) => WEEKDAYS.has(word)) ? said : undefined
}

/** How many days lie between each two that follow each other. */
export const stepsBetween = (found: (IsoDay | null)[]) => {
  const days = found.filter((day) => day !== null)
  return days.slice(1).map((day, at) => daysBetween(days[at]!, day))
}
const distanceOf = (steps: number[]) => sumOf(steps.map(Math.abs))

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
  const distance = (cells: string[]) => distanceOf(stepsBetween(cells.map((text) => readDay(text, order))))
  const isCloser = distance(texts.map((text) => swapped.get(text) ?? text)) < distance(texts)
  return (isOrdered ? isCloser : made.length >= NO_CHANCE) ? swapped : null
}

/** "12-03" for a day whose year the cell leaves open: "12/3", "Tue 3 Dec", "March 12th". */
export function readMonthDay(cell: Cell | undefined, order: DateOrder): string | null {
  // The number 12.3 is no day.
  const written = typeof cell === 'string' ? writtenDay(cell) : null
  return written?.parts.length === 2 ? (dayOf(written, order)?.slice(5) ?? null) : null
}

/** "Mon 12/1/2026" is in January, and "Mon 3 Nov" was in 2025. */
export function isOnItsWeekday(written: WrittenDay | null, day: IsoDay): boolean {
  const weekday = new Date(day).getUTCDay()
  return (WEEKDAYS.get(/^\p{L}+/u.exec(written?.before ?? '')?.[0] ?? '') ?? weekday) === weekday
}

/** The last time that this day came, up to another day. */
export function lastOccurrence(monthDay: string, until: IsoDay): IsoDay {
  // Every eight years hold a 29 February.
  const days = Array.from({ length: 9 }, (_, back) => readDay(`${Number(until.slice(0, 4)) - back}-${monthDay}`, 'ymd'))
  return days.find((day) => day && day <= until)!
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
 * reading counts that makes days of all of them, none after `until`, and leaves them in order and close together, and the
 * `usual` one where nothing speaks for another; null where no date is written in numbers.
 */
export function orderOfDates(
  series: (Cell | undefined)[][],
  until: IsoDay,
  usual: DateOrder = 'dmy',
): OrderFound | null {
  const written = series.map((cells) =>
    cells.flatMap((cell) => (typeof cell === 'string' && writtenDay(cell)) || []).filter(({ order }) => order === null),
  )
  const all = written.flat()
  if (all.length === 0) return null
  const areRecent = (order: DateOrder) => all.every((one) => isRecent(wholeDay(one, order), until))
  // Whoever writes points begins with the day.
  const isPointed = all.every((one) => one.said.includes('.') && wholeDay(one, 'dmy'))
  const possible = { dmy: true, mdy: !isPointed, ymd: areRecent('ymd') }
  const readings = [...new Set([usual, ...DATE_ORDERS])]
    .filter((order) => possible[order])
    .map((order) => {
      const isUnread = (one: WrittenDay) => {
        const found = wholeDay(one, order)
        return found ? found > until || !isOnItsWeekday(one, found) : !dayOf(one, order)
      }
      const steps = written.map((own) => stepsBetween(own.map((one) => wholeDay(one, order))))
      const turns = steps.map((own) => Math.min(...[-1, 1].map((way) => own.filter((step) => step * way > 0).length)))
      return {
        order,
        unread: all.filter(isUnread).length,
        disorder: sumOf(turns),
        distance: distanceOf(steps.flat()),
        past: Number(!areRecent(order)),
      }
    })
    .toSorted((a, b) => a.unread - b.unread || a.disorder - b.disorder || a.distance - b.distance || a.past - b.past)
  const [best] = readings
  const others = readings.slice(1).filter((one) => one.unread === best!.unread && one.disorder === best!.disorder)
  return { order: best!.order, others: others.map(({ order }) => order) }
}
