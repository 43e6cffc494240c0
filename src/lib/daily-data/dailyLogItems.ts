import { type CoachLibraryItem, FIELD_INPUT_TYPES, METRIC_CATEGORIES } from './coachLibrary'
import { NO_KEYS, SLEEP_KEY } from './dailyLogQuestions'
import type { DailyLogField, DailyLogFieldConfig, GoalOperator, Habit } from './dailyLogRecords'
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
