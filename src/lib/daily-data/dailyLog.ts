import { type CoachLibraryItem, FIELD_INPUT_TYPES, METRIC_CATEGORIES } from './coachLibrary'
import {
  BLOOD_PRESSURE_KEY,
  bloodPressureKeys,
  DAILY_NOTE_KEY,
  DIASTOLIC_KEY,
  isLegacyFieldKey,
  NO_KEYS,
  questionKeyOf,
  SLEEP_KEY,
  SYSTOLIC_KEY,
  templateItems,
} from './dailyLogQuestions'
import type {
  DailyLogColumn,
  DailyLogConfig,
  DailyLogField,
  DailyLogFieldConfig,
  DailyLogSlot,
  DailyLogTemplate,
  GoalOperator,
  Habit,
} from './dailyLogRecords'
import {
  type CatalogMetric,
  catalogEntryOf,
  type DailyLogInputType,
  METRIC_CATALOG,
  type MetricCatalogCategory,
  normalizeInputType,
  ratingScaleMax,
  scaleAnchorLabels,
} from './metricCatalog'

export * from './dailyLogQuestions'
export * from './dailyLogRecords'

export type DailyLogCategory = MetricCatalogCategory['key'] | 'custom' | 'habits' | 'legacy'

/** One question or habit as the editors show it. Built-in questions stay in their list while they are off. */
export interface DailyLogItem {
  key: string
  label: string
  category: DailyLogCategory
  enabled: boolean
  input_type: DailyLogInputType
  unit: string | null
  config: DailyLogFieldConfig
  goal_value?: number | null
  goal_operator?: GoalOperator | null
  goal_max_value?: number | null
  description?: string | null
  is_system: boolean
  /** Of an older setup: it can only be taken off. */
  legacy?: boolean
  habit?: Habit
}

/** The parts of a day in every new template. */
export const DEFAULT_DAILY_LOG_SLOTS: DailyLogSlot[] = [
  { key: 'morning', label: 'Morning', order: 0 },
  { key: 'evening', label: 'Evening', order: 1 },
]

const copyOptions = <Option extends object>(options: Option[]) => options.map((option) => ({ ...option }))

function catalogConfig({ input_type, defaultScaleMax = 10, ...metric }: CatalogMetric): DailyLogFieldConfig {
  const config: DailyLogFieldConfig = {}
  if (input_type === 'scale') {
    config.min = 1
    config.max = defaultScaleMax
    if (metric.anchors) config.labels = scaleAnchorLabels(metric.anchors, 1, defaultScaleMax)
  }
  if (metric.options) config.options = copyOptions(metric.options)
  if (metric.decimal_places !== undefined) config.decimal_places = metric.decimal_places
  if (metric.min !== undefined) config.min = metric.min
  if (metric.max !== undefined) config.max = metric.max
  if (metric.femaleOnly) config.female_only = true
  return config
}

const catalogItem = (metric: CatalogMetric, category: MetricCatalogCategory['key']): DailyLogItem => ({
  key: metric.key,
  label: metric.label,
  category,
  enabled: false,
  input_type: metric.input_type,
  unit: metric.unit ?? null,
  config: catalogConfig(metric),
  description: metric.description,
  is_system: true,
})

/** A built-in question, switched off; none for any other key. */
export function catalogMetricToItem(key: string): DailyLogItem | null {
  const entry = catalogEntryOf(key)
  return entry ? catalogItem(entry.metric, entry.category) : null
}

export const catalogItems = (): DailyLogItem[] =>
  METRIC_CATALOG.flatMap(({ key, metrics }) => metrics.map((metric) => catalogItem(metric, key)))

/** A metric or habit of the coaches' library, switched off. */
export function libraryItemToDailyLogItem(item: CoachLibraryItem): DailyLogItem {
  const { key, name, unit, goal_value, description } = item
  const common = { key, label: name, enabled: false, unit: unit || null, is_system: false, description }
  if (item.kind === 'habit') {
    const isNumeric = item.input_type === 'number'
    return {
      ...common,
      category: 'habits',
      input_type: isNumeric ? 'number' : 'boolean',
      config: {},
      goal_value,
      habit: {
        key,
        name,
        emoji: item.emoji,
        goal_value,
        goal_unit: unit,
        input_mode: isNumeric ? 'numeric' : 'boolean',
        frequency: 'daily',
        order_index: 0,
        // It says in which group of Daily Data the habit stands.
        ...(item.category && { category: item.category }),
      },
    }
  }
  const input_type = FIELD_INPUT_TYPES.includes(item.input_type) ? (item.input_type as DailyLogInputType) : 'number'
  const config: DailyLogFieldConfig = {}
  if (input_type === 'scale') Object.assign(config, { min: item.min ?? 1, max: item.max ?? 10 })
  if (input_type === 'select' && item.options) config.options = copyOptions(item.options)
  return { ...common, category: categoryOf(item.category), input_type, config }
}

const categoryOf = (category: string | null | undefined): DailyLogCategory =>
  METRIC_CATEGORIES.includes(category ?? '') ? (category as DailyLogCategory) : 'custom'

export const habitToDailyLogItem = (habit: Habit): DailyLogItem => ({
  key: habit.key,
  label: habit.name || habit.key,
  category: 'habits',
  enabled: true,
  input_type: habit.input_mode === 'numeric' ? 'number' : 'boolean',
  unit: habit.goal_unit || null,
  config: {},
  goal_value: habit.goal_value,
  is_system: false,
  habit,
})

/** A percentage in place of yes or no. */
export const PERCENTAGE = { unit: '%', config: { min: 0, max: 100, decimal_places: 0 } }

/** A built-in question, switched on, with what the coach may choose about it. All else comes from the catalogue. */
export function applyStoredCatalogField(item: DailyLogItem, field: DailyLogField): DailyLogItem {
  const settings = catalogEntryOf(item.key)?.metric.settings
  const asked: DailyLogItem = { ...item, enabled: true, config: { ...item.config } }
  if (settings?.askAs && (field.input_type === 'boolean' || field.input_type === 'number')) {
    asked.input_type = field.input_type
    if (field.input_type === 'number') {
      asked.unit = PERCENTAGE.unit
      Object.assign(asked.config, PERCENTAGE.config)
    }
  }
  if (settings?.editableOptions && field.config?.options) asked.config.options = copyOptions(field.config.options)
  if (settings?.target && field.goal_value != null) Object.assign(asked, storedGoal(field))
  if (field.unit && settings?.unitChoice?.includes(field.unit)) asked.unit = field.unit
  return asked
}

const storedGoal = ({ goal_value, goal_operator, goal_max_value }: DailyLogField) => ({
  goal_value,
  goal_operator,
  goal_max_value,
})

/** A question outside the catalogue: the coach's own, from the library, or of an older setup. */
export function storedFieldToItem(
  field: DailyLogField,
  key: string,
  libraryKeys: ReadonlySet<string> = NO_KEYS,
): DailyLogItem {
  const isRecognised = key.startsWith('custom-') || libraryKeys.has(key)
  const input_type = normalizeInputType(field.input_type)
  const config = { ...field.config }
  if (input_type === 'scale') {
    config.min ??= 1
    config.max ??= ratingScaleMax(field.input_type) ?? 10
  }
  return {
    key,
    label: field.label || key,
    category: isRecognised ? categoryOf(field.category) : 'legacy',
    enabled: true,
    input_type,
    unit: field.unit || null,
    config,
    ...storedGoal(field),
    description: field.description,
    is_system: !isRecognised,
    legacy: !isRecognised,
  }
}

type Questions = Partial<Pick<DailyLogTemplate, 'fields_json' | 'habits_json'>>

export interface ReadingOptions {
  libraryKeys?: ReadonlySet<string>
  /** Leaves the questions of older setups out. */
  dropLegacy?: boolean
}

/** Every question of a stored log or template in its order, followed by the built-in ones that are off. */
export function buildDailyLogItems(
  record: Questions | null | undefined,
  { libraryKeys = NO_KEYS, dropLegacy = false }: ReadingOptions = {},
): DailyLogItem[] {
  const isOff = new Map(catalogItems().map((item) => [item.key, item]))
  const met = new Set<string>()
  const items: DailyLogItem[] = []
  for (const stored of templateItems(record?.fields_json, record?.habits_json)) {
    const key = stored.kind === 'field' ? questionKeyOf(stored.key) : stored.key
    if (met.has(key)) continue
    met.add(key)
    if (stored.kind === 'habit') {
      items.push(habitToDailyLogItem(stored.habit))
      continue
    }
    const builtIn = isOff.get(key)
    if (builtIn) {
      const isHalfOfPair = key !== stored.key
      items.push(isHalfOfPair ? { ...builtIn, enabled: true } : applyStoredCatalogField(builtIn, stored.field))
      isOff.delete(key)
    } else if (!dropLegacy || !isLegacyFieldKey(key, libraryKeys)) {
      items.push(storedFieldToItem(stored.field, key, libraryKeys))
    }
  }
  return [...items, ...isOff.values()]
}

/** Sleep duration is worked out, not asked, while bedtime and wake time are asked too. */
export function isSleepAutoComputed(items: DailyLogItem[]): boolean {
  const asked = new Set(items.filter((item) => item.enabled).map((item) => item.key))
  return [SLEEP_KEY, 'sys-sleep-bedtime', 'sys-sleep-waketime'].every((key) => asked.has(key))
}

/** What is on, as it is stored: the questions asked, the sleep duration if it is worked out, those of older setups. */
export function orderedEnabledItems(items: DailyLogItem[]): DailyLogItem[] {
  const sleepAuto = isSleepAutoComputed(items)
  const rank = (item: DailyLogItem) => (item.legacy ? 2 : sleepAuto && item.key === SLEEP_KEY ? 1 : 0)
  return items.filter((item) => item.enabled).sort((a, b) => rank(a) - rank(b))
}

/** The keys by which a list is compared with the templates. */
export const activeDailyLogKeys = (items: DailyLogItem[]): string[] =>
  orderedEnabledItems(items)
    .filter((item) => !item.legacy)
    .map((item) => item.key)

export function itemToDailyLogField(item: DailyLogItem, orderIndex: number, sleepAuto: boolean): DailyLogField {
  const { auto_computed: _, ...config } = item.config
  const hasGoal = item.goal_value != null
  return {
    key: item.key,
    label: item.label,
    input_type: item.input_type,
    unit: item.unit || null,
    section: 'morning',
    order_index: orderIndex,
    show_weekly_avg: item.input_type === 'number' || item.input_type === 'scale',
    config: sleepAuto && item.key === SLEEP_KEY ? { ...config, auto_computed: true } : config,
    ...(item.category !== 'legacy' && item.category !== 'habits' && { category: item.category }),
    ...(hasGoal && { goal_value: item.goal_value, goal_operator: item.goal_operator ?? 'gte' }),
    ...(hasGoal && item.goal_max_value != null && { goal_max_value: item.goal_max_value }),
    ...(!item.is_system && { description: item.description }),
  }
}

/** The questions to store. They share one numbering with the habits. */
export function dailyLogMetricFields(items: DailyLogItem[]): DailyLogField[] {
  const sleepAuto = isSleepAutoComputed(items)
  return orderedEnabledItems(items).flatMap((item, index) =>
    item.category === 'habits' ? [] : [itemToDailyLogField(item, index, sleepAuto)],
  )
}

export const dailyLogHabits = (items: DailyLogItem[]): Habit[] =>
  orderedEnabledItems(items).flatMap(({ habit }, order_index) => (habit ? [{ ...habit, order_index }] : []))

/** A built-in question as it is stored when it is asked at a place; none for any other key. */
export function metricFieldFromCatalog(key: string, orderIndex: number): DailyLogField | null {
  const item = catalogMetricToItem(key)
  return item && itemToDailyLogField({ ...item, enabled: true }, orderIndex, false)
}

const PRESSURE_LABELS: Record<string, string> = { [SYSTOLIC_KEY]: 'BP Systolic', [DIASTOLIC_KEY]: 'BP Diastolic' }
const DAILY_NOTE_COLUMN = { key: DAILY_NOTE_KEY, label: 'Daily Note', source: 'metric' as const }

/** A question as the list of value columns needs it. */
export interface ColumnQuestion {
  key: string
  label: string
  kind: 'field' | 'habit'
}

export const columnQuestions = (items: DailyLogItem[]): ColumnQuestion[] =>
  orderedEnabledItems(items).map(({ key, label, category }) => ({
    key,
    label,
    kind: category === 'habits' ? 'habit' : 'field',
  }))

const columnsOf = ({ key, label, kind }: ColumnQuestion) =>
  bloodPressureKeys(key).map((column) => ({
    key: column,
    label: key === BLOOD_PRESSURE_KEY ? PRESSURE_LABELS[column]! : label,
    source: kind === 'habit' ? ('habit' as const) : ('metric' as const),
  }))

/** The value columns of a new log: one for each value, the daily note last. */
export const buildColumnOrder = (items: DailyLogItem[]): DailyLogColumn[] =>
  [...columnQuestions(items).flatMap(columnsOf), DAILY_NOTE_COLUMN].map((column, order_index) => ({
    ...column,
    order_index,
    visible: true,
  }))

/** A stored column order after the questions changed: what stays keeps its place, what is new follows. */
export function mergeColumnOrder(
  columns: DailyLogColumn[],
  previousItems: Pick<ColumnQuestion, 'key' | 'kind'>[],
  nextItems: ColumnQuestion[],
): DailyLogColumn[] {
  const next = nextItems.flatMap(columnsOf)
  const nextKeys = new Set(next.map((column) => column.key))
  const removed = new Set(
    previousItems.flatMap((item) => bloodPressureKeys(item.key)).filter((key) => !nextKeys.has(key)),
  )
  const merged = columns.filter((column) => !removed.has(column.key))
  const present = new Set(merged.map((column) => column.key))
  let order_index = Math.max(-1, ...merged.map((column) => column.order_index)) + 1
  for (const column of [...next, DAILY_NOTE_COLUMN]) {
    if (present.has(column.key)) continue
    present.add(column.key)
    merged.push({ ...column, order_index, visible: true })
    order_index += 1
  }
  return merged
}

type StoredLog = Pick<DailyLogConfig, 'fields_json' | 'habits_json' | 'columns_json'>

/** The columns to store with a client's changed questions. */
export const columnsAfterChange = (before: StoredLog | null | undefined, items: DailyLogItem[]): DailyLogColumn[] =>
  before?.columns_json?.length
    ? mergeColumnOrder(
        before.columns_json,
        templateItems(before.fields_json, before.habits_json),
        columnQuestions(items),
      )
    : buildColumnOrder(items)

/** The questions of a template as a client gets them, in place of those that the client had before. */
export function questionsFromTemplate(
  template: Questions & { id: string },
  libraryKeys: ReadonlySet<string>,
  before?: StoredLog | null,
) {
  const items = buildDailyLogItems(template, { libraryKeys, dropLegacy: true })
  return {
    template_id: template.id,
    is_customized: false,
    fields_json: dailyLogMetricFields(items),
    habits_json: dailyLogHabits(items),
    columns_json: columnsAfterChange(before, items),
    is_active: true,
  }
}
