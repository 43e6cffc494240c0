import { pluralize } from '@/lib/base/text'
import { setsSchemeTotal } from '@/lib/workout/setsScheme'
import type { CellOverrides } from '../records'
import type { EditableRow, FieldKey, ProgressionField } from './rows'
import { effectiveValue } from './values'

const AMOUNT = '\\d+(?:[.,]\\d+)?'
const REST = new RegExp(`^${AMOUNT}(?:\\s*[-–]\\s*${AMOUNT})?\\s*(?:sec|min)?$`, 'i')

/** What is wrong with a typed value; nothing for an empty one, which means the workout's own. */
export function validateProgressionValue(field: ProgressionField, text: string): string | null {
  const typed = text.trim()
  if (!typed) return null
  if (field.range) {
    const { min, max } = field.range
    if (!/^\d+$/.test(typed)) return 'Whole number only'
    if (Number(typed) < min || Number(typed) > max) return `From ${min} to ${max}`
  }
  if (field.isNumberOnly && !REST.test(typed)) return 'A number of sec or min'
  return null
}

const fieldOf = (row: EditableRow, key: FieldKey) => row.fields.find((field) => field.key === key)

/** A warning when the repetitions describe another number of sets than the row has. */
export function setsSchemeMismatch(row: EditableRow, cell: CellOverrides | undefined): string | null {
  const [sets, reps] = [fieldOf(row, 'sets'), fieldOf(row, 'metric1')]
  if (!sets || reps?.metricType !== 'reps') return null
  const count = Number(effectiveValue(cell, sets))
  const total = setsSchemeTotal(effectiveValue(cell, reps))
  if (!count || total === null || total === count) return null
  return `The reps describe ${pluralize(total, 'set')}, Sets is ${count}. Change one of them.`
}
