import { inferColumnType, splitLabelUnit } from '@/lib/import/dailyLogColumns'
import type { ImportTarget } from '@/lib/import/jobs/records'
import type { SheetTable } from './tables'
import { readDay, readMonthDay, usualOrderOf } from './values'

/** What a coach says about the file, and the kind of sheet that it speaks for. */
const HINTS: Record<string, ImportTarget> = {
  'daily log of one client': 'metric_entries',
  'training program': 'workout_program',
  'nutrition plan': 'nutrition_plan',
  'my own food table': 'food_database',
  'check-in questionnaire': 'checkin_form',
  'supplement protocol': 'supplement_plan',
  'list of many clients': 'clients',
}

const SAMPLE_ROWS = 30

/** Whether a column holds days. */
function holdsDays({ rows }: SheetTable, column: number | undefined): boolean {
  if (column === undefined) return false
  const cells = rows.slice(0, SAMPLE_ROWS).flatMap(({ cells }) => cells[column] ?? [])
  const order = usualOrderOf(cells)
  const days = cells.filter((cell) => readDay(cell, order) ?? readMonthDay(cell, order))
  return days.length > 0 && days.length * 2 >= cells.length
}

/** A day that belongs to the person, not to a measurement. */
const MEMBER_SINCE = /start|join|since|sign.?up|regist|έναρξη|εναρξη|εγγραφ|inicio|alta/i

const isQuestion = (header: string) => /[?;;]\s*$/.test(header) || header.split(/\s+/).length >= 5

/** How well each kind fits a sheet, from its headers and values. The coach's words break ties. */
export function kindOf(table: SheetTable, contains: string[], told?: ImportTarget | null): ImportTarget | null {
  const { roles, headers, rows } = table
  const has = (...names: (keyof typeof roles)[]) => names.filter((name) => roles[name] !== undefined).length
  const dated = holdsDays(table, roles.date)
  const isDiary = dated && !MEMBER_SINCE.test(headers[roles.date!]!)
  const macros = has('calories', 'protein', 'carbs', 'fats')
  const others = headers.flatMap((header, column) =>
    header && column !== roles.date && column !== roles.client ? [column] : [],
  )
  const types = others.map((column) => inferColumnType(rows.slice(0, SAMPLE_ROWS).map(({ cells }) => cells[column])))
  const numbers = types.filter((type) => type === 'number' || type === 'scale').length
  const questions = others.filter((column) => isQuestion(splitLabelUnit(headers[column]!).label)).length

  const scores: Record<ImportTarget, number> = {
    workout_program: has('exercise') && has('sets', 'reps') ? 6 + has('sets', 'reps', 'rir', 'rest') : 0,
    nutrition_plan: has('meal') && has('food') ? 7 + has('quantity') : 0,
    supplement_plan: has('dose') && has('supplement', 'client', 'food') ? 5 + has('supplement', 'timing') : 0,
    food_database: macros >= 2 && !dated && !has('meal') && has('food', 'client') ? 3 + macros : 0,
    checkin_form: dated && questions >= 2 ? 3 + questions : 0,
    metric_entries: dated && numbers > 0 ? 4 : 0,
    clients: has('client') && !isDiary && has('email', 'phone', 'gender', 'birth', 'height') ? 5 : 0,
  }
  for (const hint of contains) {
    const kind = HINTS[hint]
    if (kind && scores[kind] > 0) scores[kind] += 2
  }
  // Whoever says so, a sheet without exercises is no program.
  if (told && scores[told] > 0) return told
  const [best] = (Object.entries(scores) as [ImportTarget, number][]).sort(([, a], [, b]) => b - a)
  return best && best[1] > 0 ? best[0] : null
}

export const UNKNOWN_SHEET =
  'No table that can be read: looked for a date with measurements, names with e-mail or phone, exercises with sets, meals with foods, doses, or foods with macros.'
