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
  const [named = ''] = NAMED_YEAR.exec(own.name) ?? []
  const usual = years.includes(named) ? named : years[0]!
  const answer_key = `years.${sheet.sheet_index}`
  const answer = String(readAnswer(answers, answer_key) ?? '')
  const endOfYear = `${years.includes(answer) ? answer : usual}-12-31`
  const dated = withYears(table, order, uploadedOn, endOfYear < uploadedOn ? endOfYear : uploadedOn)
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
