import { roundTo } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import type { Cell } from '@/lib/import/cells'
import { readAnswer } from '@/lib/import/jobs/answers'
import type {
  ImportAnswers,
  ImportColumnMapping,
  ImportPreview,
  ImportQuestion,
  ImportSheetMapping,
  SheetSample,
} from '@/lib/import/jobs/records'
import type { KnownMetric } from './analysis/metrics'
import { columnAt, mealColumn, type SheetTable, textAt } from './analysis/tables'
import { type DateOrder, decimalMarkOf, readDay, readValue, unitToken } from './analysis/values'
import type { Situation } from './situation'
import type { Steps } from './steps'

/** Where an entry holds the value of a side. */
const SIDE_FIELDS: Record<string, 'value' | 'left_value' | 'right_value'> = { left: 'left_value', right: 'right_value' }

/** One value of a metric, on its way to a client who is still only a name. */
export interface EntryPlan {
  label: string
  metric_key: string
  day: string
  value: number | null
  left_value: number | null
  right_value: number | null
  text_value: string | null
  unit: string | null
}

export interface TableOutcome {
  entries: EntryPlan[]
  rows: { label: string }[]
  stats: NonNullable<ImportPreview['stats']>[number]
  sample: SheetSample
  column_issues: NonNullable<ImportPreview['column_issues']>
  issues: NonNullable<ImportPreview['issues']>
  questions: ImportQuestion[]
}

/** Cells that were calculated have fifteen decimals. */
const shortened = (text: string) => text.replace(/^(-?\d+\.\d\d)\d{2,}$/, '$1')

/** Units of what adds up over a day. */
const AMOUNTS = new Set(['kcal', 'kj', 'g', 'mg', 'µg', 'mcg', 'ml', 'l', 'steps', 'km'])

const SAMPLE_ROWS = 5
const MOST_SAMPLES = 3
const ROWS_IN_A_STEP = 500
const LEFT_OUT = '·'
/** A dash says that there is no value. */
const NOTHING = /^[-–—]+$/

/** What words of a rated column usually stand for, out of ten. */
const WORD_VALUES: [words: RegExp, value: number][] = [
  [/^(excellent|amazing|great|perfect|τέλεια|άριστα|excelente|genial)/i, 9],
  [/^(very good|πολύ καλά|muy bien)/i, 8],
  [/^(good|fine|well|καλά|καλή|bien|buen)/i, 7],
  [/^(ok|okay|average|medium|so.?so|μέτρια|έτσι κι έτσι|regular|normal)/i, 5],
  [/^(low|poor|bad|tired|άσχημα|κακή|mal)/i, 3],
  [/^(very bad|terrible|awful|χάλια|fatal|muy mal)/i, 1],
]
const valueOfWord = (word: string) => WORD_VALUES.find(([words]) => words.test(word))?.[1] ?? 5

interface ReadColumn {
  column: ImportColumnMapping
  at: number
  metric: KnownMetric
  unit: string | null
  scale: Record<string, number>
}

const answerKey = (kind: string, sheet: ImportSheetMapping, column: ImportColumnMapping) =>
  `${kind}.${sheet.sheet_index}-${column.column}`

function readColumns(sheet: ImportSheetMapping, table: SheetTable, answers: ImportAnswers, situation: Situation) {
  const questions: ImportQuestion[] = []
  const columns = (sheet.columns ?? []).flatMap((column): ReadColumn[] => {
    if (!column.target) return []
    const made = column.new_metric?.key === column.target ? column.new_metric : null
    const metric = situation.metricByKey.get(column.target) ?? (made && asMetric(made))
    if (!metric) return []
    const at = columnAt(column.column)
    const name = column.header || `Column ${column.column}`

    let unit = column.unit ?? null
    if (column.unit_source === 'inferred' && unit && metric.unit && unit !== metric.unit) {
      const key = answerKey('units', sheet, column)
      questions.push({
        id: key,
        title: `Which unit is "${name}" in?`,
        detail: `The file doesn't say. The values look like ${unit}.`,
        kind: 'choice',
        options: [unit, metric.unit].map((value) => ({ value, label: value })),
        answer_key: key,
        default: unit,
        visible: true,
      })
      unit = String(readAnswer(answers, key) ?? unit)
    }

    const scale = scaleOf(
      sheet,
      column,
      metric,
      table.rows.map(({ cells }) => cells[at]),
      answers,
      questions,
    )
    return [{ column, at, metric, unit, scale }]
  })
  return { columns, questions }
}

const asMetric = ({ key, name, input_type, unit }: NonNullable<ImportColumnMapping['new_metric']>): KnownMetric => ({
  key,
  name,
  input_type,
  unit: unit || null,
  category: 'custom',
  is_bilateral: false,
  min_value: null,
  max_value: null,
})

const RATED = /^(scale|stars|select)/

/** Words in a rated column, with the numbers that they stand for. */
function scaleOf(
  sheet: ImportSheetMapping,
  column: ImportColumnMapping,
  metric: KnownMetric,
  cells: (Cell | undefined)[],
  answers: ImportAnswers,
  questions: ImportQuestion[],
): Record<string, number> {
  if (!RATED.test(metric.input_type)) return {}
  const counts = new Map<string, number>()
  for (const cell of cells) {
    const text = String(cell ?? '').trim()
    if (text !== '' && !/^[\d.,]+/.test(text)) counts.set(text, (counts.get(text) ?? 0) + 1)
  }
  if (counts.size === 0 || counts.size > 20) return {}
  const most = metric.max_value ?? 10
  const usual = Object.fromEntries(
    [...counts.keys()].map((word) => [word, Math.max(1, Math.round((valueOfWord(word) * most) / 10))]),
  )
  const key = answerKey('scales', sheet, column)
  questions.push({
    id: key,
    title: `What do the words in "${column.header || column.column}" stand for?`,
    detail: `${metric.name} is a number from 1 to ${most}.`,
    kind: 'scale',
    answer_key: key,
    default: usual,
    visible: true,
    items: [...counts].map(([word, count]) => `${word} → ${usual[word]} in ${pluralize(count, 'answer')}`),
  })
  return { ...usual, ...(readAnswer(answers, key) as Record<string, number> | undefined) }
}

/** The values of a table, by the labels of whom its rows belong to; a row without one is nobody's. */
export function* readMeasurements(
  sheet: ImportSheetMapping,
  table: SheetTable,
  { order, answers, labels }: { order: DateOrder; answers: ImportAnswers; labels: string[] },
  situation: Situation,
): Steps<TableOutcome> {
  const { columns, questions } = readColumns(sheet, table, answers, situation)
  const mark = decimalMarkOf(table.rows.flatMap(({ cells }) => columns.map(({ at }) => cells[at])))
  const entries = new Map<string, EntryPlan>()
  const hasMeals = mealColumn(table) !== undefined
  const unsure = new Set<string>()
  const sampledDays = new Map<string, Record<string, string>>()
  const rows: TableOutcome['rows'] = []
  const issues: TableOutcome['issues'] = []
  const problems = new Map<string, TableOutcome['column_issues'][number]>()
  const skipped: Record<string, number> = {}
  const sampled: NonNullable<SheetSample['rows']> = []
  const skip = (reason: string, number: number, problem: string) => {
    skipped[reason] = (skipped[reason] ?? 0) + 1
    if (issues.length < 50) issues.push({ row: number, problem })
  }
  const complain = ({ column }: ReadColumn, problem: string, text: string) => {
    const key = `${column.column} ${problem}`
    const known = problems.get(key) ?? { column: column.column, problem, count: 0, samples: [] }
    known.count += 1
    if (known.samples!.length < MOST_SAMPLES && !known.samples!.includes(text)) known.samples!.push(text)
    problems.set(key, known)
  }

  const leaveOut = (key: string, column: ReadColumn, problem: string, day: string) => {
    if (!unsure.has(key)) complain(column, problem, day)
    unsure.add(key)
  }

  for (const [at, { cells, number }] of table.rows.entries()) {
    if (at % ROWS_IN_A_STEP === ROWS_IN_A_STEP - 1) yield
    const written = textAt(cells, table.roles.date)
    const day = readDay(cells[table.roles.date ?? -1], order)
    if (!day) {
      skip('without a readable date', number, written ? `"${written}" is no date` : 'no date')
      continue
    }
    if (day > situation.today) {
      skip('in the future', number, `${day} is in the future`)
      continue
    }
    const label = labels[at]
    if (!label) {
      skip('without a name', number, 'no name')
      continue
    }
    // Meals show as the day that they make.
    const place = `${label}\n${day}`
    const sameDay = hasMeals ? sampledDays.get(place) : undefined
    const values = sameDay ?? (sampled.length < SAMPLE_ROWS ? {} : null)
    let isUsed = false
    for (const one of columns) {
      const text = textAt(cells, one.at)
      if (text === '' || NOTHING.test(text)) continue
      const value = readValue(cells[one.at], one.metric, one.unit, one.scale, mark)
      const problem = value === null ? 'no number' : outOfRange(value, one.metric)
      if (values) values[one.column.column] = problem ? LEFT_OUT : shortened(text)
      const key = `${place}\n${one.metric.key}`
      const isAmount = AMOUNTS.has(unitToken(one.metric.unit))
      if (problem) {
        complain(one, problem, text)
        if (isAmount && hasMeals) leaveOut(key, one, 'a day of which one part can’t be read', day)
        continue
      }
      const field = SIDE_FIELDS[one.column.side ?? ''] ?? 'value'
      const entry = entries.get(key) ?? blank(label, one.metric, day)
      const before = entry[field]
      if (before !== null && isAmount && hasMeals) {
        entry[field] = roundTo(before + value!, 3)
        if (values) values[one.column.column] = String(entry[field])
      } else if (before !== null && before !== value) {
        // Of two weights the first is one. Of two amounts neither is that of the day.
        if (isAmount || hasMeals)
          leaveOut(key, one, 'a day with several values, and nothing says that they add up', day)
        else complain(one, 'a second value for one day', text)
        if (values) values[one.column.column] = LEFT_OUT
        continue
      } else entry[field] = value
      entries.set(key, entry)
      isUsed = true
    }
    if (isUsed) rows.push({ label })
    else skip('without a value', number, 'no value that can be imported')
    if (isUsed && values && !sameDay) {
      sampled.push({ row: number, date: day, values })
      sampledDays.set(place, values)
    }
  }

  for (const key of unsure) entries.delete(key)

  return {
    entries: [...entries.values()],
    rows,
    questions,
    issues,
    column_issues: [...problems.values()],
    stats: {
      sheet_index: sheet.sheet_index,
      rows_used: rows.length,
      rows_skipped: table.rows.length - rows.length,
      skipped_by_reason: skipped,
    },
    sample: {
      sheet_index: sheet.sheet_index,
      columns: columns.map(({ column, metric, unit }) => ({
        column: column.column,
        header: column.header,
        metric: metric.name,
        unit,
        unit_source: column.unit_source,
      })),
      rows: sampled,
    },
  }
}

const blank = (label: string, metric: KnownMetric, day: string): EntryPlan => ({
  label,
  metric_key: metric.key,
  day,
  value: null,
  left_value: null,
  right_value: null,
  text_value: null,
  unit: metric.unit,
})

/** Where a built-in metric has no range, no person has more. */
const MOST: Record<string, number> = { kg: 500, cm: 300, '%': 100, hours: 24, bpm: 300 }

function outOfRange(value: number, { key, unit, min_value: min, ...metric }: KnownMetric): string | null {
  const max = metric.max_value ?? (key.startsWith('sys-') ? (MOST[unit ?? ''] ?? null) : null)
  if (value < 0 && (min === null || min >= 0)) return 'below zero'
  if ((min !== null && value < min) || (max !== null && value > max))
    return `outside ${min ?? 0} to ${max ?? 'any number'}`
  return Math.abs(value) > 1_000_000 ? 'too large' : null
}
