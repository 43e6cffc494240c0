import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { sumOf } from '@/lib/base/numbers'
import { readAnswer } from '@/lib/import/jobs/answers'
import type { ImportAnswers, ImportQuestion, ImportSheetMapping } from '@/lib/import/jobs/records'
import { type DateOrder, isOnItsWeekday, readDay, speaksOfDay, writtenDay } from './analysis/dates'
import { columnAt, namesOf, type SheetCells, type SheetTable, textAt } from './analysis/tables'
import { withYears } from './analysis/years'
import type { Situation } from './situation'

interface ReadSheet {
  sheet: ImportSheetMapping
  own: SheetCells
  table: SheetTable
}

/** "Weights 2025", and neither "2025-26" nor the day of an export. */
const yearIn = (title = '') => (speaksOfDay(title) ? undefined : /(?<!\d)20\d\d(?!\d|\s*[-–/_.]\s*\d)/.exec(title)?.[0])

/** Counted from the last time that the dates came. They may go on after the upload. */
const YEARS_OFFERED = [0, 1, -1, -2, -3, -4]

/**
 * A table without the days on which nothing was measured. Many sheets have the days to come, with targets or formulas beside
 * them: these would take all others back a year.
 */
function livedDays({ sheet, table }: ReadSheet, order: DateOrder): SheetTable {
  const { date = -1 } = table.roles
  const measured = (sheet.columns ?? []).flatMap(({ column, target }) => (target ? columnAt(column) : []))
  const isMeasured = ({ cells }: SheetTable['rows'][number]) => measured.some((at) => /[1-9]/.test(textAt(cells, at)))
  if (!table.rows.some(isMeasured)) return table
  const rows = table.rows.map((row) =>
    isMeasured(row) || readDay(row.cells[date], order) ? row : { ...row, cells: row.cells.with(date, '') },
  )
  return { ...table, rows }
}

/**
 * A sheet with the years that its dates lack. Where no row says them, the coach is asked: until then it is the year
 * that fits best: days measured before the upload, on their weekdays, in the year that the title names.
 */
export function datedSheet(
  one: ReadSheet,
  order: DateOrder,
  answers: ImportAnswers,
  situation: Pick<Situation, 'uploadedOn'>,
): ReadSheet & { questions: ImportQuestion[] } {
  const { sheet, own, table } = one
  const { date } = table.roles
  if (date === undefined) return { ...one, questions: [] }
  // The week that still runs ends after the upload.
  const isWeekEnd = /week ending/i.test(table.headers[date] ?? '')
  const uploadedOn = isWeekEnd ? shiftIsoDate(situation.uploadedOn, 6) : situation.uploadedOn
  const named = yearIn(own.title) ?? yearIn(own.name) ?? ''
  const fitOf = ({ text, day }: { text: string; day: IsoDay }) =>
    [day <= uploadedOn, day.startsWith(named), isOnItsWeekday(writtenDay(text), day)].filter(Boolean).length

  const lived = livedDays(one, order)
  const all = YEARS_OFFERED.flatMap((shift) => {
    const until = uploadedOn.replace(/^\d+/, (year) => String(Number(year) + shift))
    const dated = withYears(lived, order, uploadedOn, until)
    const [first, last] = [dated.assumed[0], dated.assumed.at(-1)]
    if (!first || !last || first.day > uploadedOn) return []
    const year = last.day.slice(0, 4)
    // In other years than its own a 29 February tears the days apart.
    const fit = sumOf(dated.assumed.map(fitOf)) - (Number(year) - Number(first.day.slice(0, 4)))
    return { table: dated.table, until, year, fit, ends: [...new Set([first, last])] }
  })
  const readings = all.filter(({ year }, at) => all.findIndex((other) => other.year === year) === at)
  const [usual] = readings.toSorted((a, b) => b.fit - a.fit)
  const answer_key = `years.${sheet.sheet_index}`
  const chosen = readings.find(({ year }) => year === String(readAnswer(answers, answer_key))) ?? usual
  // The other days follow those whose year is settled.
  const settled = chosen?.table ?? withYears(lived, order, uploadedOn).table
  const rows = settled.rows.map((row, at) => (textAt(row.cells, date) ? row : table.rows[at]!))
  const dated = withYears({ ...table, rows }, order, shiftIsoDate(uploadedOn, 365), chosen?.until).table
  if (!usual || !chosen) return { ...one, table: dated, questions: [] }
  const question: ImportQuestion = {
    id: answer_key,
    title: `Which year do the dates of "${sheet.sheet_name}" end in?`,
    detail: 'They are written without a year.',
    kind: 'choice',
    options: readings.map(({ year }) => ({ value: year, label: year })).toSorted((a, b) => +b.value - +a.value),
    answer_key,
    default: usual.year,
    visible: true,
    items: chosen.ends.map(({ text, day }) => `${text} → ${formatDayMonthYear(day)}`),
  }
  return { ...one, table: dated, questions: [question] }
}

/** A January day that stands next to December of its own year: it still says the old one, or December the new one. */
export function oldYearIn(table: SheetTable, order: DateOrder): IsoDay | undefined {
  const names = namesOf(table)
  const days = table.rows.map(({ cells }) => readDay(cells[table.roles.date ?? -1], order) ?? '')
  return days.find((day, at) => {
    const december = day.replace(/-01-\d\d$/, '-12-')
    return (
      december !== day && [at - 1, at + 1].some((to) => names?.[to] === names?.[at] && days[to]?.startsWith(december))
    )
  })
}
