import { plainWords, WEEKDAYS } from '@/data/import/headings'
import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { readAnswer } from '@/lib/import/jobs/answers'
import type { ImportAnswers, ImportQuestion, ImportSheetMapping } from '@/lib/import/jobs/records'
import type { DateOrder } from './analysis/dates'
import type { SheetCells, SheetTable } from './analysis/tables'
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

/** A sheet with the years that its dates lack, and the question whether those that the file leaves open are right. */
export function datedSheet(
  one: ReadSheet,
  order: DateOrder,
  answers: ImportAnswers,
  { uploadedOn }: Pick<Situation, 'uploadedOn'>,
): ReadSheet & { questions: ImportQuestion[] } {
  const { sheet, own, table } = one
  const upToNow = withYears(table, order, uploadedOn)
  const newest = upToNow.assumed.at(-1)?.day
  if (!newest) return { ...one, table: upToNow.table, questions: [] }

  const latest = Number(newest.slice(0, 4))
  const years = Array.from({ length: YEARS_OFFERED }, (_, back) => String(latest - back))
  const named = [own.title, own.name].map((text) => NAMED_YEAR.exec(text ?? '')?.[0] ?? '')
  const endOf = (year: string) => (`${year}-12-31` < uploadedOn ? `${year}-12-31` : uploadedOn)
  const daysUpTo = (year: string) => withYears(table, order, uploadedOn, endOf(year)).assumed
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
  const dated = withYears(table, order, uploadedOn, endOf(years.includes(answer) ? answer : usual))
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
  return { ...one, table: dated.table, questions: [question] }
}
