import { plainWords, UNIT_NAMES } from '@/data/import/headings'
import { newId } from '@/lib/base/ids'
import { newYesNoOptions } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { leadingNumber } from '@/lib/import/cells'
import { inferColumnType, splitLabelUnit } from '@/lib/import/dailyLogColumns'
import { type DateOrder, readDay } from './dates'
import { scaleIn } from './headings'
import { type SheetCells, type SheetTable, textAt } from './tables'
import { isYes } from './values'

/** "10 pull ups, first time!" and "+49 171 5550101" are answers in words. */
const isBareNumber = (answer: string) => {
  const [, unit = ''] = /^-?(?!0\d)\d{1,7}(?:[.,]\d{1,3})?(?:\s?(\p{L}+|%))?$/u.exec(answer) ?? ['', null]
  return unit !== null && (unit === '' || UNIT_NAMES.has(plainWords(unit)))
}

/** "How many workouts did you do?" asks for no rating. */
const COUNTS =
  /how (?:many|much|often|long)|number of|hours|days|times|πόσ[αεο]|ώρες|cuánt|horas|wie ?(?:viel|oft|lange)|anzahl|stunden/i

export interface FormReading {
  name: string
  fields: FormField[]
  submissions: { label: string; day: string; answers: Record<string, unknown> }[]
}

/** A questionnaire with its questions as headers, and a row for each time it was answered. `labels` say by whom. */
export function readQuestionnaire(
  sheet: SheetCells,
  table: SheetTable,
  order: DateOrder,
  labels?: string[],
): FormReading {
  const { headers, rows, roles } = table
  const asked = headers.flatMap((header, column) => {
    if (!header || [roles.date, roles.client, roles.surname, roles.email].includes(column)) return []
    const { label, unit } = splitLabelUnit(header)
    const answers = rows.map(({ cells }) => textAt(cells, column)).filter(Boolean)
    const found = inferColumnType(answers)
    const isCounted = found === 'scale' && (unit !== null || COUNTS.test(header)) && !scaleIn(header)
    const type = found === 'boolean' || answers.every(isBareNumber) ? (isCounted ? 'number' : found) : 'text'
    return [{ column, type, field: fieldOf(label, type, unit, scaleIn(header)) }]
  })
  const submissions = rows.flatMap(({ cells }, at) => {
    const day = readDay(cells[roles.date ?? -1], order)
    const label = labels?.[at]
    if (!day || label === '') return []
    const answers = asked.flatMap(({ column, type, field }) => {
      const text = textAt(cells, column)
      if (text === '') return []
      if (type === 'boolean') return [[field.id, isYes(text) ? 'yes' : 'no'] as const]
      return [[field.id, type === 'text' ? text : (leadingNumber(cells[column]) ?? text)] as const]
    })
    return answers.length > 0 ? [{ label: label ?? '', day, answers: Object.fromEntries(answers) }] : []
  })
  return { name: sheet.name, fields: asked.map(({ field }) => field), submissions }
}

function fieldOf(
  label: string,
  type: ReturnType<typeof inferColumnType>,
  unit: string | null,
  validation = { min: 1, max: 10 },
): FormField {
  const field = { id: newId(), label, ...(unit && { unit }) }
  if (type === 'boolean') return { ...field, type: 'radio', options: newYesNoOptions() }
  if (type === 'scale') return { ...field, type: 'scale', validation }
  return { ...field, type: type === 'number' ? 'number' : 'textarea' }
}
