import { plainWords, WEEKDAYS } from '@/data/import/headings'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { readAnswer } from '@/lib/import/jobs/answers'
import type { ImportAnswers, ImportQuestion, ImportSheetMapping } from '@/lib/import/jobs/records'
import { type DateOrder, readDay, stepsBetween } from './analysis/dates'
import type { Row } from './analysis/layout'
import { columnAt, namesOf, type SheetCells, type SheetTable, textAt } from './analysis/tables'
import { withYears } from './analysis/years'
import type { Situation } from './situation'

interface ReadSheet {
  sheet: ImportSheetMapping
  own: SheetCells
  table: SheetTable
}

/** "Weights 2025", and neither "2025-26" nor the day of an export. */
const NAMED_YEAR = /(?<!\d)20\d\d(?!\d|\s*[-–/_.]\s*\d)/

const YEARS_OFFERED = 5

/** "Mon 3 Nov" was in 2025. */
function isOnItsWeekday({ text, day }: { text: string; day: IsoDay }) {
  const weekday = WEEKDAYS.get(plainWords(/^\p{L}+(?=[.,]*\s+(?:\d+\D+[\p{L}\d]|\p{L}{3}))/u.exec(text)?.[0] ?? ''))
  return weekday === undefined || weekday === new Date(day).getUTCDay()
}

/** A 29 February was in a leap year, and so were the days around it: no year fits that puts the next day long after it. */
const isTornOff = ({ day }: { day: IsoDay }, at: number, days: { day: IsoDay }[]) =>
  day.endsWith('-02-29') && daysBetween(day, days[at + 1]?.day ?? day) >= 365

interface LateDay {
  row: number
  written: IsoDay
  before: IsoDay
  meant: IsoDay
}

/**
 * January days that go on with December but say its year: "31/12/2026", "1/1/2026". Only where all days of that person
 * would then be in order, as the rows below may as well be older ones.
 */
function daysOfOldYear(table: SheetTable, order: DateOrder, uploadedOn: IsoDay): LateDay[] {
  const names = namesOf(table)
  const days = table.rows.flatMap(({ cells }, row) => {
    const written = readDay(cells[table.roles.date ?? -1], order)
    return written ? { row, written } : []
  })
  return [...groupBy(days, ({ row }) => names?.[row]).values()].flatMap((own) => {
    const isNewestFirst = sumOf(stepsBetween(own.map(({ written }) => written)).map(Math.sign)) < 0
    const late: LateDay[] = []
    let before = ''
    for (const { row, written } of isNewestFirst ? own.toReversed() : own) {
      const meant = written.replace(/^\d+/, (year) => String(Number(year) + 1))
      const isLate = written < before && written.slice(5, 7) === '01' && meant <= uploadedOn
      if (isLate) late.push({ row, written, before, meant })
      const day = isLate ? meant : written
      if (day < before) return []
      before = day
    }
    return late
  })
}

/** Days that seem to say the old year are taken as they are written, unless the coach says otherwise. */
function withOldYearAsked(
  { sheet, own, table }: ReadSheet,
  late: LateDay[],
  answers: ImportAnswers,
): ReadSheet & { questions: ImportQuestion[] } {
  const [first] = late
  const column = table.roles.date
  if (!first || column === undefined) return { sheet, own, table, questions: [] }
  const answer_key = `years.${sheet.sheet_index}`
  const isMeant = readAnswer(answers, answer_key) === 'later'
  const textOf = ({ row }: LateDay) => String(table.rows[row]!.cells[column])
  const question: ImportQuestion = {
    id: answer_key,
    title: `Does "${sheet.sheet_name}" still say the old year after New Year?`,
    detail: `"${textOf(first)}" stands next to ${formatDayMonthYear(first.before)}.`,
    kind: 'choice',
    options: [
      { value: 'written', label: 'No, as written' },
      { value: 'later', label: 'Yes, a year later' },
    ],
    answer_key,
    default: 'written',
    visible: true,
    items: [...new Set(late.map((one) => `${textOf(one)} → ${formatDayMonthYear(isMeant ? one.meant : one.written)}`))],
  }
  const meant = new Map(late.map((one) => [one.row, one.meant]))
  const rows = table.rows.map((row, at) =>
    isMeant && meant.has(at) ? { ...row, cells: row.cells.with(column, meant.get(at)!) } : row,
  )
  return { sheet, own, table: { ...table, rows }, questions: [question] }
}

const measuredIn = ({ columns = [] }: ImportSheetMapping) =>
  columns.flatMap(({ column, target }) => (target ? columnAt(column) : []))

const isNumberAt = ({ cells }: Row, at: number) => /[1-9]/.test(textAt(cells, at))

/**
 * A table without the days on which nothing was measured. Many sheets have the days to come, with targets or formulas beside
 * them: these would take all others back a year.
 */
function livedDays({ sheet, table }: ReadSheet, order: DateOrder): SheetTable {
  const { date = -1 } = table.roles
  const isMeasured = (row: Row) => measuredIn(sheet).some((at) => isNumberAt(row, at))
  if (date < 0 || !table.rows.some(isMeasured)) return table
  const rows = table.rows.map((row) =>
    isMeasured(row) || readDay(row.cells[date], order) ? row : { ...row, cells: row.cells.with(date, '') },
  )
  return { ...table, rows }
}

/** Whether the values of a column end with the upload: the days after it are still to come, whatever is planned for them. */
function endsWithUpload(sheet: ImportSheetMapping, { rows, roles }: SheetTable, uploadedOn: IsoDay): boolean {
  const lastOf = (at: number) =>
    rows.reduce((last, row) => {
      const day = (isNumberAt(row, at) && readDay(row.cells[roles.date ?? -1], 'ymd')) || ''
      return day > last ? day : last
    }, '')
  return measuredIn(sheet).some((at) => lastOf(at) <= uploadedOn && lastOf(at) > shiftIsoDate(uploadedOn, -3))
}

/** A sheet with the years that its dates lack, and the question whether those that the file leaves open are right. */
export function datedSheet(
  one: ReadSheet,
  order: DateOrder,
  answers: ImportAnswers,
  situation: Pick<Situation, 'uploadedOn'>,
): ReadSheet & { questions: ImportQuestion[] } {
  const { sheet, own, table } = one
  // The week that still runs ends after the upload.
  const isWeekEnd = /week ending/i.test(table.headers[table.roles.date ?? -1] ?? '')
  const uploadedOn = isWeekEnd ? shiftIsoDate(situation.uploadedOn, 6) : situation.uploadedOn
  const lived = livedDays(one, order)
  /** The other days follow those whose year is settled. */
  const withOthers = (dated: SheetTable, until = uploadedOn) => {
    const rows = dated.rows.map((row, at) => (textAt(row.cells, table.roles.date) ? row : table.rows[at]!))
    return withYears({ ...table, rows }, order, shiftIsoDate(uploadedOn, 365), until).table
  }
  const upToNow = withYears(lived, order, uploadedOn)
  const newest = upToNow.assumed.at(-1)?.day
  if (!newest) {
    const dated = { ...one, table: withOthers(upToNow.table) }
    return withOldYearAsked(dated, daysOfOldYear(dated.table, order, situation.uploadedOn), answers)
  }

  const latest = Number(newest.slice(0, 4))
  const endOf = (year: string) => {
    if (Number(year) > latest) return year + newest.slice(4)
    return `${year}-12-31` < uploadedOn ? `${year}-12-31` : uploadedOn
  }
  const datedUpTo = (year: string) => {
    const end = endOf(year)
    return withYears(lived, order, end > uploadedOn ? end : uploadedOn, end)
  }
  const daysUpTo = (year: string) => datedUpTo(year).assumed
  // Days to come may hold planned calories, which look like eaten ones.
  const next = String(latest + 1)
  const ahead = datedUpTo(next)
  const isAhead = ahead.assumed.some(({ day }) => day > newest && day <= uploadedOn)
  const isRunning = isAhead && endsWithUpload(sheet, ahead.table, uploadedOn)
  const past = Array.from({ length: YEARS_OFFERED }, (_, back) => String(latest - back))
  const years = isAhead ? past.toSpliced(isRunning ? 0 : 1, 0, next) : past
  const named = [own.title, own.name].map((text) => NAMED_YEAR.exec(text ?? '')?.[0] ?? '')
  const fitting = years.filter((year) => {
    const assumed = daysUpTo(year)
    return assumed.every(isOnItsWeekday) && !assumed.some(isTornOff)
  })
  const title = named.find((year) => years.includes(year))
  // "Weights 2026" may go on into January: it is called after the year of most of its days.
  const inTitle = (end: string) => daysUpTo(end).filter(({ day }) => day.startsWith(title!)).length
  const [called] = years.filter((year) => title && year >= title).toSorted((a, b) => inTitle(b) - inTitle(a) || +a - +b)
  const usual = called ?? fitting[0] ?? years[0]!
  const answer_key = `years.${sheet.sheet_index}`
  const answer = String(readAnswer(answers, answer_key) ?? '')
  const year = years.includes(answer) ? answer : usual
  const dated = datedUpTo(year)
  const ends = [...new Set([dated.assumed[0]!, dated.assumed.at(-1)!])]
  const question: ImportQuestion = {
    id: answer_key,
    title: `Which year do the dates of "${sheet.sheet_name}" end in?`,
    detail: 'They are written without a year.',
    kind: 'choice',
    options: years.map((value) => ({ value, label: value })),
    answer_key,
    default: usual,
    visible: true,
    items: ends.map(({ text, day }) => `${text} → ${formatDayMonthYear(day)}`),
  }
  return { ...one, table: withOthers(dated.table, endOf(year)), questions: [question] }
}
