import { isToldInLatin } from '@/lib/base/text'
import type { DailyLogCategory, DailyLogItem } from './dailyLog'
import type { DailyLogOption } from './dailyLogRecords'
import { type CatalogSettings, catalogEntryOf, type DailyLogInputType, metricCategoryLabels } from './metricCatalog'

/** What a coach may choose about a question. */
export interface QuestionSettings extends CatalogSettings {
  categoryChoice?: boolean
}

/** None for a question that can only be switched on and off. */
export function questionSettingsOf(
  item: Pick<DailyLogItem, 'key' | 'category' | 'legacy' | 'is_system' | 'input_type'>,
): QuestionSettings | null {
  if (item.category === 'habits' || item.legacy) return null
  if (!item.is_system) return { categoryChoice: true, ...(item.input_type === 'select' && { editableOptions: true }) }
  const settings = catalogEntryOf(item.key)?.metric.settings
  return settings && Object.keys(settings).length > 0 ? settings : null
}

export type OwnMetricCategory = keyof typeof metricCategoryLabels

const CATEGORIES: OwnMetricCategory[] = [
  'body',
  'health_markers',
  'sleep',
  'nutrition',
  'activity',
  'wellness',
  'custom',
]

/** The groups in which a coach's own metric can stand. */
export const CUSTOM_METRIC_CATEGORIES = CATEGORIES.map((value) => ({
  value,
  label: value === 'custom' ? 'No category' : metricCategoryLabels[value],
}))

/** Habits and older questions have no such group. */
export const ownCategoryOf = (category: DailyLogCategory): OwnMetricCategory =>
  category === 'habits' || category === 'legacy' ? 'custom' : category

export const MAX_OPTIONS = 6
export const MIN_OPTIONS = 2

/** The stored answer that stands for a text: "Not sure?" is not_sure. */
export function optionValueFor(text: string, position: number): string {
  const value = text
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^_|_$/g, '')
  return value || `option_${position}`
}

/**
 * What was recorded under an answer outlives it, so its value must tell it from those that take its place later.
 * "Ίσως" and "😢" would both be option_3, "< 2 L" and "> 2 L" both 2_l: they stand for themselves.
 */
const recordedAs = (text: string, position: number) =>
  isToldInLatin(text) ? optionValueFor(text, position) : text.toLowerCase().replace(/\s+/g, '_')

/** Adds an answer, with a value and a number that no other one has. */
export function addOption(options: DailyLogOption[], text: string): DailyLogOption[] {
  const position = options.length + 1
  const numbers = options.map((option) => option.numeric_value ?? 0)
  const numeric_value = numbers.includes(position) ? Math.max(...numbers) + 1 : position
  const base = recordedAs(text, position)
  let value = base
  for (let next = 2; options.some((option) => option.value === value); next++) value = `${base}_${next}`
  return [...options, { value, label: text, numeric_value }]
}

/**
 * Gives an answer another text. What was recorded is told by its value, so one that reads like the former text goes with it:
 * "ίσως" recorded as "ίσως".
 */
export function rewordOption(
  options: DailyLogOption[],
  index: number,
  before: string,
  label: string,
): DailyLogOption[] {
  const option = { ...options[index]!, label }
  if (option.value !== before || before === label) return options.with(index, option)
  const { value } = addOption(options, label).at(-1)!
  return options.with(index, { ...option, value })
}

/** What the form for a metric of one's own has collected. */
export interface OwnMetricDraft {
  name: string
  category: OwnMetricCategory
  type: DailyLogInputType
  unit: string
  scaleMax: number
  options: string[]
}

const filled = (options: string[]) => options.map((text) => text.trim()).filter(Boolean)

export const isOwnMetricComplete = ({ name, type, options }: OwnMetricDraft) =>
  name.trim() !== '' && (type !== 'select' || filled(options).length >= MIN_OPTIONS)

export function itemFromDraft(draft: OwnMetricDraft, key: string): DailyLogItem {
  const { name, category, type, unit, scaleMax, options } = draft
  return {
    key,
    label: name.trim(),
    category,
    enabled: true,
    is_system: false,
    input_type: type,
    unit: (type === 'number' && unit.trim()) || null,
    config: {
      ...(type === 'scale' && { min: 1, max: scaleMax }),
      ...(type === 'select' && { options: filled(options).slice(0, MAX_OPTIONS).reduce(addOption, []) }),
    },
  }
}
