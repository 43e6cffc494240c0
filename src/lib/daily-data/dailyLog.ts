import { columnsAfterChange, type StoredLog } from './dailyLogColumns'
import {
  applyStoredCatalogField,
  catalogItems,
  catalogMetricToItem,
  type DailyLogItem,
  habitToDailyLogItem,
  isSleepAutoComputed,
  orderedEnabledItems,
  storedFieldToItem,
} from './dailyLogItems'
import { isLegacyFieldKey, NO_KEYS, questionKeyOf, SLEEP_KEY, templateItems } from './dailyLogQuestions'
import type { DailyLogField, DailyLogSlot, DailyLogTemplate, Habit } from './dailyLogRecords'

export * from './dailyLogColumns'
export * from './dailyLogItems'
export * from './dailyLogQuestions'
export * from './dailyLogRecords'

/** The parts of a day in every new template. */
export const DEFAULT_DAILY_LOG_SLOTS: DailyLogSlot[] = [
  { key: 'morning', label: 'Morning', order: 0 },
  { key: 'evening', label: 'Evening', order: 1 },
]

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
