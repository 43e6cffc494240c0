/*
 * Turns a client's questions and habits into the columns of the Daily Data table, and adds those
 * of the cycle, the food log and the training log. buildDailyDataColumns sorts the stored
 * questions and habits, maps them to columns, drops repeated keys and inserts the cycle before it
 * appends the log columns. Last, the organisation's metrics give the columns their ranges and,
 * where inverted, their direction. Order matters throughout, because the first column with a key
 * wins. The functions keep no state and copy what they change, so the stored records stay as they
 * were.
 */
import { CYCLE_COLUMNS, LOG_COLUMNS, NUTRITION_AUTO_COLUMNS, postWorkoutColumns } from './builtInColumns'
import { type ColumnGroupKey, columnGroupOf, displayUnit, SHORT_COLUMN_LABELS, shortColumnLabel } from './columnLabels'
import { type ColumnGoal, type DailyDataColumn, PLAIN, SOURCE_TEXTS } from './columnRecords'
import { DAILY_NOTE_KEY, DIASTOLIC_KEY, questionKeyOf, SYSTOLIC_KEY } from './dailyLogQuestions'
import type { DailyLogField, Habit } from './dailyLogRecords'
import { metricDirection } from './directions'
import { catalogEntryOf, normalizeInputType } from './metricCatalog'
import type { OrgMetric } from './orgMetrics'
import type { ScaleRanges } from './tones'
import { inUnit } from './units'

export * from './columnLabels'
export { DAILY_NOTE_KEY } from './dailyLogQuestions'
export * from './directions'
export * from './units'

/** The target that was set with a question. */
export function fieldGoal({
  goal_value,
  goal_operator,
  goal_max_value,
}: Pick<DailyLogField, 'goal_value' | 'goal_operator' | 'goal_max_value'>): ColumnGoal | undefined {
  const value = finiteNumber(goal_value)
  if (value === undefined) return undefined
  // A goal without an operator means "at least".
  if (goal_operator !== 'range') return { op: goal_operator ?? 'gte', value }
  const max = finiteNumber(goal_max_value)
  // A range needs both ends: with 5 and no maximum it becomes "at least 5".
  return max === undefined ? { op: 'gte', value } : { op: 'range', value, max }
}

/** Older logs hold numbers as texts. */
function finiteNumber(value: unknown): number | undefined {
  // Number(null) and Number('') are both 0, so without this line a missing goal would turn into a
  // target of 0.
  if (value === null || value === undefined || value === '') return undefined
  // "8000" gives 8000, while "many" gives NaN and so no goal.
  return Number.isFinite(Number(value)) ? Number(value) : undefined
}

/** Amounts of which a tenth matters. */
const hasTenths = (unit: string | null | undefined) => ['kg', 'L', 'h'].includes(displayUnit(unit) ?? '')

/** These figures also come from the food log, which has columns of its own. */
const FOOD_QUESTIONS: string[] = NUTRITION_AUTO_COLUMNS.map((column) => column.metricKey)

/** The column of one stored question; blood pressure has two. */
export function columnsOfField(field: DailyLogField): DailyDataColumn[] {
  const { key, config, category } = field
  const label = field.label || key
  // Older logs ask for the two pressures one by one.
  const isPressure = questionKeyOf(key) !== key
  // Looked up by the joint key, so that a single stored pressure finds the entry of the blood
  // pressure question.
  const entry = catalogEntryOf(questionKeyOf(key))
  // A question that is in no catalog, has no category and lacks the custom- prefix keeps the
  // source "form", though its custom flag is still true.
  const isOwn = !entry && (key.startsWith('custom-') || Boolean(category))
  const source = isOwn ? 'custom' : 'form'
  // The common base. The cases below spread it first and then override, so a property they don't
  // name keeps the value given here, such as metricKey null from PLAIN.
  const column: DailyDataColumn = {
    ...PLAIN,
    key,
    label,
    shortLabel: shortColumnLabel(key, label),
    group: entry ? entry.category : columnGroupOf(category, 'mine'),
    kind: 'number',
    source,
    sourceText: SOURCE_TEXTS[source],
    direction: metricDirection(key),
    custom: !entry,
    field,
    goal: fieldGoal(field),
  }
  // Comes before the switch, so the stored input type has no say in how the period is shown.
  if (key === 'sys-period-start') return [{ ...column, kind: 'period', direction: 'neutral', source: 'cycle' }]

  switch (normalizeInputType(field.input_type)) {
    case 'blood_pressure':
      // Both halves refer to the same field but carry the keys of their own metrics. The
      // question's single goal is given to neither.
      return [
        { key: SYSTOLIC_KEY, label: 'BP Systolic' },
        { key: DIASTOLIC_KEY, label: 'BP Diastolic' },
      ].map((half) => ({
        ...column,
        ...half,
        shortLabel: SHORT_COLUMN_LABELS[half.key]!,
        kind: 'bp',
        unit: 'mmHg',
        metricKey: half.key,
        direction: 'neutral',
        goal: undefined,
      }))
    case 'scale': {
      const scaleMax = config?.max ?? 10
      return [{ ...column, kind: 'scale', unit: `/${scaleMax}`, metricKey: key, scaleMax }]
    }
    case 'select': {
      const options = config?.options ?? entry?.metric.options ?? []
      // every() is true for an empty list, hence the check of the length. A numeric_value of 0
      // counts as a number.
      const ordered =
        options.length > 0 && key !== 'sys-bowel-movement' && options.every((option) => option.numeric_value != null)
      return [{ ...column, kind: 'choice', decimals: 1, metricKey: key, options, ordered }]
    }
    case 'boolean':
      return [{ ...column, kind: 'bool', metricKey: key }]
    // Times and texts keep metricKey null, so no metric's ranges are applied to them.
    case 'time':
      return [{ ...column, kind: 'time', direction: 'neutral' }]
    case 'text':
      return [{ ...column, kind: 'text', direction: 'neutral' }]
    // Numbers end up here, along with input types that have no case above. Decimals come from the
    // question, then the catalog, then the unit: a question in kg with neither setting gets 1,
    // while a configured 0 is respected.
    default:
      return [
        {
          ...column,
          ...(isPressure && { kind: 'bp', direction: 'neutral' }),
          unit: displayUnit(field.unit ?? entry?.metric.unit),
          decimals: config?.decimal_places ?? entry?.metric.decimal_places ?? (hasTenths(field.unit) ? 1 : 0),
          metricKey: key,
          ...(FOOD_QUESTIONS.includes(key) && { defaultHidden: true }),
        },
      ]
  }
}

const HABIT_GROUPS: Record<string, ColumnGroupKey> = {
  nutrition: 'nutrition',
  training: 'training',
  recovery: 'wellness',
}

/**
 * Categories outside the table, and habits without one, go to "mine".
 */
export const habitColumnGroup = ({ category }: Pick<Habit, 'category'>): ColumnGroupKey =>
  HABIT_GROUPS[category ?? ''] ?? 'mine'

function columnOfHabit(habit: Habit): DailyDataColumn {
  const isNumeric = habit.input_mode === 'numeric'
  const label = habit.name || habit.key
  // A yes/no habit gets no goal, even if a goal_value is stored with it.
  const goal = isNumeric ? finiteNumber(habit.goal_value) : undefined
  return {
    ...PLAIN,
    key: habit.key,
    label,
    shortLabel: shortColumnLabel(habit.key, label),
    group: habitColumnGroup(habit),
    kind: isNumeric ? 'habit_number' : 'habit_bool',
    source: 'form',
    sourceText: SOURCE_TEXTS.form,
    unit: isNumeric ? displayUnit(habit.goal_unit) : null,
    decimals: isNumeric && hasTenths(habit.goal_unit) ? 1 : 0,
    direction: metricDirection(habit.key),
    custom: true,
    habit,
    goal: goal === undefined ? undefined : { op: 'gte', value: goal },
  }
}

/**
 * filter() makes a new array, so sort() doesn't reorder the caller's list. A missing order_index
 * counts as 0, and equal ones keep their stored order.
 */
const inOrder = <Item extends { order_index?: number }>(items: (Item | null)[] | null | undefined): Item[] =>
  (items ?? [])
    .filter((item): item is Item => Boolean(item))
    .sort((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0))

type JudgedMetric = Pick<OrgMetric, 'key' | 'is_inverted'> & Partial<Pick<OrgMetric, 'unit'>> & ScaleRanges

/**
 * Bounds are converted from the metric's unit to the column's, so that recorded values can be
 * compared with them directly: 2 L becomes 2000 for a column in ml.
 */
function judgedBy(column: DailyDataColumn, metric: JudgedMetric | undefined): DailyDataColumn {
  if (!metric) return column
  // An absent bound stays null and isn't turned into 0, which is a real bound.
  const bound = (value: number | null | undefined) => (value == null ? null : inUnit(value, metric.unit, column.unit))
  const ranges: ScaleRanges = {
    range_good_min: bound(metric.range_good_min),
    range_good_max: bound(metric.range_good_max),
    range_bad_min: bound(metric.range_bad_min),
    range_bad_max: bound(metric.range_bad_max),
  }
  // Only a true is_inverted replaces the direction; otherwise the one worked out earlier stays.
  return { ...column, ranges, ...(metric.is_inverted && { direction: 'down' }) }
}

export interface ColumnSources {
  fields: (DailyLogField | null)[] | null | undefined
  habits: (Habit | null)[] | null | undefined
  /** The client's cycle is followed. */
  cycle?: boolean
  /** The coach's own names of the questions asked after a workout. */
  postWorkoutShortNames?: Record<string, string | undefined>
  /** Those of the organisation: coaches may have said that a lower value is the better one, and which are good or bad. */
  metrics?: JudgedMetric[]
}

/** All columns of a client's Daily Data: what the client is asked, and what the logs of food and training say. */
export function buildDailyDataColumns({
  fields,
  habits,
  cycle = false,
  postWorkoutShortNames = {},
  metrics = [],
}: ColumnSources): DailyDataColumn[] {
  // Questions stand before habits, so a question wins if a habit has the same key. The daily note
  // gets no column.
  const asked = [
    ...inOrder(fields)
      .filter((field) => field.key !== DAILY_NOTE_KEY)
      .flatMap(columnsOfField),
    ...inOrder(habits).map(columnOfHabit),
  ]
  const columns = firstOfEachKey(asked)
  if (cycle) {
    const known = new Set(columns.map((column) => column.key))
    const period = columns.findIndex((column) => column.key === 'sys-period-start')
    const place = period < 0 ? columns.length : period + 1
    // Keys already present are left out here, not just in the last pass: an inserted cycle column
    // could otherwise stand before an asked one and replace it.
    columns.splice(place, 0, ...CYCLE_COLUMNS.filter((column) => !known.has(column.key)))
  }
  const metricOfKey = new Map(metrics.map((metric) => [metric.key, metric]))
  // Asked columns come first and so win over log columns with the same key. The metric is found by
  // metricKey, since a log column's own key can differ from it.
  return firstOfEachKey([...columns, ...LOG_COLUMNS, ...postWorkoutColumns(postWorkoutShortNames)]).map((column) =>
    judgedBy(column, metricOfKey.get(column.metricKey ?? '')),
  )
}

function firstOfEachKey(columns: DailyDataColumn[]): DailyDataColumn[] {
  const keys = new Set<string>()
  // add() returns the set, which is truthy, so one expression both remembers a new key and keeps
  // its column.
  return columns.filter(({ key }) => !keys.has(key) && keys.add(key))
}
