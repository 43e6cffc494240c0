/*
 * Decides whether day, month or year comes first in a file's dates, and builds the question that
 * lets a coach overrule it. `fileOrder` weighs all tables together; `ownOrder` then takes that
 * order and looks for a single table that contradicts it. In both, a valid answer wins over what
 * was found.
 */
import { groupBy } from '@/lib/base/objects'
import type { ImportAnswers, ImportQuestion, ImportSheetMapping } from '@/lib/import/jobs/records'
import { DATE_ORDERS, type DateOrder, isDay, type OrderFound, orderOfDates } from './analysis/dates'
import { namesOf, SAMPLE_ROWS, type SheetTable } from './analysis/tables'
import type { Situation } from './situation'

const KEY = 'date_order'

const LABELS: Record<DateOrder, string> = {
  dmy: 'The day (31/12)',
  mdy: 'The month (12/31)',
  ymd: 'The year (26/12/31)',
}

/** The order of one table, where its days speak against that of the other sheets: "12/14/2026", or three days in a row. */
export function ownOrder(
  { sheet, table }: { sheet: ImportSheetMapping; table: SheetTable },
  order: DateOrder,
  answers: ImportAnswers,
  { uploadedOn }: Pick<Situation, 'uploadedOn'>,
): { order: DateOrder; questions: ImportQuestion[] } {
  // Without a date column the index is -1, which yields undefined instead of a cell.
  const days = table.rows.map(({ cells }) => cells[table.roles.date ?? -1]).filter((cell) => isDay(cell))
  const found = orderOfDates([days], uploadedOn, order)
  // A table that agrees with the given order, or settles nothing, adds no question.
  if (!found || found.order === order) return { order, questions: [] }
  // The sheet's index keeps the keys apart: sheet 2 asks under "date_order_2", the whole file
  // under "date_order".
  const answer_key = `${KEY}_${sheet.sheet_index}`
  const question = orderQuestion(answer_key, `What comes first in the dates of "${sheet.sheet_name}"?`, found)
  return { order: answered(answers[answer_key], found.order), questions: [question] }
}

/**
 * An answer that is not one of the known orders counts as none.
 */
const answered = (answer: unknown, usual: DateOrder) => DATE_ORDERS.find((order) => order === answer) ?? usual

/**
 * Day first and month first are both offered in every case, and the set removes repeats. With no
 * other possible order the question is built but not visible.
 */
const orderQuestion = (id: string, title: string, { order, others }: OrderFound): ImportQuestion => ({
  id,
  title,
  detail: others.length > 0 ? 'The dates can be read both ways.' : 'The dates settle it.',
  kind: 'choice',
  options: [...new Set<DateOrder>(['dmy', 'mdy', order, ...others])].map((value) => ({ value, label: LABELS[value] })),
  answer_key: id,
  default: order,
  visible: others.length > 0,
})

/** Whoever weighs in pounds, and not in stone, puts the month first. */
function isAmerican(tables: SheetTable[]) {
  const texts = tables.flatMap(({ headers, rows }) => [
    headers,
    ...rows.slice(0, SAMPLE_ROWS).map(({ cells }) => cells),
  ])
  const said = texts.flat().join('\n')
  // The lookarounds demand that no letter touches the unit: "180lbs" counts, the "st" in "first"
  // doesn't. One mention of kilograms or stone in any table is enough for a no.
  return /(?<!\p{L})(?:lbs?|pounds)(?!\p{L})/iu.test(said) && !/(?<!\p{L})(?:st|stones?|kgs?)(?!\p{L})/iu.test(said)
}

/** In which order a file writes its dates, and the question where they can be read in several ways. */
export function fileOrder(
  tables: SheetTable[],
  answers: ImportAnswers,
  { uploadedOn }: Pick<Situation, 'uploadedOn'>,
): { order: DateOrder; questions: ImportQuestion[] } {
  const series = tables.flatMap((table) => {
    const { rows, roles } = table
    const names = namesOf(table)
    const days = rows.map(({ cells }, at) => ({ name: names?.[at], cell: cells[roles.date ?? -1] }))
    // Days are grouped by person, so that each series follows one person's rows even where several
    // people alternate. Without names all rows form one series.
    const ofPeople = [...groupBy(days, ({ name }) => name).values()].map((own) => own.map(({ cell }) => cell))
    // Each birthday is a series of its own, because its neighbours in the list say nothing about
    // its order.
    return [...ofPeople, ...rows.map(({ cells }) => [cells[roles.birth ?? -1]])]
  })
  // Pounds only set the order to presume; the dates themselves are still examined.
  const found = orderOfDates(series, uploadedOn, isAmerican(tables) ? 'mdy' : 'dmy')
  if (!found) return { order: 'dmy', questions: [] }
  return {
    order: answered(answers[KEY], found.order),
    questions: [orderQuestion(KEY, 'What comes first in the dates?', found)],
  }
}
