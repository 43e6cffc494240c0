import { groupBy } from '@/lib/base/objects'
import type { ImportAnswers, ImportQuestion } from '@/lib/import/jobs/records'
import { DATE_ORDERS, type DateOrder, isDay, orderOfDates, readDay } from './analysis/dates'
import { namesOf, type SheetTable } from './analysis/tables'
import type { Situation } from './situation'

const KEY = 'date_order'

const LABELS: Record<DateOrder, string> = {
  dmy: 'The day (31/12)',
  mdy: 'The month (12/31)',
  ymd: 'The year (26/12/31)',
}

/** The order of one table: "12/14/2026" stands against the order of the other sheets. */
export function ownOrder({ rows, roles }: SheetTable, order: DateOrder): DateOrder {
  const days = rows.map(({ cells }) => cells[roles.date ?? -1]).filter((cell) => isDay(cell))
  const isRead = (one: DateOrder) => days.every((cell) => readDay(cell, one))
  return isRead(order) ? order : (DATE_ORDERS.find(isRead) ?? order)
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
    const days = rows.map(({ cells }, at) => ({ name: names?.[at] ?? '', cell: cells[roles.date ?? -1] }))
    const ofPeople = [...groupBy(days, ({ name }) => name).values()].map((own) => own.map(({ cell }) => cell))
    return [...ofPeople, ...rows.map(({ cells }) => [cells[roles.birth ?? -1]])]
  })
  const found = orderOfDates(series, uploadedOn)
  if (!found) return { order: 'dmy', questions: [] }
  const question: ImportQuestion = {
    id: KEY,
    title: 'What comes first in the dates?',
    detail:
      found.others.length > 0 ? 'The dates of this file can be read both ways.' : 'The dates of this file settle it.',
    kind: 'choice',
    options: [...new Set<DateOrder>(['dmy', 'mdy', found.order, ...found.others])].map((value) => ({
      value,
      label: LABELS[value],
    })),
    answer_key: KEY,
    default: found.order,
    visible: found.others.length > 0,
  }
  const answer = String(answers[KEY] ?? found.order)
  return { order: answer in LABELS ? (answer as DateOrder) : found.order, questions: [question] }
}
