import { slugOf } from '@/lib/base/text'
import type { DailyLogConfig, DailyLogConfigToSave, Habit } from './dailyLogRecords'

/** A habit of the organisation's library. Clients have copies of it in their daily log. */
export interface OrgHabit {
  id: string
  org_id: string
  /** "sys-…" for the built-in ones. */
  key: string
  name: string
  description?: string | null
  emoji?: string | null
  category?: string | null
  input_mode: 'boolean' | 'numeric'
  goal_value?: number | null
  goal_unit?: string | null
  is_system: boolean
  order_index: number
}

export type NewOrgHabit = Pick<OrgHabit, 'org_id' | 'key' | 'name' | 'input_mode'> &
  Partial<Omit<OrgHabit, 'id' | 'is_system'>>

/** One day's answer of a client to one habit. */
export interface HabitEntry {
  id: string
  client_id: string
  habit_key: string
  /** "yyyy-MM-dd" */
  recorded_date: string
  completed?: boolean | null
  value?: number | null
}

/** "3 L"; empty without a goal, and for one of 0. */
export const habitGoalText = ({ goal_value, goal_unit }: Pick<Habit, 'goal_value' | 'goal_unit'>) =>
  goal_value ? [goal_value, goal_unit].filter(Boolean).join(' ') : ''

/** "custom-" and what Latin letters and digits say of the name. A name without any, or a key that is taken, gets an ending of its own. */
export function customHabitKey(name: string, takenKeys: Iterable<string>, uniqueEnding: string): string {
  const slug = slugOf(name)
  const key = `custom-${slug}`
  return slug && !new Set(takenKeys).has(key) ? key : [key.replace(/-$/, ''), uniqueEnding].join('-')
}

const highestIndex = (items: { order_index?: number | null }[]) =>
  Math.max(-1, ...items.map((item) => item.order_index ?? 0))

/** The client's daily log with library habits at its end. Those that it has already are left out. */
export function withHabits(config: DailyLogConfig | null, habits: OrgHabit[]): Partial<DailyLogConfig> {
  const { fields_json = [], habits_json = [], columns_json = [] } = config ?? {}
  const held = new Set(habits_json.map((habit) => habit.key))
  const first = highestIndex([...fields_json, ...habits_json]) + 1
  const added = habits.filter((habit) => !held.has(habit.key)).map((habit, index) => copyOf(habit, first + index))
  const withoutColumn = added.filter((habit) => !columns_json.some((column) => column.key === habit.key))
  const columns = withoutColumn.map((habit, index) => ({
    key: habit.key,
    label: habit.name,
    source: 'habit' as const,
    order_index: columns_json.length + index,
    visible: true,
  }))
  return {
    habits_json: [...habits_json, ...added],
    // A log without columns of its own shows them all.
    columns_json: columns_json.length ? [...columns_json, ...columns] : columns_json,
  }
}

function copyOf(habit: OrgHabit, order_index: number): Habit {
  const { key, name, description, emoji, category, goal_value, goal_unit, input_mode } = habit
  return {
    key,
    name,
    ...(description && { description }),
    ...(emoji && { emoji }),
    category: category || 'custom',
    ...(goal_value != null && { goal_value }),
    ...(goal_unit != null && { goal_unit }),
    input_mode,
    frequency: 'daily',
    order_index,
  }
}

export function withoutHabit(config: DailyLogConfig | null, key: string): Partial<DailyLogConfig> {
  const { habits_json = [], columns_json = [] } = config ?? {}
  return {
    habits_json: habits_json.filter((habit) => habit.key !== key),
    columns_json: columns_json.filter((column) => column.key !== key),
  }
}

/** The whole daily log, as it must be sent, with some of it changed. */
export const changedDailyLog = (
  config: DailyLogConfig | null,
  { clientId, orgId }: { clientId: string; orgId: string },
  changes: Partial<DailyLogConfig>,
): DailyLogConfigToSave => ({
  org_id: orgId,
  client_id: clientId,
  template_id: config?.template_id ?? null,
  columns_json: config?.columns_json ?? [],
  column_groups_json: config?.column_groups_json ?? [],
  sections_json: config?.sections_json ?? [],
  fields_json: config?.fields_json ?? [],
  habits_json: config?.habits_json ?? [],
  is_customized: true,
  ...changes,
})
