import type { DailyLogItem } from './dailyLog'
import type { DailyLogFieldConfig } from './dailyLogRecords'

/*
 * The edits of a daily log. Each returns a new list in which untouched questions stay the same objects, or the very
 * list when nothing changes.
 */

type Items = DailyLogItem[]

/** A question joins those that the client is asked; the ones of older setups stay behind it. */
const insertAsked = (items: Items, item: DailyLogItem): Items =>
  items.toSpliced(items.findLastIndex((one) => one.enabled && !one.legacy) + 1, 0, { ...item, enabled: true })

export const removeQuestion = (items: Items, key: string): Items => items.filter((item) => item.key !== key)

/** Switches a question on that the list may or may not know. */
export const addQuestion = (items: Items, item: DailyLogItem): Items =>
  insertAsked(removeQuestion(items, item.key), item)

/** A metric that the coach has just made. */
export const addOwnMetric = (items: Items, item: DailyLogItem): Items =>
  insertAsked(items, { ...item, is_system: false })

/** Habits and questions of older setups leave the list when they are switched off. */
export function toggleQuestion(items: Items, key: string): Items {
  const item = items.find((one) => one.key === key)
  if (!item) return items
  const others = removeQuestion(items, key)
  if (!item.enabled) return insertAsked(others, item)
  return item.legacy || item.category === 'habits' ? others : [...others, { ...item, enabled: false }]
}

export type DailyLogItemChanges = Partial<Omit<DailyLogItem, 'config'>> & { config?: Partial<DailyLogFieldConfig> }

export const changeQuestion = (items: Items, key: string, changes: DailyLogItemChanges): Items =>
  items.map((item) => {
    if (item.key !== key) return item
    // "At most" belongs to the target that was stored, not to the one typed now.
    const isNewTarget = 'goal_value' in changes && changes.goal_value !== item.goal_value
    return {
      ...item,
      ...(isNewTarget && { goal_operator: undefined, goal_max_value: undefined }),
      ...changes,
      config: changes.config ? { ...item.config, ...changes.config } : item.config,
    }
  })

/** The named questions first, then what else is on, then what is off. */
export function reorderQuestions(items: Items, keys: string[]): Items {
  const asked = new Map(items.filter((item) => item.enabled).map((item) => [item.key, item]))
  const named = keys.flatMap((key) => {
    const item = asked.get(key)
    asked.delete(key)
    return item ?? []
  })
  return [...named, ...asked.values(), ...items.filter((item) => !item.enabled)]
}
