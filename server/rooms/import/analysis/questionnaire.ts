import { ASKS_HOW_MANY, OF_COACH, plainWords, UNIT_NAMES } from '@/data/import/headings'
import { newId } from '@/lib/base/ids'
import { newYesNoOptions } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { leadingNumber } from '@/lib/import/cells'
import { inferColumnType, ratedOutOf, splitLabelUnit } from '@/lib/import/dailyLogColumns'
import { type DateOrder, readDay } from './dates'
import { isHeadingOf, isMetricName, scaleIn } from './headings'
import { daysIn, type SheetTable, textAt } from './tables'
import { isYes, minutesOf } from './values'

/** The unit of answers that are numbers. "10 pull ups, first time!", "+49 171 5550101", "8k" and "8.000" are kept as written: null. */
function unitOf(answers: string[], unit: string | null): string | null {
  const units = answers.map((answer) => {
    const [, said] = /^-?(?!0\d)\d{1,7}(?:[.,]\d{1,2})?(?:\s?(\p{L}+|%))?$/u.exec(answer) ?? ['', 'k']
    return said && (UNIT_NAMES.get(plainWords(said)) ?? 'k')
  })
  const [one = '', ...others] = new Set([unit && UNIT_NAMES.get(plainWords(unit)), ...units].filter(Boolean))
  return one === 'k' || others.length > 0 ? null : one
}

export interface FormReading {
  fields: FormField[]
  /** Where its questions stand. */
  columns: number[]
  submissions: { label: string; day: string; answers: Record<string, unknown> }[]
}

/**
 * A questionnaire with its questions as headers, and a row for each time it was answered. It may take several tables.
 * `labels` say by whom.
 */
export function readQuestionnaire(
  tables: { table: SheetTable; order: DateOrder; labels?: string[] }[],
  leftOut: number[] = [],
): FormReading {
  const { headers, roles } = tables[0]!.table
  const answered = tables.flatMap(({ table, order, labels }) =>
    table.rows.flatMap((row, at) => {
      const written = textAt(row.cells, table.roles.date)
      const day = readDay(written, order)
      const label = labels ? labels[at] : 'somebody'
      return day && label ? { ...row, label, day, sent: Date.parse(day) + 60_000 * (minutesOf(written) ?? 0) } : []
    }),
  )
  const rows = answered.toSorted((a, b) => a.sent - b.sent)
  const whose = [roles.date, roles.client, roles.surname, roles.email, roles.number]
  const asked = headers.flatMap((header, column) => {
    // An empty column has no role. "How was your week?" is more than the number of one.
    if (!header || whose.includes(column) || isHeadingOf(header, ['date', 'client', 'email', 'week'])) return []
    if (OF_COACH.test(header) || leftOut.includes(column)) return []
    const { label, unit } = splitLabelUnit(header)
    // "8/10" became a day.
    if (isMetricName(label) && daysIn(rows, column).length > 0) return []
    const answers = rows.map(({ cells }) => textAt(cells, column)).filter(Boolean)
    const rated = ratedOutOf(answers)
    const found = inferColumnType(answers)
    const isCounted = found === 'scale' && (unit !== null || ASKS_HOW_MANY.test(header)) && !scaleIn(header)
    const own = unitOf(answers, unit)
    const type = rated ? 'scale' : found === 'boolean' || own !== null ? (isCounted ? 'number' : found) : 'text'
    return [{ column, type, field: fieldOf(label, type, unit ?? own, rated ?? scaleIn(header)) }]
  })
  const submissions: FormReading['submissions'] = []
  const last = new Map<string, Record<string, unknown>>()
  for (const { cells, day, label } of rows) {
    const given = asked.flatMap(({ column, type, field }) => {
      const text = textAt(cells, column)
      if (text === '') return []
      if (type === 'boolean') return [[field.id, isYes(text) ? 'yes' : 'no'] as const]
      return [[field.id, type === 'text' ? text : (leadingNumber(cells[column]) ?? text)] as const]
    })
    if (given.length === 0) continue
    const answers = Object.fromEntries(given)
    const before = last.get(`${label}\n${day}`)
    // Each answer may have a row.
    if (before && given.every(([id]) => !(id in before))) Object.assign(before, answers)
    else {
      submissions.push({ label, day, answers })
      last.set(`${label}\n${day}`, answers)
    }
  }
  return { fields: asked.map(({ field }) => field), columns: asked.map(({ column }) => column), submissions }
}

function fieldOf(
  label: string,
  type: ReturnType<typeof inferColumnType>,
  unit: string | null,
  validation = { min: 1, max: 10 },
): FormField {
  const isUnit = type === 'number' && UNIT_NAMES.has(plainWords(unit ?? ''))
  // A scale shows itself from where to where it goes: "1-5" would stay when it gets another one.
  const isSaid = type === 'scale' && !/\p{L}/u.test(unit ?? '')
  const field = { id: newId(), label, ...(unit && !isSaid && { [isUnit ? 'unit' : 'helperText']: unit }) }
  if (type === 'boolean') return { ...field, type: 'radio', options: newYesNoOptions() }
  return type === 'scale' ? { ...field, type, validation } : { ...field, type: type === 'number' ? type : 'textarea' }
}
