/*
 * Defines the starting habits and the categories they are sorted under. A habit is first built as
 * a plain yes-or-no item by ticked, and those with a daily amount are then passed through counted,
 * which turns them into numeric ones with a goal. The category of a habit is a plain string that
 * has to match a key of HABIT_CATEGORIES, as the compiler does not check it.
 */
import type { OrgHabit } from '@/lib/daily-data/habits'

type SystemHabit = Pick<OrgHabit, 'key' | 'name' | 'description' | 'category' | 'emoji' | 'input_mode'> &
  Pick<OrgHabit, 'goal_value' | 'goal_unit'>

/**
 * A yes-or-no habit has no amount to reach, so both goal fields are null rather than left out,
 * which keeps the shape of all habits the same.
 */
const ticked = (key: string, name: string, description: string, category: string, emoji: string): SystemHabit => ({
  key,
  name,
  description,
  category,
  emoji,
  input_mode: 'boolean',
  goal_value: null,
  goal_unit: null,
})

/**
 * Returns a copy in which the three fields after the spread replace those from ticked. Drink
 * Enough Water goes in as boolean with null goals and comes out as numeric with 3 and L.
 */
const counted = (habit: SystemHabit, goal_value: number, goal_unit: string): SystemHabit => ({
  ...habit,
  input_mode: 'numeric',
  goal_value,
  goal_unit,
})

/** The habits that every organisation's library starts with, in its order. */
export const SYSTEM_HABITS: SystemHabit[] = [
  ticked('sys-hit-protein', 'Hit Protein Target', 'Met daily protein intake goal', 'nutrition', '🥩'),
  ticked('sys-hit-calories', 'Hit Calorie Target', 'Met daily calorie intake goal', 'nutrition', '🔥'),
  counted(ticked('sys-water-intake', 'Drink Enough Water', 'Daily water intake', 'nutrition', '💧'), 3, 'L'),
  ticked('sys-meal-prep', 'Meal Prep', 'Prepared meals in advance', 'nutrition', '🍱'),
  ticked('sys-supplements', 'Take Supplements', 'Took all prescribed supplements', 'nutrition', '💊'),
  counted(ticked('sys-step-goal', 'Hit Step Goal', 'Daily step count', 'training', '👣'), 10000, 'steps'),
  ticked('sys-cardio', 'Cardio Session', 'Completed a cardio session', 'training', '\u2764\uFE0F\u200D\u{1F525}'),
  ticked('sys-stretching', 'Stretching / Mobility', 'Stretching or mobility work', 'training', '🧘'),
  ticked('sys-sleep-7h', 'Sleep 7+ Hours', 'Got at least 7 hours of sleep', 'recovery', '🌙'),
  ticked('sys-no-alcohol', 'No Alcohol', 'No alcohol consumed today', 'recovery', '🚫'),
  ticked('sys-recovery-work', 'Recovery Work', 'Foam rolling, sauna, cold plunge, etc.', 'recovery', '\u2668\uFE0F'),
]

/** The categories of habits, in the order in which they are offered. */
export const HABIT_CATEGORIES: Record<string, { label: string; emoji: string }> = {
  nutrition: { label: 'Nutrition', emoji: '\u{1F37D}\uFE0F' },
  training: { label: 'Training', emoji: '\u{1F3CB}\uFE0F' },
  recovery: { label: 'Recovery', emoji: '💤' },
  custom: { label: 'Custom', emoji: '⚡' },
}
